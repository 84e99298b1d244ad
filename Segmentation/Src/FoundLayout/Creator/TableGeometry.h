#pragma once

#include "FoundLayout/FoundTableBlock.h"

namespace Velmora {

// The rectangle with a margin in pixels. A rectangular region must hold the rectangle and cuts the margin where it is in
// the way; in any other the margin is halved, on all sides alike, until it fits. What reaches out of that, as a table may
// at a slanting edge, gets none.
CSRect ExpandRectWithinRegion(const CSRect& rect, const Image::IRegion& region, int margin);

// The split points around the cell come by TSide, and must be the grid's own objects; null stands for a missing border.
CFoundTableCell CreateFoundTableCell(
    const CFoundTableGrid& grid, const CSRect& rect, const std::array<const CSplitPoint*, 4>& sides);

}
