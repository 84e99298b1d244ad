#pragma once

#include "Platform/Vantle/Array.h"
#include "Platform/Vantle/Setup.h"

namespace Velmora {

// A section of the settings whose attributes have numbers. Each is set to "True", to "False", or to "Default", as if it
// weren't set: whoever asks decides then.
class CAttributesRegistryData {
public:
    explicit CAttributesRegistryData(const Vtl::CUnicodeString& name); // the section's

    void Add(int number, const Vtl::CUnicodeString& attribute);
    bool GetAttribute(int number, bool defaultValue) const; // unset or unknown: the default

private:
    const Vtl::CUnicodeString name;
    Vtl::CArray<int> numbers;
    Vtl::CArray<Vtl::CCacheSetupEnum> settings; // of the numbers
};

}
