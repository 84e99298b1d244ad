/*
 * Builds groups of bars from solid components alone, with no axis to go by. The components are
 * collected once, and then for each of the four directions split by base edge, by thickness and by
 * the gaps between them. What remains together is a row, which becomes a group if it is long
 * enough and has a large bar.
 */
#include "Charts/Bars/Finders/FreeStandingBarsFinder.h"

#include "Charts/Bars/BarChartTools.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

using CBars = Vtl::CArray<CSRect>;

// A bar beside the numbers of a scale may have been taken for a letter.
CBars collectSolidThings(const CChartsArea& area)
{
    const int minSide = area.TextHeight / 2;
    CBars things;
    for (const CRasterComponent* component : CollectObjectsInRect(*area.GetContent().RasterComponents, area.Rect)) {
        const CSRect& rect = component->GetRect();
        // At least 80 percent must be black: 800 pixels in a box of 20 by 50. The 64-bit factor
        // keeps the product from overflowing.
        if (!component->IsInverted && std::min(rect.Width(), rect.Height()) >= minSide &&
            10LL * component->BlackPixels >= 8 * GetArea(rect) && area.Contains(rect))
            things.Add(rect);
    }
    return things;
}

// Sorts the bars by the measure, and begins a new part where the next one exceeds the first of a part by more than that.
template<class TMeasure>
Vtl::CArray<CBars> groupBy(CBars bars, const TMeasure& measure, int maxDifference)
{
    std::ranges::stable_sort(bars, {}, measure);
    Vtl::CArray<CBars> parts;
    for (const CSRect& bar : bars) {
        // Comparing with the first of the part, not the previous bar, stops slow drift: with a
        // limit of 2, the measures 10, 11, 12, 13 give 10 to 12 and 13 alone.
        if (parts.empty() || measure(bar) - measure(parts.back()[0]) > maxDifference)
            parts.Add({});
        parts.back().Add(bar);
    }
    return parts;
}

Vtl::CArray<CBars> splitAtWideGaps(CBars bars, bool isVertical, int maxGap)
{
    // The gap is measured from the bar added last, so the bars must be in order across their
    // length.
    SortBars(bars, !isVertical);
    Vtl::CArray<CBars> rows;
    for (const CSRect& bar : bars) {
        if (rows.empty() ||
            GetGap(GetExtentAcross(rows.back().back(), isVertical), GetExtentAcross(bar, isVertical)) > maxGap)
            rows.Add({});
        rows.back().Add(bar);
    }
    return rows;
}

}

CBarGroups FindFreeStandingBars(const CChartsArea& area)
{
    constexpr int minBars = 3;
    const int maxDifference = area.GetPixels(2), maxGap = 3 * area.GetResolution() / 4;
    // Bullets and the squares of a legend are smaller.
    const auto isLarge = [&](const CSRect& bar) { return std::max(bar.Width(), bar.Height()) >= 2 * area.TextHeight; };
    const CBars things = collectSolidThings(area);
    CBarGroups groups;
    for (const CBarsBase base : {CBarsBase{true, false}, {true, true}, {false, false}, {false, true}}) {
        const auto getBaseEdge = [&](const CSRect& bar) { return base.GetBaseEdge(bar); };
        const auto getThickness = [&](const CSRect& bar) { return GetBarThickness(bar, base.IsVertical); };
        for (const CBars& standing : groupBy(things, getBaseEdge, maxDifference)) {
            for (const CBars& alike : groupBy(standing, getThickness, maxDifference)) {
                // Gaps come last, so that a thing of another thickness can't bridge two distant
                // bars.
                for (const CBars& row : splitAtWideGaps(alike, base.IsVertical, maxGap)) {
                    // One large bar is enough, which keeps the short bars of a row. Within a row
                    // base edges and thicknesses differ by at most maxDifference, so the first bar
                    // can speak for the others.
                    if (row.Size() >= minBars && std::ranges::any_of(row, isLarge))
                        groups.Add(
                            {{base.IsVertical, base.GrowsForward, getBaseEdge(row[0])}, row, getThickness(row[0])});
                }
            }
        }
    }
    return groups;
}

}
