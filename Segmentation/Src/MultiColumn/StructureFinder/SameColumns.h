#pragma once

#include "MultiColumn/ColumnedRegion.h"

namespace Velmora {

// Whether the columns hold the same text and rules, however far they reach into the white around it.
bool AreSameColumns(const CColumnedRegion& region, const CRegions& first, const CRegions& second);

}
