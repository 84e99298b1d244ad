#pragma once

#include "Platform/Document/Src/PageObjects/Components.h"
#include "Platform/Objects/Separators.h"

namespace Velmora::PageObjects {

struct CDottedRows {
    Vtl::CArray<Vtl::CPtr<CDottedSeparator>> Dotted;
    Vtl::CArray<Vtl::CPtr<CBlackSeparator>> Dashed;
};

// Finds rows and columns of equal dots or dashes at equal distances, and the bits of broken hairlines, which count as
// dashes. Takes them out of the letters.
CDottedRows FindDottedRows(const CPage& page, CFoundComponents& ink);

}
