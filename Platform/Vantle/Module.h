#pragma once

#include "Platform/Vantle/UnicodeString.h"

#include <filesystem>

// Modules are shared libraries that a host loads at run time. Loading runs the constructors of a module's static
// objects, which enter its classes into the registry (Registry.h); unloading runs their destructors, which take them
// out:
//     void* module = Vtl::LoadModule("libSegmentation.so"); // a plain dlopen does as well
//     ...                                                   // release every object, delete every exception
//     dlclose(module);

namespace Vtl {

// Modules made for another version of this library must not be loaded.
int GetVantlesVersion();

// No exception may leave the constructor of a static object. One that fails keeps its error here instead: LoadModule
// then refuses the module, and after a plain dlopen the host can ask. The first error stays until the next LoadModule.
void KeepStaticPartError(const CUnicodeString& text) noexcept;
bool HasStaticPartError();

// The handle for dlclose. A plain file name is looked for beside this library first, then where the system looks. A
// module that can't be loaded or has a static-part error: ERR_MODULE.
void* LoadModule(const std::filesystem::path& path);

// The module is loaded when an object of the class is first asked for, and stays.
void RegisterDelayLoadedObjectModule(const CUnicodeString& className, const std::filesystem::path& path);

// The file of the module in which a function or static object lies.
std::filesystem::path GetModuleFileName(const void* address);

}
