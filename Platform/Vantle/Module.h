#pragma once

#include "Platform/Vantle/UnicodeString.h"

#include <filesystem>

namespace Vtl {

int GetVantlesVersion();                                       // 12014
void KeepStaticPartError(const CUnicodeString& text) noexcept; // the first one stays
bool HasStaticPartError();
void* LoadModule(const std::filesystem::path& path); // the handle, for dlclose
void RegisterDelayLoadedObjectModule(const CUnicodeString& className, const std::filesystem::path& path);
std::filesystem::path GetModuleFileName(const void* address); // the module in which the address lies

}
