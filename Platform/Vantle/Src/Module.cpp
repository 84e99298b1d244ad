#include "Platform/Vantle/Module.h"

#include "Platform/Vantle/Errors.h"

#include <dlfcn.h>
#include <mutex>
#include <unistd.h>
#include <utility>

namespace Vtl {

namespace {

struct CStaticPartError {
    std::mutex lock;
    CUnicodeString text; // empty: none
};

// Static objects of any source file may need it before those of this one are made.
CStaticPartError& staticPartError()
{
    static CStaticPartError result;
    return result;
}

CUnicodeString takeStaticPartError()
{
    const std::lock_guard guard(staticPartError().lock);
    return std::exchange(staticPartError().text, {});
}

}

int GetVantlesVersion()
{
    return 12014;
}

void KeepStaticPartError(const CUnicodeString& text) noexcept
{
    const std::lock_guard guard(staticPartError().lock);
    if (staticPartError().text.empty())
        staticPartError().text = text;
}

bool HasStaticPartError()
{
    const std::lock_guard guard(staticPartError().lock);
    return !staticPartError().text.empty();
}

void* LoadModule(const std::filesystem::path& path)
{
    static std::recursive_mutex loading; // else one thread's module would answer for the errors of another's
    const std::lock_guard guard(loading);

    takeStaticPartError();
    const std::filesystem::path beside = GetModuleFileName(&ERR_MODULE).replace_filename(path);
    const bool isBeside = !path.has_parent_path() && access(beside.c_str(), F_OK) == 0;
    void* const module = dlopen((isBeside ? beside : path).c_str(), RTLD_NOW | RTLD_LOCAL);
    const CUnicodeString error = module ? takeStaticPartError() : FromUtf8(dlerror());
    if (!error.empty()) {
        if (module)
            dlclose(module);
        takeStaticPartError();
        GenerateCheck(ERR_MODULE, FromUtf8(path.string()), error);
    }
    return module;
}

std::filesystem::path GetModuleFileName(const void* address)
{
    Dl_info info;
    CheckInternal(dladdr(address, &info) != 0);
    return info.dli_fname;
}

}
