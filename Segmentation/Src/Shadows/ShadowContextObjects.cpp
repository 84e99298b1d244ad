/*
 * Merges the stretches of a possible border line, reads the rectangles of an object's region on
 * first request and keeps them for later ones, and gathers lines of both directions that meet a
 * rectangle.
 */
#include "Shadows/ShadowContextObjects.h"

#include "Toolset/Src/Geometry/Intervals.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/Regions.h"

namespace Velmora {

CShadowBorderHypothesis::CShadowBorderHypothesis(
    int position, const CSRect& pageRect, Vtl::CArray<CSInterval> intervals, bool isVertical)
    : Position(position),
      Strip(ReplaceAcross(pageRect, isVertical, position, position + 1)),
      Intervals(std::move(intervals)),
      IsVertical(isVertical)
{
    // A gap of 0 still joins stretches that touch, such as 10 to 20 and 20 to 30.
    IntervalsSortAndUniteClose(Intervals, 0);
}

const Vtl::CArray<CSRect>& CWordFragmentRectsMap::GetRects(const CShapedObject& object)
{
    CEntry& entry = entries[&object];
    // A null object marks an entry that the lookup has just created.
    if (!entry.Object) {
        Vtl::CheckInternal(object.HasShape());
        entry = {&object, GetRegionSRects(*object.GetRegion())};
    }
    return entry.Rects;
}

CLines CShadowContextObjects::CollectLinesInRect(const CSRect& rect) const
{
    CLines lines = CollectObjectsInRect(*HorzLines, rect);
    lines.AppendArray(CollectObjectsInRect(*VertLines, rect));
    return lines;
}

}
