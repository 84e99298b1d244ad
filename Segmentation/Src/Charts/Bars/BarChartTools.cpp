/*
 * Creates charts from groups of bars and provides the geometric and pixel tests by which candidate
 * bars are sorted out. Most of it measures along and across the bars instead of in x and y, so one
 * piece of code serves upright and lying bars; isVertical must therefore be that of the bars.
 * Shares are compared by multiplying both sides, which keeps integer division from blurring the
 * limits.
 */
#include "Charts/Bars/BarChartTools.h"

#include "Toolset/Src/Images/ImageWrapper.h"
#include "Toolset/Src/Images/RunLists.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

#include <ranges>

namespace Velmora {

Vtl::CPtr<CBarChart> CreateBarChart(const CSRect& area, const CBarGroup& group)
{
    // A group without bars, width or base line is a mistake of the caller and not a chart to be
    // rejected quietly.
    Vtl::CheckInternal(!group.Bars.empty() && group.BarWidth >= 1 && group.BaseLine >= 0);
    const Vtl::CPtr<CBarChart> chart = new CBarChart(!group.IsVertical, group.GrowsForward, group.BaseLine);
    Vtl::CArray<CSRect> bars = group.Bars;
    SortBars(bars, group.IsVertical);
    chart->SetBars(std::move(bars));
    // Needs the bars to be set already, as their common rectangle is joined to the area: bars that
    // stick out of it widen the chart.
    chart->SetRect(area | chart->GetBarsRect());
    chart->SetBarWidth(group.BarWidth);
    chart->Is3D = group.Is3D;
    return chart;
}

CBarsBase GetBarsBase(const CBarChart& chart)
{
    // The chart keeps the opposite flag, so this negation must match the one in CreateBarChart.
    return {.IsVertical = !chart.IsHorizontal(), .GrowsForward = chart.GrowsForward(), .BaseLine = chart.GetBaseLine()};
}

void DropCoveredBars(Vtl::CArray<CSRect>& candidates, const Vtl::CArray<CSRect>& bars, bool isVertical)
{
    std::erase_if(candidates, [&](const CSRect& candidate) {
        // The share is taken of the existing bar, not of the candidate: a bar 20 thick is covered
        // from 16 pixels on. Both must also meet along the bars, or a candidate further up in the
        // same column would be lost.
        return std::ranges::any_of(bars, [&](const CSRect& bar) {
            return Intersects(candidate, bar) &&
                   4 * GetOverlapAcross(candidate, bar, isVertical) > 3 * GetBarThickness(bar, isVertical);
        });
    });
}

static bool areInConflict(const CSRect& a, const CSRect& b, bool isVertical, int barWidth)
{
    // Positions along the bars don't matter, so two pieces above each other are in conflict too.
    // At a bar width of 20 an overlap of 5 is a conflict, one of 4 is not.
    return 5 * GetOverlapAcross(a, b, isVertical) > barWidth;
}

bool IsInPlaceOfBar(const CSRect& candidate, const Vtl::CArray<CSRect>& bars, bool isVertical, int barWidth)
{
    return std::ranges::any_of(
        bars, [&](const CSRect& bar) { return areInConflict(candidate, bar, isVertical, barWidth); });
}

void DropOverlappingBars(
    Vtl::CArray<CSRect>& candidates, bool isVertical, int barWidth, const CIsBetterBar& isFirstBetter)
{
    SortBars(candidates, isVertical);
    const int count = candidates.Size();
    Vtl::CArray<bool> isDropped(count, false);
    // A candidate dropped before its turn is skipped and takes nothing with it. One that loses
    // during its own turn is still compared with the rest, so the result depends on the sorted
    // order.
    for (int i = 0; i < count; ++i) {
        if (isDropped[i])
            continue;
        // One that has lost still takes others with it.
        for (int k = i + 1; k < count; ++k) {
            // The earlier candidate is passed first, so the function must return true for equal
            // ones if the first is to stay.
            if (!isDropped[k] && areInConflict(candidates[i], candidates[k], isVertical, barWidth))
                isDropped[isFirstBetter(candidates[i], candidates[k]) ? k : i] = true;
        }
    }
    Vtl::CArray<CSRect> kept;
    for (int i = 0; i < count; ++i) {
        if (!isDropped[i])
            kept.Add(candidates[i]);
    }
    candidates = std::move(kept);
}

bool HasAlignedBars(const Vtl::CArray<CSRect>& bars, const CBarsBase& base, int tolerance, int minLength)
{
    Vtl::CheckInternal(minLength >= 1);
    // The minimum and maximum below need at least one element.
    if (bars.empty())
        return false;
    const auto [first, last] =
        std::ranges::minmax(bars | std::views::transform([&](const CSRect& bar) { return base.GetBaseEdge(bar); }));
    // The comparison is strict: a tolerance of 1 demands exactly the same base edge, and 0 lets
    // nothing through.
    return last - first < tolerance && std::ranges::any_of(bars, [&](const CSRect& bar) {
        return GetBarLength(bar, base.IsVertical) >= minLength;
    });
}

bool IsLikeBarsOnBaseLine(const CSRect& rect, const CBarsBase& base, int barWidth)
{
    Vtl::CheckInternal(barWidth >= 1);
    const CSInterval length = GetExtentAlong(rect, base.IsVertical);
    const int thickness = GetBarThickness(rect, base.IsVertical);
    // Zero for bars thinner than 13 pixels. At a width of 26 it is 2, so a rectangle from 100 to
    // 200 accepts base lines from 98 to 201, if it is 26 to 104 thick.
    const int tolerance = barWidth / 13;
    return length.start - tolerance <= base.BaseLine && base.BaseLine < length.end + tolerance &&
           thickness >= barWidth && thickness <= 4 * barWidth && length.Length() >= 3 * barWidth;
}

// A chart with its axes is often one component, so that the rectangles of components don't tell what is filled.
int GetCoveredArea(const CPageContent& content, const CSRect& rect)
{
    return ImageWrapper::CountBlackPixelsInRect(*content.DrawnExtendedImage->GetImage(), rect);
}

bool IsMostlyCovered(const CPageContent& content, const CSRect& rect)
{
    // The added pixel makes an empty rectangle fail and demands more of tiny ones: 4 pixels need 3
    // drawn, 400 need 102.
    return GetCoveredArea(content, rect) > GetArea(rect) / 4 + 1;
}

CRegionPtr GetLongRuns(Image::IImage& image, const CSRect& place, int minLength)
{
    const auto reader = QueryRleImageReader(image);
    Vtl::CArray<CSInterval> rows;
    for (int y = place.top; y < place.bottom; ++y) {
        const CSInterval* run = reader->GetRow(y);
        for (; !Image::IsEndOfRuns(*run) && run->start < place.right; ++run) {
            if (run->Length() < minLength) // most are, and there may be thousands in a row
                continue;
            // A long run may reach into the place by a few pixels only, so its clipped part has to
            // pass the limit again.
            const CSInterval inside = GetIntersection(*run, GetColumns(place));
            if (inside.Length() >= minLength)
                rows.Add(inside);
        }
        // Rows without long runs get their end mark too, since the region is built from exactly
        // one ended list per row of the place.
        rows.Add(Image::EndOfRuns);
        reader->ReleaseRow(y);
    }
    const CRegionPtr region = CreateEmptyRegion();
    // The runs keep the columns of the image, so only the rows are shifted.
    region->SetRows(rows.data(), place.Height(), {0, place.top});
    return region;
}

CSRect ExtendAlongSeparators(const CPageContent& content, const CSRect& bar, const CBarsBase& base)
{
    Vtl::CheckInternal(!bar.IsEmpty());
    CSInterval length = GetExtentAlong(bar, base.IsVertical);
    // Separators are looked for inside the bar but measured in full length, which is how they can
    // reach beyond it. The base end stays, and a shorter separator never pulls the free end back.
    for (const CSeparatorVariant side :
        CollectSeparatorVariantsInRect(content, bar, base.IsVertical, SK_Black | SK_Gradient)) {
        const CSInterval reach = GetExtentAlong(side.GetRect(), base.IsVertical);
        if (base.GrowsForward)
            length.end = std::max(length.end, reach.end);
        else
            length.start = std::min(length.start, reach.start);
    }
    return MakeRect(length, GetExtentAcross(bar, base.IsVertical), base.IsVertical);
}

int FindPlateauCenter(CHistogramView histogram, int threshold)
{
    const int end = HistogramFindLastNotLess(histogram, 0, static_cast<int>(histogram.size()), threshold);
    // A hit in cell 0 is treated like no hit at all.
    if (end < 1)
        return -1;
    const int before = HistogramFindLastNotEqual(histogram, 0, end, histogram[end]);
    return before < 1 ? end : (before + end) / 2;
}

}
