#pragma once

#include "Platform/Objects/Quality.h"
#include "Toolset/Inc/Geometry.h"

namespace Velmora {

// Up to which size, in pixels, an object fits into a title, and from which on it doesn't.
struct CObjectSizeBounds {
    int Lower = 0, Upper = 0;

    // For a title with lines of these heights. The lower bound is never above the base length.
    static CObjectSizeBounds FromLineHeights(int baseLength, int minHeight, int maxHeight);
};

// From 768 for what is too large to 1024, by the longer side.
CQuality CalculateObjectSizeQuality(const CSRect& object, CObjectSizeBounds bounds);

}
