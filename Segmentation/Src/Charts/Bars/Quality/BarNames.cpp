/*
 * Rates text blocks by the places of their lines, which are first sorted from top to bottom. For
 * names, blocks on the wrong side of the base line are ruled out, then lines are matched with
 * bars, and a block inside the text of a vertical axis is also rated by its gaps and alignment.
 * The rating of entries needs no chart and looks at gaps alone.
 */
#include "Charts/Bars/Quality/BarChartQuality.h"
#include "Charts/Bars/Quality/JudgedBarChart.h"
#include "Text/Paragraphs/AlignmentCalculator.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Numbers/Statistics.h"

// A column of text beside lying bars is either their names or a paragraph. Names stand beside bars, with room between
// them, and end at the bars rather than begin below each other.

namespace Velmora {

namespace {

using CRects = Vtl::CArray<CSRect>;

CQuality rateAsColumnOfNames(const CJudgedBarChart& chart, TSide side, const CSRect& block, const CRects& lines)
{
    const int height = chart.TextHeight;
    const CQuality narrowness =
        CalculateDescendingQuality(chart.Chart.GetAxes()[side].ScaleText.Rect.Width(), 3 * height, 8 * height + 1);
    // Low blocks and single lines tell too little about gaps and alignment. This also makes sure
    // that there is at least one gap below.
    if (2 * block.Height() <= 5 * chart.BarWidth || lines.Size() < 2)
        return CQuality::BestQuality;

    Vtl::CArray<int> gaps;
    for (int i = 1; i < lines.Size(); ++i)
        gaps.Add(GetVertGap(lines[i - 1], lines[i]));
    // The upper quantile lets names of several lines pass: their narrow inner gaps don't decide
    // while about a third of the gaps are wide.
    const int gap = GetQuantile(gaps, {2, 3}), minGap = std::min(height / 4, chart.BarWidth / 8);
    // With a text height of 20 and bars 32 thick, minGap is 4 and the rating rises from -5 to 4,
    // so lines that overlap slightly aren't lost at once.
    const CQuality room = CalculateAscendingQuality(gap, -minGap - 1, minGap);
    const CQuality wideRoom = CalculateAscendingQuality(gap, 0, 2 * minGap) | CQuality(896);

    CAlignmentCalculator alignment(false);
    for (const CSRect& line : lines)
        alignment.AddRect(line);
    alignment.Calculate();
    const CQuality outer = alignment.GetAlignmentQuality(side == S_Left ? TA_Left : TA_Right);
    const CQuality inner = alignment.GetAlignmentQuality(side == S_Left ? TA_Right : TA_Left);
    // Compares what each edge lacks to 1024: outer 924 and inner 824 give 100 to 200, a half. The
    // divisor can't be zero here, as inner is less than outer.
    const CQuality innerLead =
        outer <= inner ? CQuality::BestQuality : QualityOfRatio(1024 - outer.Value(), 1024 - inner.Value());
    const CQuality outerLack = CalculateDescendingQuality(outer.Value(), 256, 1024);
    return narrowness | (innerLead | wideRoom) * ((wideRoom | outerLack) * room);
}

// Both from top to bottom. Each line is compared with the best bar near it.
CQuality rateAsNamesOfBars(const CJudgedBarChart& chart, const CRects& lines)
{
    constexpr CQuality leastFactor(768);
    const CRects& bars = chart.Bars;
    const int reach = 3 * chart.TextHeight;
    const auto rateFit = [&](const CSRect& line, const CSRect& bar) {
        // With a text height of 20, reach is 60: a line may begin 15 above the bar and end 15
        // below it freely, and is rated worst from 60 on.
        return CalculateAscendingQuality(line.top, bar.top - reach, bar.top - reach / 4) *
               CalculateDescendingQuality(line.bottom, bar.bottom + reach / 4, bar.bottom + reach);
    };
    CQuality quality = CalculateDescendingQuality(lines.Size(), 2 * bars.Size(), 10 * bars.Size());
    int i = 0;
    for (const CSRect& line : lines) {
        // Both lists run downwards, so i never goes back: a bar too far above this line is too far
        // above the later ones as well.
        while (i < bars.Size() && bars[i].bottom < line.top - reach)
            ++i;
        CQuality fit = i < bars.Size() ? rateFit(line, bars[i]) : CQuality::WorstQuality;
        for (; i + 1 < bars.Size() && bars[i + 1].top < line.bottom + reach; ++i) {
            const CQuality next = rateFit(line, bars[i + 1]);
            // Stops at the first bar that fits no better, so on a tie the upper one stays.
            if (next <= fit)
                break;
            fit = next;
        }
        // A line without a fitting bar costs no more than a quarter.
        quality = quality * std::max(fit, leastFactor);
    }
    return quality;
}

CRects getLineRects(const CAdditionalTextBlock& block)
{
    CRects lines;
    for (const auto& line : block.GetLines())
        lines.Add(line->GetRect());
    Vtl::QuickSort(lines, ByTop);
    return lines;
}

}

CQuality CalculateEntriesQuality(const CAdditionalTextBlock& block)
{
    const CRects lines = getLineRects(block);
    // A single line has no gap to take a median of.
    if (block.IsVertical() || lines.Size() < 2)
        return CQuality::WorstQuality;
    Vtl::CArray<int> heights, gaps;
    for (int i = 0; i < lines.Size(); ++i) {
        heights.Add(lines[i].Height());
        if (i > 0)
            gaps.Add(lines[i].top - lines[i - 1].bottom);
    }
    const int height = GetMedian(std::move(heights));
    return CalculateAscendingQuality(GetMedian(std::move(gaps)), height / 2, height);
}

CQuality CalculateBarNamesQuality(const CChartsArea& area, const CBarChart& chart, const CAdditionalTextBlock& block)
{
    const int center = GetCenterX(block.GetRect()), baseLine = chart.GetBaseLine();
    // A center exactly on the base line is turned down as well.
    if (!chart.IsHorizontal() || (chart.GrowsForward() ? center >= baseLine : center <= baseLine))
        return CQuality::WorstQuality;
    const CJudgedBarChart judged(area, chart);
    const CRects lines = getLineRects(block);
    const CQuality quality = rateAsNamesOfBars(judged, lines);
    for (const TSide side : {S_Right, S_Left}) {
        const CChartAxis& axis = chart.GetAxes()[side];
        if (axis.IsPresent() && Contains(axis.ScaleText.Rect, block.GetRect()))
            return rateAsColumnOfNames(judged, side, block.GetRect(), lines) * quality;
    }
    return quality;
}

}
