/*
 * Rates a bar chart by how much text it holds and where. One rating weighs the area of all text
 * against the chart and forgives part of what stands on bars and axes; the others count text on
 * each bar and in the gaps between neighbours. They share only the judged chart and can run in any
 * order.
 */
#include "Charts/Bars/Quality/JudgedBarChart.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/Regions.h"

namespace Velmora {

namespace {

// All lines in the chart, of its own text and of other.
Vtl::CArray<CSRect> collectTextRects(const CJudgedBarChart& chart)
{
    Vtl::CArray<CSRect> rects;
    const CAdditionalTextBlocks& blocks = chart.Chart.GetTextBlocks();
    for (const auto& block : blocks) {
        for (const auto& line : block->GetLines())
            rects.Add(line->GetRect());
    }
    for (const CLineFragment* line : chart.CollectText(chart.Rect)) {
        // Lines inside a text block were already added with it.
        if (std::ranges::none_of(
                blocks, [&](const auto& block) { return Contains(block->GetRect(), line->GetRect()); }))
            rects.Add(line->GetRect());
    }
    return rects;
}

// The more there is of a bar chart, the more its text may stand on bars and at axes.
CQuality rateTextPlaces(const CJudgedBarChart& chart)
{
    constexpr CQuality bonus(102);
    CQuality quality = CalculateAscendingQuality(chart.Bars.Size(), 2, 10);
    if (chart.Chart.GetAxes().HasAnyAxis())
        quality = quality | bonus;
    if (chart.Chart.HasFrame())
        quality = quality | bonus;
    if (const CChartAxisText* const names = chart.GetBarNames(S_Right)) {
        const CQuality width =
            CalculateAscendingQuality(names->Rect.Width(), chart.Area.GetPixels(100), chart.Area.GetPixels(150));
        // Names on the right count with at least 512, however narrow they are.
        quality = quality | std::max(width, CQuality(512));
    }
    return quality;
}

// Without the side where the names of lying bars stand.
long long getAreaForText(const CJudgedBarChart& chart)
{
    CSRect rect = chart.Rect;
    // Bars that grow to the right have their names left of the base line, so the rectangle begins
    // there; otherwise it ends there.
    if (!chart.IsVertical && chart.Chart.GetAxes().HasVertAxis())
        (chart.GrowsForward ? rect.left : rect.right) = static_cast<int16_t>(chart.BaseLine);
    // If the cut leaves nothing, the whole chart is taken, so that the limits built on this area
    // don't shrink to nothing.
    return GetArea(rect.IsEmpty() ? chart.Rect : rect);
}

}

CQuality RateTextInChart(const CJudgedBarChart& chart)
{
    if (!chart.Chart.IsCompleted())
        return CQuality::BestQuality;
    Vtl::CArray<CSRect> places = chart.Bars;
    for (const TSide side : AllSides)
        places.Add(chart.Chart.GetAxes()[side].GetBoundingRect());
    const CRegionPtr text = CreateRegionFromSRects(collectTextRects(chart));
    const int textInPlace = static_cast<int>(text->GetAreaInRegion(*CreateRegionFromSRects(places)));
    // Text in place is forgiven by its rating: with 600 of 1000 pixels in place and half the
    // quality, 300 are taken off and 700 remain.
    const long long otherText = text->GetArea() - InterpolateByQuality(0, textInPlace, rateTextPlaces(chart));
    const long long area = getAreaForText(chart);
    return CalculateDescendingQuality(otherText, area / 8, area / 4);
}

CQuality RateTextOnBars(const CJudgedBarChart& chart)
{
    CQuality quality = CQuality::BestQuality;
    for (const CSRect& bar : chart.Bars)
        quality =
            quality * CalculateDescendingQuality(chart.CountText(bar), 4, chart.Area.IsSpecialLanguage() ? 16 : 25);
    return quality;
}

// As high as the shorter of both neighbours.
CQuality RateTextBetweenBars(const CJudgedBarChart& chart)
{
    int count = 0;
    for (int i = 1; i < chart.Bars.Size(); ++i) {
        const CSRect &bar = chart.Bars[i - 1], &next = chart.Bars[i];
        const CSInterval a = chart.GetLength(bar), b = chart.GetLength(next);
        // From the base line at 100, bars that end at 300 and 200 give a strip from 100 to 200.
        // Text beyond the shorter bar isn't between them.
        const CSInterval length = chart.GrowsForward ? CSInterval(chart.BaseLine, std::min(a.end, b.end))
                                                     : CSInterval(std::max(a.start, b.start), chart.BaseLine);
        // Relies on the bars being sorted across their length.
        const CSInterval gap(chart.GetThickness(bar).end, chart.GetThickness(next).start);
        count += chart.CountText(MakeRect(length, gap, chart.IsVertical));
    }
    // With 5 bars the rating falls between 9 and 21.
    return CalculateDescendingQuality(count, 2 * chart.Bars.Size() - 1, 4 * chart.Bars.Size() + 1);
}

}
