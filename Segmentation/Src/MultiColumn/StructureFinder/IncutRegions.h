#pragma once

#include "MultiColumn/ColumnedRegion.h"

namespace Velmora {

// Shapes the incuts that were found beside columns: divides those that columns run through, those that reach over the
// top or the bottom of the columns, and those that spread over several blocks of the page's cut.
CRegions RefineIncutRegions(const CColumnedRegion& region, const CRegions& columns, const CRegions& incuts);

}
