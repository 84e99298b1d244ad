#include "Charts/GraphicChart.h"
#include "Charts/Test/DrawnCharts.h"

#include <cmath>
#include <gtest/gtest.h>

using namespace Velmora;
using ::Test::CCanvas;

namespace {

// A stroke of so many points that follows y(x).
void drawCurve(CCanvas& canvas, double left, double right, const auto& y, double thickness = 1)
{
    constexpr double step = 0.24; // a pixel
    for (double x = left; x < right; x += step) {
        const double top = std::min(y(x), y(x + step)), bottom = std::max(y(x), y(x + step));
        canvas.Fill(x, top, x + step, bottom + thickness);
    }
}

// Two curves between axes from (80, 150) to (330, 330), with numbers along these and a legend.
void drawPlot(CCanvas& canvas)
{
    canvas.Fill(80, 150, 81, 331);
    canvas.Fill(80, 330, 330, 331);
    for (int i = 0; i <= 4; ++i) {
        canvas.Fill(80 + 60 * i, 326, 81 + 60 * i, 330);
        canvas.DrawText(72 + 60 * i, 343, std::to_string(150 * i + 100));
        canvas.DrawText(62, 333 - 42 * i, std::to_string(10 + 20 * i));
    }
    drawCurve(canvas, 81, 325, [](double x) { return 240 + 60 * std::sin(x / 30); });
    drawCurve(canvas, 81, 325, [](double x) { return 320 - (x - 80) * (x - 80) / 420; });
    canvas.Fill(240, 310, 260, 311);
    canvas.DrawText(264, 313, "measured");
}

}

TEST(GraphicChartsExtractor, FindsAPlotAmongText)
{
    const CChartObjects charts = ::Test::FindDrawnCharts(CT_Graphic, drawPlot);
    ASSERT_EQ(charts.Size(), 1);
    // With the numbers beside its axes.
    ::Test::ExpectChartRect(charts[0]->GetRect(), 62, 150, 330, 343);
    const CChartAxes& axes = dynamic_cast<const CGraphicChart&>(charts[0]->GetChart()).GetAxes();
    EXPECT_TRUE(axes[S_Left].HasLine && axes[S_Bottom].HasLine);
    EXPECT_EQ(axes.CountAxes(), 2);
}

TEST(GraphicChartsExtractor, TakesTheFrameOfAPlot)
{
    const CChartObjects charts = ::Test::FindDrawnCharts(CT_Graphic, [](CCanvas& canvas) {
        canvas.DrawFrame(55, 135, 345, 360);
        drawPlot(canvas);
    });
    ASSERT_EQ(charts.Size(), 1);
    ::Test::ExpectChartRect(charts[0]->GetRect(), 55, 135, 345, 360);
}

// All that is drawn are dots; only the ticks tell that the frame is a chart's.
TEST(GraphicChartsExtractor, KnowsAFrameWithTicks)
{
    const auto drawDots = [](CCanvas& canvas, bool hasTicks) {
        for (const double y : {150., 330.})
            canvas.Fill(80, y, 331, y + 1);
        for (const double x : {80., 330.})
            canvas.Fill(x, 150, x + 1, 331);
        for (int i = 1; i <= 5; ++i) {
            canvas.Fill(70 + 45 * i, 200 + 20 * (i % 3), 74 + 45 * i, 204 + 20 * (i % 3));
            if (hasTicks) {
                canvas.Fill(80 + 40 * i, 326, 81 + 40 * i, 330);
                canvas.Fill(81, 150 + 30 * i, 85, 151 + 30 * i);
            }
        }
    };
    for (const bool hasTicks : {false, true}) {
        const CChartObjects charts =
            ::Test::FindDrawnCharts(CT_Graphic, [&](CCanvas& canvas) { drawDots(canvas, hasTicks); });
        EXPECT_EQ(charts.Size(), hasTicks);
    }
}

TEST(GraphicChartsExtractor, FindsNothingElse)
{
    EXPECT_TRUE(::Test::FindDrawnCharts(CT_Graphic, ::Test::DrawRuledTable).empty());
    const auto drawPrint = [](CCanvas& canvas) { canvas.DrawColumn(50, 371, 150, 16, 12); };
    EXPECT_TRUE(::Test::FindDrawnCharts(CT_Graphic, drawPrint).empty());
}
