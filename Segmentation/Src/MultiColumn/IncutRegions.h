#pragma once

#include "MultiColumn/ColumnedRegion.h"

namespace Velmora {

// Shapes the incuts that were found beside columns: divides those that columns run through, those that reach over the
// top or the bottom of the columns, and those that spread over several blocks of the page's cut.
Vtl::CArray<CRegionPtr> RefineIncutRegions(
    const CColumnedRegion& region, const CColumnRegions& columns, const Vtl::CArray<CRegionPtr>& incuts);

}
