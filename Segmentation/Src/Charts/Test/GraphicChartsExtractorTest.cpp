/*
 * Draws plots, frames, scales and grids among print and checks which of them the extractor takes
 * for a graphic chart, and how far that chart reaches. The drawings are made in points, with
 * numbers beside the axes that belong to the expected rectangle. Where a test has several cases,
 * they share one drawing and differ in a detail such as ticks, numbers or a text in the grid, so
 * that this detail alone decides. The last test shows what must give no chart.
 */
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
        // Each step fills the whole height between the values at its two ends; without that, steep
        // parts of a curve would fall into separate pieces.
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
    // This curve stays between y = 180 and 300. The next one rises from 320 at the left to about
    // 177 at the right, so the two cross.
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
    // The frame leaves room around the plot and its numbers, so the expected rectangle is larger
    // than that of the plot alone, which starts at (62, 150).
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
        // The dots are 4 x 4 points, on three heights. The ticks are 4 points long and point
        // inwards from the lower and the left side.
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
        // The flag is compared as a number: one chart with ticks, none without.
        EXPECT_EQ(charts.Size(), hasTicks);
    }
}

// Bars too pale for a black-and-white page leave nothing but their values, which look like the cells of a table.
TEST(GraphicChartsExtractor, KnowsAnAxisByItsScale)
{
    const struct {
        const char* Name;
        double LongerStep;
        bool HasNumbers;
        int Charts;
    } cases[] = {{"scale", 0, true, 1}, {"no numbers", 0, false, 0}, {"unequal steps", 12, true, 0}};
    for (const auto& [name, longerStep, hasNumbers, count] : cases) {
        SCOPED_TRACE(name);
        const CChartObjects charts = ::Test::FindDrawnCharts(CT_Graphic, [&](CCanvas& canvas) {
            canvas.Fill(80, 150, 81, 331);
            canvas.Fill(80, 330, 330, 331);
            for (int i = 1; i <= 5; ++i) {
                // The ticks are 30 points apart. The longer step lifts the fourth and the fifth
                // together, so 300, 270 and 240 are followed by 198 and 168, and one gap is 42.
                const double y = 330 - 30 * i - (i > 3 ? longerStep : 0);
                canvas.Fill(81, y, 85, y + 1);
                if (hasNumbers)
                    canvas.DrawText(62, y + 3, std::to_string(10 + 10 * i));
                // The values of the bars, which are not drawn: 43, 36, 50, 43 and 36, on three
                // heights.
                canvas.DrawText(60 + 45 * i, 200 + 20 * (i % 3), std::to_string(50 - 7 * (i % 3)));
                canvas.DrawText(58 + 45 * i, 343, std::to_string(2010 + i));
            }
        });
        EXPECT_EQ(charts.Size(), count);
    }
}

// The curve crosses two of six lines. Behind a text a line may be that of another chart.
TEST(GraphicChartsExtractor, TakesTheWholeGrid)
{
    // The lines are at y = 330, 294, 258, 222, 186 and 150, and the curve, between 210 and 270,
    // meets those at 258 and 222. With numbers the chart takes all lines, without them it ends
    // with the curve. A text at 172 keeps the line at 150 out: the top is then 165, at that text,
    // instead of 146, at the uppermost number.
    const struct {
        const char* Name;
        bool HasNumbers;
        const char* Between; // below the uppermost line
        double Left, Top, Bottom;
    } cases[] = {
        {"grid", true, "", 62, 146, 334},
        {"a text between", true, "Bread and butter in each of these years", 62, 165, 334},
        {"years between", true, "2010                2011                2012                2013", 62, 165, 334},
        {"a piece of another curve", true, "//", 62, 146, 334},
        {"lines without numbers", false, "", 80, 210, 270},
    };
    for (const auto& [name, hasNumbers, between, left, top, bottom] : cases) {
        SCOPED_TRACE(name);
        const CChartObjects charts = ::Test::FindDrawnCharts(CT_Graphic, [&](CCanvas& canvas) {
            for (int i = 0; i <= 5; ++i) {
                canvas.Fill(80, 330 - 36 * i, 330, 331 - 36 * i);
                if (hasNumbers)
                    canvas.DrawText(62, 334 - 36 * i, std::to_string(10 + 10 * i));
            }
            const auto wave = [](double x) { return 240 + 30 * std::sin(x / 30); };
            drawCurve(canvas, 90, 320, wave, 2);
            canvas.DrawText(110, 172, between);
        });
        ASSERT_EQ(charts.Size(), 1);
        ::Test::ExpectChartRect(charts[0]->GetRect(), left, top, 330, bottom);
    }
}

// They are the names of another chart, to which the line behind them belongs.
TEST(GraphicChartsExtractor, LeavesTheGridBehindAColumnOfNames)
{
    for (const bool hasNames : {false, true}) {
        const CChartObjects charts = ::Test::FindDrawnCharts(CT_Graphic, [&](CCanvas& canvas) {
            for (int i = 0; i <= 4; ++i) {
                const double x = 80 + 60 * i;
                canvas.Fill(x, 150, x + 1, 330);
                canvas.DrawText(x - 5, 343, std::to_string(10 + 10 * i));
                // The names stand between the lines at 260 and 320, well to the right of the
                // curve, which ends at 210.
                if (hasNames && i > 0)
                    canvas.DrawText(285, 140 + 40 * i, "Wool");
            }
            drawCurve(
                canvas, 90, 210, [](double x) { return 240 + 30 * std::sin(x / 30); }, 2);
        });
        ASSERT_EQ(charts.Size(), 1);
        // The edge is that of the number below the last line that is taken, about 6 points behind
        // the line. Lines are 60 points or 250 pixels apart, so a tolerance of 20 pixels can't mix
        // them up.
        EXPECT_NEAR(charts[0]->GetRect().right, (hasNames ? 266 : 326) * ::Test::chartPagePoint, 20);
    }
}

TEST(GraphicChartsExtractor, FindsNothingElse)
{
    EXPECT_TRUE(::Test::FindDrawnCharts(CT_Graphic, ::Test::DrawRuledTable).empty());
    // More print where a chart would be, so that the page has nothing but text.
    const auto drawPrint = [](CCanvas& canvas) { canvas.DrawColumn(50, 371, 150, 16, 12); };
    EXPECT_TRUE(::Test::FindDrawnCharts(CT_Graphic, drawPrint).empty());
}
