#pragma once

#include "MultiColumn/EqualColumns/ColumnStrips.h"

namespace Velmora {

// Gives the columns what plainly belongs to them: leftover blocks close to their text, and garbage among them. What
// stays is united into larger groups where no column is in the way. False: columns have come to overlap each other.
bool AttachLeftovers(const CColumnedRegion& region, const CColumnCells& cells, CColumnStrips& strips);

}
