#pragma once

#include "MultiColumn/ColumnedRegion.h"
#include "MultiColumn/IntercolumnBounds/IntercolumnsBound.h"

namespace Velmora {

// The row from which on no clear text runs across the bound, such as a title over both columns; no line is cut there.
// In the working rectangle, whose bottom the bound reaches. Text across its lower half doesn't count as a title.
int FindBoundTop(const CColumnedRegion& region, const CIntercolumnsBound& bound);

}
