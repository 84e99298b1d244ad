#pragma once

#include "MultiColumn/ColumnedRegion.h"

namespace Velmora {

// Whether an area above or below the columns is at most half as high as they are. Two tall lines don't count.
bool IsSideAreaLowEnough(const CColumnedRegion& region, const CSRect& area, int columnsHeight);

}
