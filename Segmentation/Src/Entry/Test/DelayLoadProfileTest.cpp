/*
 * Checks CProfile against archives put together byte by byte: what it reads and writes, what it
 * refuses, and what its flags make it register or load. The small helpers build the pieces of an
 * archive, load and store pass them through Serialize, and the bad cases are mostly good data with
 * one piece changed or cut.
 */
#include "Entry/DelayLoadProfile.h"

#include "Platform/Vantle/Module.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

#include <sstream>

using namespace Vtl::DelayLoad;

namespace {

// Four bytes, the lowest first, whatever the machine's own order: 77 gives 4D 00 00 00, and -1
// gives four bytes FF.
std::string number(int value)
{
    return {char(value), char(value >> 8), char(value >> 16), char(value >> 24)};
}

// A string of one character: the length 1, then the character as a two-byte unit, low byte first.
std::string letter(char value)
{
    return {1, value, 0};
}

void load(CProfile& profile, const std::string& bytes)
{
    std::istringstream stream(bytes);
    Vtl::CArchive archive(stream, u"Profile");
    profile.Serialize(archive);
}

std::string store(CProfile& profile)
{
    std::ostringstream stream;
    Vtl::CArchive archive(stream, u"Profile");
    profile.Serialize(archive);
    return stream.str();
}

const std::string head = "DLPF" + number(1) + number(77);
const std::string moduleHead = number(0) + letter('m') + number(MF_Eager);
// The count of modules, the module's head, two class names A and B, then a second list with the
// single string x. No test looks at that list by itself; it is covered by comparing the stored
// bytes.
const std::string oneModule = number(1) + moduleHead + number(2) + letter('A') + letter('B') + number(1) + letter('x');

}

TEST(DelayLoadProfile, ReadsAndWritesItsFormat)
{
    // Starts with two modules, to show that loading replaces what was there and doesn't add to it.
    CProfile profile{.Modules = {{.Name = u"old", .ClassNames = {u"Old"}}, {.Name = u"older"}}};
    load(profile, head + oneModule);
    ASSERT_EQ(profile.Modules.Size(), 1);
    EXPECT_EQ(profile.Modules[0].Name, u"m");
    EXPECT_EQ(profile.Modules[0].ClassNames, (Vtl::CArray<Vtl::CUnicodeString>{u"A", u"B"}));
    EXPECT_EQ(store(profile), head + oneModule);

    // Version 0 goes from the version straight to the modules. It is stored as version 1 with the
    // header value 0, so the 77 of the first load must not linger.
    load(profile, "DLPF" + number(0) + oneModule);
    EXPECT_EQ(store(profile), "DLPF" + number(1) + number(0) + oneModule) << "The first version has no header value";
}

TEST(DelayLoadProfile, RefusesDamagedData)
{
    const std::pair<const char*, std::string> cases[] = {
        {"empty", ""},
        {"another signature", "DLPX" + number(1) + number(0) + number(0)},
        {"a later version", "DLPF" + number(2) + number(0) + number(0)},
        {"a negative count of modules", head + number(-1)},
        {"a huge count of modules", head + number(INT_MAX)},
        {"a negative count of names", head + number(1) + moduleHead + number(-1) + number(0)},
        {"a huge count of names", head + number(1) + moduleHead + number(INT_MAX)},
        {"cut off", head + oneModule.substr(0, oneModule.size() - 1)},
    };
    for (const auto& [what, bytes] : cases) {
        CProfile profile;
        EXPECT_EQ(ThrownError([&] { load(profile, bytes); }), "ERR_BAD_ARCHIVE") << what;
        // A count of INT_MAX must not make that many modules before the data are found to be too
        // short.
        EXPECT_LE(profile.Modules.Size(), 1) << what;
    }
}

// None of the files is a module, so an error tells that one was loaded.
TEST(DelayLoadProfile, FlagsDecideWhatIsRegisteredAndLoaded)
{
    // This is a folder, and its own name is looked up in its parent below: the path exists, yet
    // loading it as a module fails.
    const std::filesystem::path existing = Vtl::GetModuleFileName(&Vtl::ERR_MODULE).parent_path();
    const struct {
        const char16_t* ClassName;
        bool IsThere;
        unsigned Flags;
        bool LoadAll, IsRegistered, IsLoaded;
    } cases[] = {
        {u"Profile.Plain", false, 0, false, true, false},
        {u"Profile.Eager", false, MF_Eager, false, true, true},
        {u"Profile.All", false, 0, true, true, true},
        {u"Profile.Skipped", true, MF_Skipped | MF_Eager, true, false, false},
        {u"Profile.OptionalAndMissing", false, MF_Optional | MF_Eager, true, false, false},
        {u"Profile.OptionalAndThere", true, MF_Optional, false, true, false},
    };
    for (const auto& [className, isThere, flags, loadAll, isRegistered, isLoaded] : cases) {
        SCOPED_TRACE(Vtl::ToUtf8(className));
        const Vtl::CUnicodeString name = isThere ? existing.filename().u16string() : u"libNothing.so";
        const CProfile profile{.Modules = {{name, flags, {className}}}};
        EXPECT_EQ(ThrownError([&] { profile.Apply(existing.parent_path(), loadAll); }), isLoaded ? "ERR_MODULE" : "");
        EXPECT_EQ(Vtl::IsRegisteredClassName(className), isRegistered);
    }
}
