#pragma once

#include "Platform/Vantle/Archive.h"

namespace Velmora {

// The first bitCount bits of flags as a set of bits: the number of 32-bit words without trailing zero words, then
// these.
void StoreFlags(Vtl::CArchive& archive, unsigned flags, int bitCount);
// A bit outside is a bad archive; flags then has the bits below it.
void LoadFlags(Vtl::CArchive& archive, unsigned& flags, int bitCount);

void CheckArchive(bool isGood, const Vtl::CArchive& archive); // false: raises ERR_BAD_ARCHIVE

}
