/*
 * Draws a legend with four entries on a canvas, finds the area on it and lets AddLegend extend a
 * bar chart to the right. The chart must reach the end of the texts and gain one text block for
 * each entry, whether or not it already holds the keys.
 */
#include "Charts/Bars/ChartLegend.h"

#include "Charts/Bars/BarChart.h"
#include "Charts/Test/DrawnBarChart.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

#include <gtest/gtest.h>

using namespace Velmora;
using ::Test::CCanvas;

// Four entries stand to the right of a chart, from 220 to 270 points.
TEST(ChartLegend, Add)
{
    const struct {
        const char* what;
        int chartEnd; // in points
    } cases[] = {
        {"keys and texts stand beside the chart", 200},
        {"the chart has taken the keys for small bars, without their texts", 226},
    };
    for (const auto& [what, chartEnd] : cases) {
        SCOPED_TRACE(what);
        // At 144 dots per inch a point is two pixels, hence the factors of 2 below. A chart that
        // ends at 226 points includes the keys, which end at 225, but not the texts from 227 on.
        CCanvas canvas(400, 300, 144);
        for (int i = 0; i < 4; ++i) {
            canvas.Fill(221, 101 + 20 * i, 225, 105 + 20 * i);
            canvas.DrawText(227, 105 + 20 * i, "Sold here");
        }
        canvas.DrawColumn(40, 360, 220, 5, 12);
        const CChartsArea area = ::Test::FindArea(canvas);
        CBarChart chart(/*isHorizontal*/ false, /*growsForward*/ false, /*baseLine*/ 400);
        chart.SetRect(CSRect(80, 160, 2 * chartEnd, 400));
        // Objects inside the rectangle are handed over as well, so in the second case the keys
        // already belong to the chart when the legend is sought.
        for (const CWordFragment* word : CollectObjectsInRect(*area.GetContent().WordFragments, chart.GetRect()))
            chart.AddObject(word);

        EXPECT_TRUE(AddLegend(chart, area));
        EXPECT_NEAR(chart.GetRect().right, 2 * (227 + canvas.MeasureText("Sold here")), 4);
        EXPECT_EQ(chart.GetTextBlocks().Size(), 4);
    }
}
