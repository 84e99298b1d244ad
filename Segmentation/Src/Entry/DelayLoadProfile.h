#pragma once

#include "Platform/Vantle/Archive.h"
#include "Platform/Vantle/Array.h"

#include <filesystem>

// A delay-load profile lies beside a module, under its name with the extension ".dlp". It lists further modules with
// their classes, so that each is loaded when one of its classes is first asked for.

namespace Vtl::DelayLoad {

enum TModuleFlags {
    MF_Optional = 1, // left out if its file isn't there
    MF_Eager = 2,    // loaded at once
    MF_Skipped = 4
};

class CModuleInfo {
public:
    CUnicodeString Name; // its path, seen from the profile's folder
    unsigned Flags = 0;
    CArray<CUnicodeString> ClassNames = {};
    CArray<CUnicodeString> ExtraNames = {}; // part of the file; no influence here

    void Serialize(CArchive& archive);
};

class CProfile {
public:
    unsigned Header = 0; // part of the file; no influence here
    CArray<CModuleInfo> Modules = {};

    // Damaged data or an unknown version: ERR_BAD_ARCHIVE.
    void Serialize(CArchive& archive);
    // Makes the classes known, then loads the eager modules, or all. One that can't be loaded: ERR_MODULE.
    void Apply(const std::filesystem::path& folder, bool loadAll) const;
};

}

namespace Velmora {

// Reads and applies the profile of the module with this file name. Without a profile it does nothing.
void CheckDelayLoadProfile(const std::filesystem::path& module, bool loadAll);

}
