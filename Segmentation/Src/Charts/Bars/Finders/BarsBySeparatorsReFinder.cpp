/*
 * Looks for bars that a chart still lacks, using the ones it has as the measure. Separators
 * parallel to the bars are collected in order across them and paired where their distance fits the
 * known thicknesses. Each pair must then pass as a bar on the base line, and last the overlapping
 * and the already covered ones are dropped.
 */
#include "Charts/Bars/Finders/BarsBySeparatorsReFinder.h"

#include "Charts/Bars/BarChartTools.h"
#include "Charts/Bars/BarOutline.h"
#include "Toolset/Src/Geometry/RectOrders.h"

namespace Velmora {

namespace {

class CReFinder {
public:
    CReFinder(const CChartsArea& area, const CBarChart& chart)
        : area(area), chart(chart), base(GetBarsBase(chart)), isVertical(base.IsVertical), barWidth(chart.GetBarWidth())
    {
    }

    Vtl::CArray<CSRect> Find() const
    {
        Vtl::CArray<CSRect> bars = makeBars(collectSides());
        const auto getDeviation = [&](const CSRect& bar) {
            return std::abs(GetBarThickness(bar, isVertical) - barWidth);
        };
        // Neighbouring pairs can share a side or lie within each other, so candidates compete. The
        // one nearer to the usual thickness ranks first: with a barWidth of 20, one of 19 goes
        // before one of 23.
        DropOverlappingBars(bars, isVertical, barWidth,
            [&](const CSRect& first, const CSRect& second) { return getDeviation(first) < getDeviation(second); });
        DropCoveredBars(bars, chart.GetBars(), isVertical);
        return bars;
    }

private:
    CSeparatorVariants collectSides() const;
    CSRect getLimits(const CSRect& place) const;
    Vtl::CArray<CSRect> makeBars(const CSeparatorVariants& sides) const;
    CSRect makeBar(const CSRect& first, const CSRect& second) const;

    const CChartsArea& area;
    const CBarChart& chart;
    // Must stay declared before isVertical, which is initialized from it.
    const CBarsBase base;
    const bool isVertical;
    const int barWidth;
};

// In order across the bars.
CSeparatorVariants CReFinder::collectSides() const
{
    // One bar width more on either side, so that a bar beyond the outermost known ones can be
    // found.
    const CSRect place = InflatedAlong(chart.GetRect(), !isVertical, barWidth, 0) & area.Rect;
    const CSRect limits = Inflated(getLimits(place), PointsToPixelsRational({5, 2}, area.GetResolution()), 0);
    CSeparatorVariants sides = CollectSeparatorVariantsInRect(area.GetContent(), place, isVertical, SK_Visible);
    std::erase_if(sides, [&](CSeparatorVariant side) { return !Contains(limits, side.GetRect()); });
    // The search for pairs relies on this order to stop early.
    Vtl::QuickSort(sides, CCompareByRectStart{!isVertical});
    return sides;
}

// The frame, or the place up to the axes that run along the bars.
CSRect CReFinder::getLimits(const CSRect& place) const
{
    if (chart.HasFrame())
        return chart.GetFrame().Box.Rect;
    const TSide start = isVertical ? S_Left : S_Top;
    const CChartAxis &startAxis = chart.GetAxes()[start], &endAxis = chart.GetAxes()[GetOppositeSide(start)];
    const CSInterval across = GetExtentAcross(place, isVertical);
    return ReplaceAcross(place, isVertical,
        startAxis.IsPresent() ? GetExtentAcross(startAxis.Rect, isVertical).end : across.start,
        endAxis.IsPresent() ? GetExtentAcross(endAxis.Rect, isVertical).start : across.end);
}

// Of two sides that are as far apart as those of the bars that the chart has.
Vtl::CArray<CSRect> CReFinder::makeBars(const CSeparatorVariants& sides) const
{
    const Vtl::rational toleranceInPoints = area.IsSourceText() ? Vtl::rational(1) : Vtl::rational(7, 2);
    const int tolerance = PointsToPixelsRational(toleranceInPoints, area.GetResolution());
    // There must be at least one bar in the chart, since an empty range has no minimum or maximum.
    const auto [thinnest, thickest] =
        std::ranges::minmax(chart.GetBars(), {}, [&](const CSRect& bar) { return GetBarThickness(bar, isVertical); });
    // The gap lies between the facing edges of two sides, without their own thickness. With bars
    // 20 to 24 thick and a tolerance of 4, gaps from 16 to 27 are accepted.
    const int minGap = GetBarThickness(thinnest, isVertical) - tolerance;
    const int maxGap = GetBarThickness(thickest, isVertical) + tolerance - 1;

    Vtl::CArray<CSRect> bars;
    for (int i = 0; i < sides.Size(); ++i) {
        for (int k = i + 1; k < sides.Size(); ++k) {
            const int gap = GetGap(
                GetExtentAcross(sides[i].GetRect(), isVertical), GetExtentAcross(sides[k].GetRect(), isVertical));
            // Later sides start no nearer, so none of them can fit either. With a barWidth of 22
            // and a tolerance of 4 this happens beyond 38.
            if (gap > barWidth + 4 * tolerance)
                break;
            if (gap < minGap || gap > maxGap)
                continue;
            if (const CSRect bar = makeBar(sides[i].GetRect(), sides[k].GetRect()); !bar.IsEmpty())
                bars.Add(bar);
        }
    }
    return bars;
}

// Empty: it doesn't stand on the base line, there is a bar already, or it is open at its free end.
CSRect CReFinder::makeBar(const CSRect& first, const CSRect& second) const
{
    // Where one reaches farther from the base line, as an axis does, the other tells the length.
    const CSInterval a = GetExtentAlong(first, isVertical), b = GetExtentAlong(second, isVertical);
    // If bars grow forward and the sides run from 100 to 180 and from 100 to 300, the bar ends at
    // 180. If they grow backward, the greater start counts in the same way.
    const CSInterval length = base.GrowsForward ? CSInterval(std::min(a.start, b.start), std::min(a.end, b.end))
                                                : CSInterval(std::max(a.start, b.start), std::max(a.end, b.end));
    const CSRect bar = MakeRect(length, GetExtentAcross(first | second, isVertical), isVertical);
    // Only the bars of the chart are compared here. Candidates of this run that lie over each
    // other are left to Find.
    const bool isBar = base.GetDistanceToBaseLine(bar) <= area.GetPixels(2) &&
                       !IsInPlaceOfBar(bar, chart.GetBars(), isVertical, barWidth) &&
                       IsFreeEndClosedByUsualLine(area, base, bar, barWidth);
    return isBar ? bar : CSRect();
}

}

Vtl::CArray<CSRect> RefindBarsBySeparators(const CChartsArea& area, const CBarChart& chart)
{
    return chart.Is3D ? Vtl::CArray<CSRect>() : CReFinder(area, chart).Find();
}

}
