#include "CompoundPage/Splits/NeighbourLines.h"

#include "Toolset/Src/Geometry/RectOrders.h"

namespace Velmora {

namespace {

// One side of a gap.
struct CGapSide {
    const CPageArea& Area;
    const int Resolution;
    const CSInterval Gap;
    const bool IsVertical, IsBefore;

    CLines FindLines(const CSRect& band, const CSRect& otherBand) const;

private:
    CLines collectLines(const CSRect& rect) const;
    CLines selectVisibleLines(CLines lines) const;
};

// The lines in the band beside the gap may be long: whatever stands beside one of them counts, too.
CLines CGapSide::FindLines(const CSRect& band, const CSRect& otherBand) const
{
    CLines lines = collectLines(GetBoundingRect(collectLines(band)));
    std::erase_if(lines, [&](const CLineFragment* line) { return Intersects(line->GetRect(), otherBand); });
    lines = selectVisibleLines(std::move(lines));
    Vtl::QuickSort(lines, CCompareByRectStart{!IsVertical});
    return lines;
}

// Those on this side of the gap's middle, without specks.
CLines CGapSide::collectLines(const CSRect& rect) const
{
    const int maxSpeckSize = std::max((Resolution + 50) / 100, 2);
    CLines lines = Area.GetObjects().GetSources<CLineFragment>(rect);
    std::erase_if(lines, [&](const CLineFragment* line) {
        const CSRect& lineRect = line->GetRect();
        const bool isBefore = GetExtentAcross(lineRect, IsVertical).end < GetCenter(Gap);
        return isBefore != IsBefore || std::max(lineRect.Width(), lineRect.Height()) <= maxSpeckSize;
    });
    return lines;
}

// Looks from the gap outwards. A line is hidden as soon as others stand before more than a small part of it.
CLines CGapSide::selectVisibleLines(CLines lines) const
{
    if (IsBefore)
        Vtl::QuickSort(lines, [&](auto* a, auto* b) { return CCompareByRectEnd{!IsVertical}(b, a); });
    else
        Vtl::QuickSort(lines, CCompareByRectStart{!IsVertical});

    const CSInterval areaExtent = GetExtentAlong(Area.GetRect(), IsVertical);
    Vtl::CArray<int> frontHeights(areaExtent.Length()); // of the line that is seen first at this place; 0: none yet
    CLines visible;
    for (const CLineFragment* line : lines) {
        const CSRect& rect = line->GetRect();
        const CSInterval extent = GetIntersection(GetExtentAlong(rect, IsVertical), areaExtent);
        int hidden = 0, minHeight = IsVertical ? rect.Height() : std::min(rect.Height(), rect.Width() - 1);
        for (int i = extent.start; i < extent.end; ++i) {
            int& frontHeight = frontHeights[i - areaExtent.start];
            if (frontHeight == 0) {
                frontHeight = rect.Height();
            } else {
                ++hidden;
                minHeight = std::min(minHeight, frontHeight);
            }
        }
        if (hidden <= (IsVertical ? minHeight / 10 : minHeight))
            visible.Add(line);
    }
    return visible;
}

}

CNeighbourLines FindNeighbourLines(const CPageArea& area, int resolution, CSInterval gap, bool isVertical)
{
    const int minReach = (isVertical ? 3 : 1) * area.GetTextHeight();
    const CSRect gapRect = ReplaceAcross(area.GetRect(), isVertical, gap.start, gap.end);
    const CSInterval reach =
        GetExtentAcross(InflatedAlong(gapRect, isVertical, 0, 2 * std::max(gap.Length(), minReach)), isVertical);
    const CSRect before = ReplaceAcross(gapRect, isVertical, reach.start, gap.start);
    const CSRect after = ReplaceAcross(gapRect, isVertical, gap.end, reach.end);
    return {CGapSide{area, resolution, gap, isVertical, true}.FindLines(before, after),
        CGapSide{area, resolution, gap, isVertical, false}.FindLines(after, before)};
}

}
