#pragma once

#include "MultiColumn/EqualColumns/ColumnStrips.h"
#include "MultiColumn/IncutAnalyses.h"

namespace Velmora {

// What stands beside the columns and belongs to none: leftovers and free incuts, with the white around them. Those that
// touch are one region. Incuts of columns that lie in them are removed. None: one of them reaches into a column.
std::optional<CRegions> CreateOutsideRegions(const CColumnedRegion& region, const CColumnCells& cells,
    const CColumnStrips& strips, const CTextColumns& columns, CColumnIncuts& incuts);

}
