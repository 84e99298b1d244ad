/*
 * Grows a rectangle by a margin as far as a region allows.
 */
#include "FoundLayout/Creator/TableGeometry.h"

#include "Toolset/Src/Geometry/Rects.h"

namespace Velmora {

CSRect ExpandRectWithinRegion(const CSRect& rect, const Image::IRegion& region, int margin)
{
    Vtl::CheckInternal(margin >= 0 && (!region.IsRectangle() || region.ContainsRect(rect)));
    if (region.IsRectangle())
        return Inflated(rect, margin, margin) & GetRegionRect(region);
    // A margin of 10 is tried as 10, 5, 2 and 1. At 0 the loop ends, so the rectangle comes back
    // unchanged.
    while (margin > 0 && !region.ContainsRect(Inflated(rect, margin, margin)))
        margin /= 2;
    return Inflated(rect, margin, margin);
}

}
