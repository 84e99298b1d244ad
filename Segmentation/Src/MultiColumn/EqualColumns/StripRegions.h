#pragma once

#include "MultiColumn/EqualColumns/ColumnStrips.h"

namespace Velmora {

// One for each strip: as high as all of them and as wide as its blocks, with the bullets to its left and the incuts in
// it, but without what else stands there. Some may be empty.
CRegions CreateStripRegions(const CColumnedRegion& region, const CColumnCells& cells, const CColumnStrips& strips);

}
