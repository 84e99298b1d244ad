/*
 * Reads the profile beside a module and acts on it. CheckDelayLoadProfile derives the file name,
 * has CProfile::Serialize read the profile, and only then calls Apply, so damaged data raises its
 * error before a class is registered. The serialize overloads serve loading and saving alike and
 * call one another down to single values, so the order of the calls is the layout of the file.
 */
#include "Entry/DelayLoadProfile.h"

#include "Platform/Vantle/Errors.h"
#include "Platform/Vantle/Module.h"

#include <fstream>

namespace {

bool isThere(const std::filesystem::path& file)
{
    // With an error code, exists doesn't throw: a file that can't be queried counts as absent.
    std::error_code ignored;
    return std::filesystem::exists(file, ignored);
}

}

namespace Vtl::DelayLoad {

namespace {

constexpr unsigned signature = 'D' | 'L' << 8 | 'P' << 16 | 'F' << 24; // archives put the low byte first
constexpr int profileVersion = 1;                                      // version 0 has no header value
constexpr int moduleVersion = 0;

void checkArchive(bool isGood, const CArchive& archive)
{
    if (!isGood)
        GenerateCheck(ERR_BAD_ARCHIVE, archive.UnicodeName());
}

int serializeVersion(CArchive& archive, int currentVersion)
{
    const int version = archive.SerializeVersion(currentVersion);
    // With a current version of 1, a file of version 0 or 1 passes and one of version 2 is
    // refused.
    checkArchive(version >= 0 && version <= currentVersion, archive);
    return version;
}

template<class T>
void serialize(CArchive& archive, T& value)
{
    if (archive.IsLoading())
        archive >> value;
    else
        archive << value;
}

void serialize(CArchive& archive, CModuleInfo& module)
{
    module.Serialize(archive);
}

template<class T>
void serialize(CArchive& archive, CArray<T>& items)
{
    int count = items.Size();
    serialize(archive, count);
    checkArchive(count >= 0, archive);
    // Loading replaces what the array held; items[i] below would otherwise address the old
    // elements.
    if (archive.IsLoading())
        items.clear();
    for (int i = 0; i < count; ++i) {
        if (archive.IsLoading())
            items.emplace_back(); // one by one: a damaged count must not allocate gigabytes
        serialize(archive, items[i]);
    }
}

}

void CModuleInfo::Serialize(CArchive& archive)
{
    serializeVersion(archive, moduleVersion);
    serialize(archive, Name);
    serialize(archive, Flags);
    serialize(archive, ClassNames);
    serialize(archive, ExtraNames);
}

void CProfile::Serialize(CArchive& archive)
{
    unsigned start = signature;
    serialize(archive, start);
    checkArchive(start == signature, archive);
    if (serializeVersion(archive, profileVersion) > 0)
        serialize(archive, Header);
    else
        Header = 0;
    serialize(archive, Modules);
}

void CProfile::Apply(const std::filesystem::path& folder, bool loadAll) const
{
    CArray<std::filesystem::path> pathsToLoad;
    for (const CModuleInfo& module : Modules) {
        // Absolute, as the process may have changed its directory by the time a class is asked for.
        const auto path = std::filesystem::absolute(folder / ToUtf8(module.Name)).lexically_normal();
        // Skipped wins even over loadAll: with flags of 6, eager and skipped, the module is
        // neither registered nor loaded. A missing file is passed over only with MF_Optional.
        if ((module.Flags & MF_Skipped) || ((module.Flags & MF_Optional) && !isThere(path)))
            continue;
        for (const CUnicodeString& className : module.ClassNames)
            RegisterDelayLoadedObjectModule(className, path);
        if (loadAll || (module.Flags & MF_Eager))
            pathsToLoad.Add(path);
    }
    // After the loop above, so that code run by a load can already ask for classes of modules
    // listed later.
    for (const std::filesystem::path& path : pathsToLoad)
        LoadModule(path);
}

}

namespace Velmora {

void CheckDelayLoadProfile(const std::filesystem::path& module, bool loadAll)
{
    // Only the last extension is replaced: libx.so gives libx.dlp, but libx.so.1 gives
    // libx.so.dlp.
    const std::filesystem::path path = std::filesystem::path(module).replace_extension(".dlp");
    if (!isThere(path))
        return;
    std::ifstream file(path, std::ios::binary);
    Vtl::CArchive archive(file, Vtl::FromUtf8(path.string()));
    Vtl::DelayLoad::CProfile profile;
    profile.Serialize(archive);
    profile.Apply(module.parent_path(), loadAll);
}

}
