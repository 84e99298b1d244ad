#pragma once

#include "MultiColumn/EqualColumns/ColumnStrips.h"
#include "MultiColumn/IncutAnalyses.h"
#include "MultiColumn/SideAreas.h"

namespace Velmora {

// What stands above and below the columns; each may be null.
struct CSideInstances {
    Vtl::CPtr<CSingleColumnDocumentModelInstance> Upper = {}, Lower = {};
};

// Takes the leftovers and the free incuts there, and reads them. None: the areas are too high or don't read as columns
// of text.
std::optional<CSideInstances> CreateSideInstances(
    const CColumnedRegion& region, const CRegions& columns, CColumnStrips& strips);

// Grows the rectangle up to the nearest obstacles, but not far beyond the working rectangle. Incuts that it then takes
// in are none. A rectangle that would come to lie on an obstacle stays as it is.
CSRect GrowToObstacles(const CColumnedRegion& region, const CSRect& rect, const CColumnIncuts& incuts,
    const Vtl::CArray<CSRect>& obstacles);

}
