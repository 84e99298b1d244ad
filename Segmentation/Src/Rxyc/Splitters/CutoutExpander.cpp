/*
 * Widens a rectangle that lies free inside a block up to the nearest side, so that cutting it out
 * leaves a notch and not a hole.
 */
#include "Rxyc/Splitters/CutoutExpander.h"

#include "Rxyc/RxycTools.h"

namespace Velmora {

CSRect CCutoutExpander::ExpandRect(const CSRect& rect) const
{
    // Grown by a pixel, a rectangle that touches a side or a cut-out no longer fits into the
    // block.
    if (!block.ContainsRect(Inflated(rect, 1, 1)))
        return rect;
    const CSRect strip = getStripToNearestSide(rect);
    // Only the added strip is tested, not the rectangle itself.
    return IntersectsWordFragment(strip, block) ? CSRect() : rect | strip;
}

CSRect CCutoutExpander::getStripToNearestSide(const CSRect& rect) const
{
    struct CStrip {
        int Length;
        CSRect Rect;
    };
    const CSRect& whole = block.GetRect();
    // Of equal ones the first wins.
    const CStrip strips[] = {
        {whole.bottom - rect.bottom, {rect.left, rect.bottom, rect.right, whole.bottom}},
        {whole.right - rect.right, {rect.right, rect.top, whole.right, rect.bottom}},
        {rect.top - whole.top, {rect.left, whole.top, rect.right, rect.top}},
        {rect.left - whole.left, {whole.left, rect.top, rect.left, rect.bottom}},
    };
    return std::ranges::min_element(strips, {}, &CStrip::Length)->Rect;
}

}
