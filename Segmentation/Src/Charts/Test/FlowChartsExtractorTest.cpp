/*
 * Draws a small flow chart from plain fills and expects the extractor to find it whole, with one
 * text in each shape. The arrows run exactly from shape to shape, so moving a shape means moving
 * its arrows and the expected rectangle too. A table and a lone box take the same way through the
 * extractor and must give no chart.
 */
#include "Charts/FlowChart.h"
#include "Charts/Test/DrawnCharts.h"

#include <gtest/gtest.h>

using namespace Velmora;
using ::Test::CCanvas;

namespace {

void drawBox(CCanvas& canvas, double left, double top, double right, double bottom)
{
    canvas.Fill(left, top, right, top + 1);
    canvas.Fill(left, bottom - 1, right, bottom);
    canvas.Fill(left, top, left + 1, bottom);
    canvas.Fill(right - 1, top, right, bottom);
}

// With its head on the lower end.
void drawArrow(CCanvas& canvas, double x, double top, double bottom)
{
    canvas.Fill(x - 0.5, top, x + 0.5, bottom);
    // Goes up from the tip in strips of a quarter point; at distance 6 the strip reaches from x -
    // 2 to x + 2.
    for (double distance = 0; distance < 8; distance += 0.25)
        canvas.Fill(x - distance / 3, bottom - distance - 0.25, x + distance / 3, bottom - distance);
}

// Width and height are counted from the centre. All four sides grow at once: with 50 and 32, a
// shift of 25 gives up = 16, and four squares 25 to the sides and 16 above or below.
void drawDiamond(CCanvas& canvas, double x, double y, double width, double height)
{
    for (double shift = 0; shift < width; shift += 0.25) {
        const double up = height * (1 - shift / width);
        for (const int side : {-1, 1})
            for (const int half : {-1, 1})
                canvas.Fill(x + side * shift - 0.5, y + half * up - 0.5, x + side * shift + 0.5, y + half * up + 0.5);
    }
}

// Three boxes and a decision, one below the other from (160, 150) to (260, 406).
void drawFlowChart(CCanvas& canvas)
{
    const char* const steps[] = {"Read the page", "Find words", "Write result"};
    const double tops[] = {150, 210, 370};
    for (int i = 0; i < 3; ++i) {
        drawBox(canvas, 160, tops[i], 260, tops[i] + 36);
        canvas.DrawText(210 - canvas.MeasureText(steps[i]) / 2, tops[i] + 22, steps[i]);
    }
    drawDiamond(canvas, 210, 306, 50, 32);
    canvas.DrawText(196, 310, "good?");
    // Each arrow goes from the bottom of one shape to the top of the next; the diamond reaches
    // from 306 - 32 = 274 to 306 + 32 = 338.
    drawArrow(canvas, 210, 186, 210);
    drawArrow(canvas, 210, 246, 274);
    drawArrow(canvas, 210, 338, 370);
}

}

TEST(FlowChartsExtractor, FindsShapesJoinedByLines)
{
    const CChartObjects charts = ::Test::FindDrawnCharts(CT_Flow, drawFlowChart);
    ASSERT_EQ(charts.Size(), 1);
    ::Test::ExpectChartRect(charts[0]->GetRect(), 160, 150, 260, 406);
    const auto& elements = dynamic_cast<const CFlowChart&>(charts[0]->GetChart()).GetElements();
    // Three boxes and the diamond; the arrows don't count as elements.
    EXPECT_EQ(elements.Size(), 4);
    for (const auto& element : elements)
        EXPECT_EQ(element->GetTexts().Size(), 1) << element->GetRect();
}

TEST(FlowChartsExtractor, FindsNothingElse)
{
    EXPECT_TRUE(::Test::FindDrawnCharts(CT_Flow, ::Test::DrawRuledTable).empty());
    const auto drawSingleBox = [](CCanvas& canvas) { drawBox(canvas, 160, 150, 260, 200); };
    EXPECT_TRUE(::Test::FindDrawnCharts(CT_Flow, drawSingleBox).empty());
}
