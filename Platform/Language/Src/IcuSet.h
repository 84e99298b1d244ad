#pragma once

#include "Platform/Vantle/UnicodeString.h"

#include <memory>
#include <unicode/uset.h>

namespace Glossaro {

struct CIcuSetCloser {
    void operator()(USet* set) const { uset_close(set); }
};
using CIcuSet = std::unique_ptr<USet, CIcuSetCloser>;

// The characters up to U+FFFF. Entries of several characters are taken apart.
Vtl::CUnicodeSet ToUnicodeSet(const CIcuSet& set);

}
