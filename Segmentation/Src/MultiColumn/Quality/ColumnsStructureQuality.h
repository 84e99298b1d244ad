#pragma once

#include "MultiColumn/InstanceAssembly.h"

namespace Velmora {

struct CColumnsStructureQuality {
    CQuality Quality;
    TTextAlignment Alignment = TA_Undefined; // that the columns share
};

// How well the columns go together as a page: in alignment, width and height, with white between them, with lines side
// by side and without a table that runs on from one to the next.
CColumnsStructureQuality CalculateStructureQuality(const CColumnedRegion& region, const CColumnsStructure& structure);

}
