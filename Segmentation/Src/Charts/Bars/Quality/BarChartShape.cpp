#include "Charts/Bars/BarOutline.h"
#include "Charts/Bars/Quality/JudgedBarChart.h"
#include "Toolset/Src/Geometry/Intervals.h"

namespace Velmora {

namespace {

// How far the chart reaches beyond its bars, or its frame and axes, without anything that belongs there.
CQuality rateMargins(const CJudgedBarChart& chart)
{
    const CChartAxes& axes = chart.Chart.GetAxes();
    const CSRect& box = chart.Chart.GetFrame().Box.Rect;
    const bool hasFrame = chart.Chart.HasFrame(), hasValueAxis = chart.Chart.HasValueAxis();
    const CSInterval width = chart.GetThickness(chart.Rect);

    CQuality quality = CQuality::BestQuality;
    if (!hasFrame && !hasValueAxis) {
        const CSInterval bars = chart.GetThickness(chart.BarsRect);
        quality = chart.RateDistance(chart.GetFreeMargin(chart.Rect, chart.BarsRect), 20, 40) *
                  chart.RateDistance(std::max(bars.start - width.start, width.end - bars.end), 20, 40);
    }
    if (chart.IsVertical)
        quality = quality * chart.RateDistance(chart.GetBaseMargin(chart.Rect, chart.BarsRect), 20, 40);
    if (hasFrame) {
        if (!hasValueAxis)
            quality = quality * chart.RateDistance(chart.GetFreeMargin(box, chart.BarsRect), 20, 40);
        const CSRect drawn = box | axes.GetBoundingRect();
        const CSInterval drawnWidth = chart.GetThickness(drawn);
        quality = quality * chart.RateDistance(chart.GetFreeMargin(chart.Rect, drawn), 10, 25) *
                  chart.RateDistance(chart.GetBaseMargin(chart.Rect, drawn), 20, 40) *
                  chart.RateDistance(drawnWidth.start - width.start, 16, 30) *
                  chart.RateDistance(width.end - drawnWidth.end, 16, 30);
    }
    return quality;
}

// Names are longer than bars only where the bars are short.
CQuality rateNamesWidth(const CJudgedBarChart& chart)
{
    const CChartAxisText* const names = chart.GetBarNames(S_Left);
    if (names == nullptr)
        return CQuality::BestQuality;
    int length = 1;
    for (const CSRect& bar : chart.Bars)
        length = std::max(length, bar.Width());
    if (chart.Chart.HasFrame())
        length = chart.Chart.GetFrame().Box.Rect.Width();
    return CalculateDescendingQuality(
        Vtl::rational(names->Rect.Width(), length), Vtl::rational(7, 2), Vtl::rational(6));
}

// Thin rules beside a bar are its own sides.
bool isSideOfAnyBar(const CJudgedBarChart& chart, const CSRect& rule)
{
    return chart.GetThickness(rule).Length() <= 2 * chart.BarWidth / 3 &&
           std::ranges::any_of(
               chart.Bars, [&](const CSRect& bar) { return RunsBesideBar(chart.Area, chart, bar, rule); });
}

}

CQuality RateProportions(const CJudgedBarChart& chart)
{
    const int inch = chart.Area.GetResolution(), barWidth = chart.BarWidth;
    const CQuality size =
        CalculateAscendingQuality(chart.GetLength(chart.Rect).Length(), 2 * barWidth, 3 * barWidth) *
        CalculateAscendingQuality(chart.GetThickness(chart.Rect).Length(), inch / 2, inch + barWidth / 2);
    return rateMargins(chart) * rateNamesWidth(chart) * size;
}

CQuality RateThickness(const CJudgedBarChart& chart)
{
    const auto getThickness = [&](const CSRect& bar) { return chart.GetThickness(bar).Length(); };
    const auto [least, most] = std::ranges::minmax(chart.Bars, {}, getThickness);
    return CalculateAscendingQuality(getThickness(most), chart.Point / 2, 3 * chart.Point / 2) *
           chart.RateDistance(getThickness(least), 10, 18);
}

// The names of lying bars stand at the edge of the chart.
CQuality RateAxesPlaces(const CJudgedBarChart& chart)
{
    CQuality quality = CQuality::BestQuality;
    for (const TSide side : {S_Left, S_Right}) {
        const CChartAxis& axis = chart.Chart.GetAxes()[side];
        if (!chart.IsVertical && axis.IsPresent()) {
            const int distance = GetSideCoordinate(axis.GetBoundingRect(), side) - GetSideCoordinate(chart.Rect, side);
            quality = quality * chart.RateDistance(std::abs(distance), 18, 50);
        }
    }
    return quality;
}

// Bars start on the base line, and so does whatever else is as thick as a bar.
CQuality RateBaseEdges(const CJudgedBarChart& chart)
{
    if (chart.Chart.Is3D)
        return CQuality::BestQuality;
    const CChartAxes& axes = chart.Chart.GetAxes();
    const CQuality least(axes.HasVertAxis() && axes.HasHorzAxis() ? 972 : 896);
    CQuality quality = CQuality::BestQuality;
    for (const CSRect& bar : chart.Bars)
        quality = quality * (least | chart.RateDistanceToBaseLine(bar));
    for (const CSeparatorVariant rule :
        CollectSeparatorVariantsInRect(chart.Area.GetContent(), chart.Rect, chart.IsVertical, SK_Black)) {
        if (chart.GetThickness(rule.GetRect()).Length() >= std::min(chart.BarWidth / 2 + 1, chart.TextHeight) &&
            !isSideOfAnyBar(chart, rule.GetRect()))
            quality = quality * (least | chart.RateDistanceToBaseLine(rule.GetRect()));
    }
    return quality;
}

CQuality RateBarsCount(const CJudgedBarChart& chart)
{
    return CalculateAscendingQuality(chart.Bars.Size(), -2, 3);
}

CQuality RateBarWidth(const CJudgedBarChart& chart)
{
    return CalculateAscendingQuality(chart.BarWidth, chart.Point, chart.TextHeight / 8 + 1 + 2 * chart.Point);
}

// Bars that are all equally long are something else. On scans that can't be measured exactly, and filled ones may well
// be shares of a hundred per cent: only outlined ones are rather the fields of a form there.
CQuality RateLengths(const CJudgedBarChart& chart)
{
    const int count = chart.Bars.Size();
    const auto getLength = [&](const CSRect& bar) { return chart.GetLength(bar).Length(); };
    const auto [least, most] = std::ranges::minmax(chart.Bars, {}, getLength);
    const int difference = getLength(most) - getLength(least);
    if (chart.Area.IsSourceText())
        return CalculateAscendingQuality(difference, 0, chart.Point / 2) | CalculateDescendingQuality(count, 1, 8);
    if (count < 2)
        return CQuality::BestQuality;
    const auto outlined =
        std::ranges::count_if(chart.Bars, [&](const CSRect& bar) { return AreBothSidesDrawn(chart.Area, chart, bar); });
    return CalculateAscendingQuality(difference, 2 * chart.Point, 8 * chart.Point) |
           CalculateDescendingQuality(outlined, 0, count);
}

// Bars fill at least a quarter of the chart along the base line.
CQuality RateDensity(const CJudgedBarChart& chart)
{
    CIntervals bars;
    for (const CSRect& bar : chart.Bars)
        bars.Add(chart.GetThickness(bar));
    IntervalsSortAndUniteClose(bars, 0);
    return CalculateAscendingQuality(
        IntervalsTotalLength(bars), 0, (chart.GetThickness(chart.Rect).Length() + 1) / 4 + 1);
}

}
