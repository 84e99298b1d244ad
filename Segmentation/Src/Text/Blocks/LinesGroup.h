#pragma once

#include "Platform/Objects/RectangularArea.h"

namespace Velmora::TextBlockBuilder {

// Stands for some lines while they are being merged. What is known of them is kept elsewhere, by the group's index, so
// that a merge has nothing to copy.
struct CLinesGroup : CRectangularObject {
    CLinesGroup(const CSRect& rect, int index) : CRectangularObject(rect), Index(index) {}

    // That of one of its lines. A merged group takes over the index of one of its halves.
    const int Index;
};

}
