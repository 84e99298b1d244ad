/*
 * Cuts a drawing that stands on the base line of a framed chart into bars. RestoreBars picks the
 * word fragments that have the shape of bars and enough thickness not yet covered by the chart's
 * bars, and hands each to RestoreBarsInRect. That clips it to the inside of the frame, stretches
 * it to the base line and lets a CBarsRow lay positions across it and look for a free end over
 * each. The results are then extended along separators and compared with the bars that the chart
 * has.
 */
#include "Charts/Bars/Finders/BarsRestorer.h"

#include "Charts/Bars/BarChartTools.h"
#include "Toolset/Src/Geometry/Intervals.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Units.h"

// Where bars touch each other and the frame, the page holds them as one drawing. If some of their sides are separators,
// these stand in a grid as wide as a bar: the one that fits most others anchors the row.

namespace Velmora {

namespace {

class CBarsRow {
public:
    // The place reaches up to the base line.
    CBarsRow(const CPageContent& content, const CSRect& place, const CBarsBase& base, int barWidth)
        : content(content),
          place(place),
          base(base),
          barWidth(barWidth),
          point(PointsToPixels(1, content.GetResolution()))
    {
        // The width is a divisor in areInOneGrid and the step of the loops in findPositions, which
        // would not end with zero.
        Vtl::CheckInternal(barWidth >= 1);
    }

    Vtl::CArray<CSRect> GetBars() const
    {
        Vtl::CArray<CSRect> bars;
        for (const CSInterval position : findPositions()) {
            // The end is sought for each position on its own, so bars of one row may differ in
            // length.
            const int freeEnd = findFreeEnd(position);
            bars.Add(
                MakeRect(base.GrowsForward ? CSInterval(base.BaseLine, freeEnd) : CSInterval(freeEnd, base.BaseLine),
                    position, base.IsVertical));
        }
        return bars;
    }

private:
    // Across the bars. They may reach out of the place by a fifth of their width.
    CIntervals findPositions() const
    {
        const CSInterval range = GetExtentAcross(place, base.IsVertical);
        const std::optional<int> anchor = range.Length() >= barWidth ? findAnchor() : std::nullopt;
        CIntervals positions;
        if (!anchor)
            return positions;
        // With a range of 100 to 170, a width of 20 and an anchor at 117, the overhang is 4. Bars
        // start at 117 and 137, and at 97, which sticks out by 3; one at 157 would stick out by 7
        // and is left out.
        const int overhang = barWidth / 5;
        for (int start = *anchor; start + barWidth - overhang <= range.end; start += barWidth)
            positions.Add({start, start + barWidth});
        // These positions follow the forward ones and run backwards, so the result is not sorted
        // across the row.
        for (int start = *anchor - barWidth; start + overhang >= range.start; start -= barWidth)
            positions.Add({start, start + barWidth});
        return positions;
    }

    std::optional<int> findAnchor() const
    {
        CIntervals sides;
        for (const CSeparatorVariant side : collectSeparators(place, base.IsVertical)) {
            const CSInterval across = GetExtentAcross(side.GetRect(), base.IsVertical);
            // A quarter of a point on either side gives thin lines some thickness, which
            // areInOneGrid uses as its tolerance.
            sides.Add({across.start - point / 4, across.end + point / 4});
        }
        const auto countAligned = [&](CSInterval side) {
            return std::ranges::count_if(sides, [&](CSInterval other) { return areInOneGrid(side, other); });
        };
        const auto anchor = std::ranges::max_element(sides, {}, countAligned);
        // A side is always in one grid with itself, as their distance is 0. A count of 2 therefore
        // means one other side that agrees; a lone separator anchors nothing.
        return anchor != sides.end() && countAligned(*anchor) >= 2 ? std::optional(GetCenter(*anchor)) : std::nullopt;
    }

    // Whether their distance is a multiple of the bar width, give or take their thickness.
    bool areInOneGrid(CSInterval side, CSInterval other) const
    {
        const bool isForward = GetCenter(side) < GetCenter(other);
        // Starts are compared with starts when the other side follows, and ends with ends when it
        // precedes, so that unequal thickness spoils the distance less.
        const int from = isForward ? side.start : side.end, to = isForward ? other.start : other.end;
        const int distance = std::abs(to - from);
        // This accepts a distance slightly over a multiple. With a width of 20, sides at 100 to
        // 103 and 141 to 144 are 41 apart, and the remainder 1 is within the thickness 3.
        if (distance % barWidth <= side.Length())
            return true;
        const int next = (distance / barWidth + 1) * barWidth;
        const int gridLine = isForward ? from + next : from - next;
        return other.start <= gridLine && gridLine < other.end;
    }

    // Where the farthest line over the bar lies. Without one, the bar is about half as long as it is wide.
    int findFreeEnd(CSInterval position) const
    {
        const CSInterval length = GetExtentAlong(place, base.IsVertical);
        std::optional<CSInterval> farthest;
        for (const CSeparatorVariant line :
            collectSeparators(MakeRect(length, position, base.IsVertical), !base.IsVertical)) {
            const CSInterval extent = GetExtentAlong(line.GetRect(), base.IsVertical);
            // A line must span at least half of the position, or the top of a neighbour that
            // reaches in a little would count.
            const bool isOverBar =
                2 * GetOverlap(GetExtentAcross(line.GetRect(), base.IsVertical), position) >= position.Length();
            // Lines less than a point from the base line are skipped, since the axis itself would
            // otherwise pass for a free end.
            if (!isOverBar || GetGap(extent, {base.BaseLine, base.BaseLine}) < point)
                continue;
            if (!farthest || (base.GrowsForward ? extent.start >= farthest->start : extent.start < farthest->start))
                farthest = extent;
        }
        if (farthest)
            return GetCenter(*farthest);
        // The added 1 keeps the bar from being empty when the width is 1.
        const int usualLength = barWidth / 2 + 1;
        return base.GrowsForward ? base.BaseLine + usualLength : base.BaseLine - usualLength;
    }

    CSeparatorVariants collectSeparators(const CSRect& rect, bool isVertical) const
    {
        return CollectSeparatorVariantsInRect(content, rect, isVertical, SK_Black | SK_Gradient);
    }

    const CPageContent& content;
    const CSRect place;
    const CBarsBase base;
    const int barWidth, point;
};

// How much of the rectangle, across the bars, has a bar.
int getCoveredThickness(const CSRect& rect, const Vtl::CArray<CSRect>& bars, bool isVertical)
{
    CIntervals covered;
    for (const CSRect& bar : bars)
        covered.Add(GetIntersection(GetExtentAcross(rect, isVertical), GetExtentAcross(bar, isVertical)));
    // Bars beside the rectangle leave empty intersections, which go before the rest is united.
    // Uniting counts shared parts once: 10 to 30 and 25 to 45 cover 35, not 40.
    DeleteEmptyIntervals(covered);
    IntervalsSortAndUniteClose(covered, 0);
    return IntervalsTotalLength(covered);
}

}

Vtl::CArray<CSRect> RestoreBars(const CPageContent& content, const CBarChart& chart)
{
    if (chart.Is3D || !chart.HasFrame())
        return {};
    const CSRect insideOfFrame = chart.GetFrame().Box.GetInnerRect();
    if (insideOfFrame.IsEmpty())
        return {};
    const CBarsBase base = GetBarsBase(chart);
    CBarsBase frameBase = base;
    // Drawings are clipped by the frame, so they are tested against its inner edge, while the bars
    // are built on the chart's own base line.
    frameBase.BaseLine = base.GetBaseEdge(insideOfFrame);
    // A drawing needs room for one more bar, less a point. With bars 20 thick and a point of 4
    // pixels that is 16: a drawing 60 thick with 45 covered has 15 left and is skipped.
    const int minFreeThickness = std::max(chart.GetBarWidth() - PointsToPixels(1, content.GetResolution()), 0);

    Vtl::CArray<CSRect> bars;
    for (const CWordFragment* fragment : CollectObjectsInRect(*content.WordFragments, chart.GetFrame().Box.Rect)) {
        const CSRect& rect = fragment->GetRect();
        if (IsLikeBarsOnBaseLine(rect, frameBase, chart.GetBarWidth()) &&
            GetBarThickness(rect, base.IsVertical) - getCoveredThickness(rect, chart.GetBars(), base.IsVertical) >=
                minFreeThickness)
            bars.AppendArray(RestoreBarsInRect(content, rect, insideOfFrame, base, chart.GetBarWidth()));
    }
    for (CSRect& bar : bars)
        bar = ExtendAlongSeparators(content, bar, base);
    DropCoveredBars(bars, chart.GetBars(), base.IsVertical);
    return bars;
}

Vtl::CArray<CSRect> RestoreBarsInRect(
    const CPageContent& content, const CSRect& rect, const CSRect& insideOfFrame, const CBarsBase& base, int barWidth)
{
    const CSRect place = rect & insideOfFrame;
    CSInterval length = GetExtentAlong(place, base.IsVertical);
    (base.GrowsForward ? length.start : length.end) = static_cast<int16_t>(base.BaseLine);
    const CSRect standing = MakeRect(length, GetExtentAcross(place, base.IsVertical), base.IsVertical);
    return standing.IsEmpty() ? Vtl::CArray<CSRect>() : CBarsRow(content, standing, base, barWidth).GetBars();
}

}
