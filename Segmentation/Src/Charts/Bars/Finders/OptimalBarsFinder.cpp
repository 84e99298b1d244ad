#include "Charts/Bars/Finders/OptimalBarsFinder.h"

#include "Charts/Bars/BarChartTools.h"
#include "Charts/Bars/BarOutline.h"
#include "Toolset/Src/Geometry/Intervals.h"
#include "Toolset/Src/Numbers/HistogramExtrema.h"
#include "Toolset/Src/Numbers/Statistics.h"

// Anything that stands on the base line may be a side of a bar, or a line of the grid, or a side of a bar of another
// series. For a given thickness, dynamic programming picks as many pairs of sides that are so far apart as fit side by
// side.

namespace Velmora {

namespace {

class CFinder {
public:
    CFinder(const CChartsArea& area, const CBarArea& barArea)
        : area(area), content(area.GetContent()), barArea(barArea), isVertical(barArea.IsVertical)
    {
    }

    CBarGroups Find() const;

private:
    Vtl::CArray<CSRect> collectSides(const CSRect& place) const;
    Vtl::CArray<int> findBarWidths(const Vtl::CArray<CSRect>& sides) const;
    Vtl::CArray<CSRect> joinSides(const Vtl::CArray<CSRect>& sides) const;
    Vtl::CArray<CSRect> findMostBars(const Vtl::CArray<CSRect>& sides, int barWidth) const;

    CSInterval getAcross(const CSRect& rect) const { return GetExtentAcross(rect, isVertical); }
    int getPixels(const Vtl::rational& points) const { return PointsToPixelsRational(points, area.GetResolution()); }

    const CChartsArea& area;
    const CPageContent& content;
    const CBarArea& barArea;
    const bool isVertical;
};

CBarGroups CFinder::Find() const
{
    constexpr int minBars = 3;
    Vtl::CArray<CSRect> sides = collectSides(barArea.Rect);
    SortBars(sides, isVertical);
    const Vtl::CArray<int> barWidths = findBarWidths(sides);
    if (barWidths.empty())
        return {};
    if (area.IsSourceText()) { // there, whole bars may be among them
        Vtl::CArray<int> thicknesses;
        for (const CSRect& side : sides)
            thicknesses.Add(GetBarThickness(side, isVertical));
        const int usual = GetQuantile(thicknesses, {2, 5});
        std::erase_if(sides, [&](const CSRect& side) { return GetBarThickness(side, isVertical) >= 10 * usual; });
    }
    sides = joinSides(sides);

    CBarGroups groups;
    for (const int barWidth : barWidths) {
        Vtl::CArray<CSRect> bars = findMostBars(sides, barWidth);
        std::erase_if(bars, [&](const CSRect& bar) {
            return barArea.GetDistanceToBaseLine(bar) > area.GetPixels(2) ||
                   !(IsMostlyCovered(content, bar) || (area.IsSourceText() && IsFreeEndClosed(area, barArea, bar)));
        });
        if (bars.Size() >= minBars)
            groups.Add({barArea, std::move(bars), barWidth});
    }
    return groups;
}

// What stands on the base line.
Vtl::CArray<CSRect> CFinder::collectSides(const CSRect& place) const
{
    const int maxShift = getPixels({3, 2}), minLength = area.GetPixels(1);
    Vtl::CArray<CSRect> sides;
    for (const CSeparatorVariant side : CollectSeparatorVariantsInRect(content, place, isVertical, SK_Visible)) {
        if (barArea.GetDistanceToBaseLine(side.GetRect()) <= maxShift &&
            GetBarLength(side.GetRect(), isVertical) >= minLength)
            sides.Add(side.GetRect());
    }
    return sides;
}

// The most frequent distances between a side and the next two. A pair counts for all distances from the white between
// its sides to their outer edges.
Vtl::CArray<int> CFinder::findBarWidths(const Vtl::CArray<CSRect>& sides) const
{
    constexpr int maxWidths = 3, minPairs = 4;
    const int extent = GetBarThickness(barArea.Rect, isVertical);
    const int minGap = area.GetPixels(3), tolerance = area.GetPixels(1) + 1;
    CProfileBuilder distances({0, extent});
    for (int k = 1; k < sides.Size(); ++k) {
        for (int i = k - 1; i >= std::max(k - 2, 0); --i) {
            const int inner = getAcross(sides[k]).start - getAcross(sides[i]).end;
            const int outer = getAcross(sides[k]).end - getAcross(sides[i]).start;
            if (inner > minGap && 2 * outer < extent)
                distances.Add({inner, outer});
        }
    }
    Vtl::CArray<int> profile = distances.Build();
    CalculateWindowSums(profile, tolerance);
    Vtl::CArray<CHistogramPeak> peaks = HistogramFindLocalMaxima(profile, 0, extent, /*padWithZeros*/ false);
    std::ranges::stable_sort(peaks, std::greater(), &CHistogramPeak::Value);
    Vtl::CArray<int> widths;
    for (const CHistogramPeak& peak : peaks) {
        if (peak.Value < minPairs || widths.Size() == maxWidths)
            break;
        if (widths.empty() || std::abs(peak.Position - widths.back()) > tolerance)
            widths.Add(peak.Position);
    }
    return widths;
}

// Those that touch, such as a rule and its edges, count as one: the longest.
Vtl::CArray<CSRect> CFinder::joinSides(const Vtl::CArray<CSRect>& sides) const
{
    CIntervals places;
    for (const CSRect& side : sides)
        places.Add(getAcross(side));
    IntervalsSortAndUniteClose(places, 0);
    Vtl::CArray<CSRect> joined;
    for (const CSInterval place : places) {
        const Vtl::CArray<CSRect> there = collectSides(ReplaceAcross(barArea.Rect, isVertical, place.start, place.end));
        joined.Add(std::ranges::max(there, {}, [&](const CSRect& side) { return GetBarLength(side, isVertical); }));
    }
    SortBars(joined, isVertical);
    return joined;
}

// No two share a side.
Vtl::CArray<CSRect> CFinder::findMostBars(const Vtl::CArray<CSRect>& sides, int barWidth) const
{
    const int tolerance = std::min(getPixels({5, 2}), barWidth / 5);
    struct CBest {
        int BarsBefore = 0;  // most that the sides before this one can make
        int BarsWithIt = -1; // most if this one ends the last of them; -1: it can't
        int NearSide = -1;   // where that last one begins
    };
    Vtl::CArray<CBest> best(sides.Size());
    for (int i = 1; i < sides.Size(); ++i) {
        best[i].BarsBefore = std::max(best[i - 1].BarsBefore, best[i - 1].BarsWithIt);
        for (int k = i - 1; k >= 0; --k) {
            const int excess = getAcross(sides[i]).end - getAcross(sides[k]).start - barWidth;
            if (excess > tolerance)
                break;
            if (std::abs(excess) < tolerance && best[k].BarsBefore + 1 > best[i].BarsWithIt) {
                best[i].BarsWithIt = best[k].BarsBefore + 1;
                best[i].NearSide = k;
            }
        }
    }

    Vtl::CArray<CSRect> bars;
    for (int i = sides.Size() - 1; i > 0;) {
        if (best[i].BarsWithIt > best[i].BarsBefore) {
            bars.Add(sides[best[i].NearSide] | sides[i]);
            i = best[i].NearSide;
        }
        --i;
    }
    return bars;
}

}

CBarGroups FindOptimalBars(const CChartsArea& area, const CBarArea& barArea)
{
    return CFinder(area, barArea).Find();
}

}
