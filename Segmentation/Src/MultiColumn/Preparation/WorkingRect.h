#pragma once

#include "MultiColumn/ColumnedRegion.h"

namespace Velmora {

struct CWorkingRect {
    CSRect Rect;                   // empty: there is nothing in the region
    CColumnsCounts ExcludedCounts; // for which it is too narrow, or that its separators contradict
};

// The part of the region across which its text stretches, with the boxes and rules that belong to the text. The text
// must be measured, and the separators be there.
CWorkingRect FindWorkingRect(const CColumnedRegion& region);

}
