#pragma once

#include "MultiColumn/ColumnedRegion.h"

namespace Velmora {

// A part of the page across which so many equal columns seem to stand.
struct CKernelRect {
    int ColumnsCount = 0;
    CSRect Rect;
    bool operator==(const CKernelRect&) const = default;
};

// At most one for each number of columns, in ascending order: that with the least text where the columns meet.
Vtl::CArray<CKernelRect> FindKernelRects(const CColumnedRegion& region);

}
