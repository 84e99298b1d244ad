/*
 * Checks which of two competing charts survives, with charts put together by hand. The first two
 * tests put a pair to IsMoreLikelyChart in both orders and expect opposite answers, so the verdict
 * must not depend on which chart comes first. The last test passes SettleOverlaps a comparison
 * with a fixed answer and looks at which charts are left in the collection.
 */
#include "Charts/ChartConflicts.h"

#include "Charts/Bars/BarChart.h"
#include "Charts/FlowChart.h"
#include "Charts/GraphicChart.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

Vtl::CPtr<CFlowChart> makeFlowChart(const std::vector<CSRect>& boxes, int quality)
{
    const Vtl::CPtr<CFlowChart> chart = new CFlowChart;
    for (const CSRect& rect : boxes)
        chart->AddElement(CSeparatorsBox{rect, {}});
    chart->SetQuality(CQuality(quality));
    return chart;
}

// The bars are 40 wide with gaps of 20 and stand on y = 400, which makeBarChart passes as the base
// line. Together they cover (100, 200, 260, 400).
const CSRect bars[] = {{100, 200, 140, 400}, {160, 300, 200, 400}, {220, 250, 260, 400}};

Vtl::CPtr<CBarChart> makeBarChart(int quality, int scale = 1)
{
    // The scale multiplies the base line, the bars and their width alike, so that the proportions
    // stay the same.
    const Vtl::CPtr<CBarChart> chart = new CBarChart(/*isHorizontal*/ false, /*growsForward*/ false, 400 * scale);
    CSRect rect;
    for (const CSRect& bar : bars) {
        // Adding the bars singly from left to right lets back() pick up the one just added.
        chart->AddBars({CSRect(bar.left * scale, bar.top * scale, bar.right * scale, bar.bottom * scale)});
        rect |= chart->GetBars().back();
    }
    chart->SetRect(rect);
    chart->SetBarWidth(40 * scale);
    chart->SetQuality(CQuality(quality));
    return chart;
}

}

// A box may be a bar or the frame of a bar chart.
TEST(ChartConflicts, FlowChartsNeedBoxesOfTheirOwn)
{
    // The frame lies 10 pixels outside the bars on every side, and otherBox starts 30 pixels to
    // the right of it, so only otherBox is neither a bar nor inside the frame.
    const CSRect frame(90, 190, 270, 410), scaleText(60, 200, 80, 400), otherBox(300, 200, 400, 250);
    const struct {
        const char* what;
        std::vector<CSRect> boxes;
        // To be compared with 512 for the bar chart. A flow chart of 500 still wins and one of 400
        // does not, so a slightly lower quality is no bar to winning.
        int quality;
        bool hasFrame, hasAxis, isFlowChart;
    } cases[] = {
        {"nothing but bars and a frame", {bars[0], bars[1], frame}, 1000, true, false, false},
        {"the better one, with a box of its own", {bars[0], otherBox}, 500, false, false, true},
        {"the other one is better", {bars[0], otherBox}, 400, false, false, false},
        {"all boxes lie in the frame", {bars[0], {100, 200, 260, 240}}, 1000, true, false, false},
        {"an axis speaks for bars", {bars[0], otherBox}, 1000, false, true, false},
        {"unless its scale stands in a box", {bars[0], {50, 190, 90, 410}}, 1, false, true, true},
    };
    for (const auto& [what, boxes, quality, hasFrame, hasAxis, isFlowChart] : cases) {
        SCOPED_TRACE(what);
        const auto flowChart = makeFlowChart(boxes, quality);
        const auto barChart = makeBarChart(512);
        if (hasFrame)
            barChart->SetFrame({BCF_Box, {frame, {}}});
        if (hasAxis) {
            CChartAxis axis;
            // The axis ends at x = 100, where the first bar begins. Its scale text, from 60 to 80,
            // lies inside the box (50, 190, 90, 410) of the last case, which turns the verdict
            // even at quality 1.
            axis.Rect = {97, 200, 100, 400};
            axis.IsVertical = true;
            axis.ScaleText.Rect = scaleText;
            CChartAxes axes;
            axes.SetAxis(S_Left, axis);
            barChart->SetAxes(axes);
        }
        // Nothing is placed on the page, so the verdict rests on the two charts alone.
        const ::Test::CPlacedPage page;
        const CChartsArea area(page.Region, page.Create(), nullptr, 20);
        EXPECT_EQ(IsMoreLikelyChart(*flowChart, *barChart, area), isFlowChart);
        EXPECT_EQ(IsMoreLikelyChart(*barChart, *flowChart, area), !isFlowChart);
    }
}

TEST(ChartConflicts, GraphsAgainstBars)
{
    const struct {
        const char* what;
        CSRect drawing;
        int quality;
        bool isGraph;
        // Applies to the drawing and the bars alike. At 40 the second drawing measures 16000 by
        // 12000 pixels, and twelve times that area no longer fits into 32 bits.
        int scale = 1;
    } cases[] = {
        {"a small drawing between large bars", {200, 200, 250, 250}, 1000, false},
        {"a drawing much larger than the bars", {100, 100, 500, 400}, 1, true},
        {"the same on a large scan", {100, 100, 500, 400}, 1, true, 40},
        {"as large as the bars: the better one", {100, 200, 260, 400}, 700, true},
        {"as large as the bars: the other one is better", {100, 200, 260, 400}, 500, false},
    };
    for (const auto& [what, drawing, quality, isGraph, scale] : cases) {
        SCOPED_TRACE(what);
        const ::Test::CPlacedPage page;
        // The graph is given the address of this word, which is declared first and so outlives it.
        CWordFragment word({drawing.left * scale, drawing.top * scale, drawing.right * scale, drawing.bottom * scale});
        const Vtl::CPtr<CRasterObjectInfo> thinInk = new CRasterObjectInfo;
        // This is very little ink for a drawing: 100 of 120000 pixels in the second case.
        thinInk->BlackPixels = 100;
        word.RasterInfo = thinInk;
        CGraphicChart graph;
        graph.AddObject(&word);
        graph.SetQuality(CQuality(quality));
        const auto barChart = makeBarChart(512, scale);
        const CChartsArea area(page.Region, page.Create(), nullptr, 20);
        EXPECT_EQ(IsMoreLikelyChart(graph, *barChart, area), isGraph);
        EXPECT_EQ(IsMoreLikelyChart(*barChart, graph, area), !isGraph);
    }
}

// The chart in the middle loses to the best one, and itself drives the last one out.
TEST(ChartConflicts, EachOverlapCostsAChart)
{
    CCharts charts;
    // Neighbours among the first three overlap by 20 pixels, but the first and the third do not
    // meet. The chart of 600 goes because of the one of 700, although that one is lost too, while
    // the chart at 400 meets no other and stays with a quality of only 100.
    for (const auto& [left, quality] : {std::pair(0, 600), {80, 700}, {160, 900}, {400, 100}})
        charts.Add(makeFlowChart({{left, 0, left + 100, 100}}, quality));
    // The callback gets the chart of lower quality first, and its answer false leaves the second
    // one as the winner.
    SettleOverlaps(charts, [](const CChart& first, const CChart& second) {
        EXPECT_LE(first.GetQuality(), second.GetQuality());
        return false;
    });
    EXPECT_EQ(::Test::RectsOfAll(charts), (std::vector<CSRect>{{160, 0, 260, 100}, {400, 0, 500, 100}}));
}
