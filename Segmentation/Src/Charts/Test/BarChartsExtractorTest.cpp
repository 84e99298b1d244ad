/*
 * The whole extractor runs on drawn pages, from the picture to the finished charts. Pages with a
 * chart must give exactly one, with its bars, axes, labels and legend but without the paragraph
 * below. Pages with print, tables, empty grids or form fields must give none, though their rules
 * and boxes resemble bars.
 */
#include "Charts/Bars/BarChartsExtractor.h"

#include "Charts/Test/DrawnBarChart.h"

#include <gtest/gtest.h>

using namespace Velmora;
using ::Test::CBarChartStyle;
using ::Test::CCanvas;

namespace {

constexpr int resolution = 144; // two pixels a point

CCharts findCharts(const CCanvas& canvas, Image::TImageType type = Image::IT_Gray)
{
    return CBarChartsExtractor(::Test::FindArea(canvas, type)).Extract().Charts;
}

}

TEST(BarChartsExtractor, FindsDrawnChartsWithTheirLabels)
{
    const struct {
        const char* what;
        CBarChartStyle style;
        Image::TImageType type = Image::IT_Gray;
    } cases[] = {
        {"gray bars", {.Darkness = 90}},
        {"outlined bars", {.Darkness = 0, .HasOutlines = true}},
        {"bars without axes", {.Darkness = 90, .HasAxes = false}},
        {"black bars on a black-and-white page", {}, Image::IT_BlackWhite},
        {"outlined bars on a black-and-white page", {.Darkness = 0, .HasOutlines = true}, Image::IT_BlackWhite},
    };
    for (const auto& [what, style, type] : cases) {
        for (const bool isVertical : {true, false}) {
            SCOPED_TRACE(std::string(what) + (isVertical ? ", standing" : ", lying"));
            CCanvas canvas(400, 400, resolution);
            isVertical ? ::Test::DrawColumns(canvas, style) : ::Test::DrawLyingBars(canvas, style);
            // The paragraph is placed at 270 points, or 540 pixels, well below the chart. If it
            // were taken in, the bottom edge checked further down would be off by far more than 6
            // pixels.
            canvas.DrawColumn(40, 360, 270, 8, 12);
            const CCharts charts = findCharts(canvas, type);
            // The test must stop here if there is no chart, since the next line reads the first
            // one.
            ASSERT_EQ(charts.Size(), 1);
            // A chart of another type makes the cast throw and so fails the test.
            const auto& chart = dynamic_cast<const CBarChart&>(*charts[0]);
            EXPECT_EQ(chart.GetBars().Size(), 6);
            EXPECT_EQ(chart.IsHorizontal(), !isVertical);
            // Two axes are expected even where no lines are drawn, as the labels are enough for
            // them.
            EXPECT_EQ(chart.GetAxes().CountAxes(), 2);
            // From the widest label to the last bar or the end of the axis, and down to the base line of the labels.
            const double left = isVertical ? 62 - canvas.MeasureText("140") : 94 - canvas.MeasureText("Madrid");
            // The bottom is given in pixels already, while the left edge is in points and is
            // doubled below.
            const int bottom = isVertical ? 466 : 446;
            EXPECT_NEAR(chart.GetRect().left, 2 * left, 6);
            EXPECT_NEAR(chart.GetRect().bottom, bottom, 6);
            // The last column ends at 104 + 5 * 40 = 304 points, or 608 pixels. An axis may run on
            // beyond it, so this is only a lower limit.
            EXPECT_GE(chart.GetRect().right, isVertical ? 608 : 620);
        }
    }
}

// The lines of the paragraph below begin without a key.
TEST(BarChartsExtractor, LegendBelongsToTheChart)
{
    CCanvas canvas(400, 400, resolution);
    ::Test::DrawColumns(canvas, {.Darkness = 90});
    // Two entries in one row, each a filled square of 6 points with its text 4 points to the
    // right.
    for (const double left : {100, 180}) {
        canvas.Fill(left, 250, left + 6, 256);
        canvas.DrawText(left + 10, 256, "Sold here");
    }
    canvas.DrawColumn(40, 360, 280, 8, 12);
    const CCharts charts = findCharts(canvas);
    ASSERT_EQ(charts.Size(), 1);
    // Without the legend the chart would end near 466 pixels, where the labels do. The row of keys
    // takes it down to 512, and the paragraph at 280 points stays out.
    EXPECT_NEAR(charts[0]->GetRect().bottom, 2 * 256, 6);
}

TEST(BarChartsExtractor, FindsNothingElse)
{
    using CDraw = void (*)(CCanvas&);
    const struct {
        const char* what;
        CDraw draw;
    } cases[] = {
        {"plain print", [](CCanvas& canvas) { canvas.DrawColumn(40, 360, 50, 25, 12); }},
        {"a ruled table",
            [](CCanvas& canvas) {
                for (int i = 0; i <= 6; ++i) {
                    canvas.Fill(40, 60 + 20 * i, 340.5, 60.5 + 20 * i);
                    canvas.Fill(40 + 50 * i, 60, 40.5 + 50 * i, 180);
                    // Seven lines bound six cells, so the last round draws lines only.
                    for (int k = 0; i < 6 && k < 6; ++k)
                        canvas.DrawText(46 + 50 * i, 74 + 20 * k, std::to_string(7 * i + 13 * k));
                }
            }},
        {"an empty grid",
            [](CCanvas& canvas) {
                // The upright lines are 180 points long and share both ends, so they look like the
                // sides of bars, but nothing fills the cells.
                for (int i = 0; i <= 6; ++i) {
                    canvas.Fill(40, 60 + 30 * i, 340.5, 60.5 + 30 * i);
                    canvas.Fill(40 + 50 * i, 60, 40.5 + 50 * i, 240);
                }
            }},
        {"fields of a form",
            [](CCanvas& canvas) {
                // These come close to lying bars: outlined boxes with a common left edge, even
                // gaps and a short text behind each. All of them are 140 points long.
                for (int i = 0; i < 5; ++i) {
                    const double top = 60 + 24 * i;
                    ::Test::DrawBar(canvas, 100, top, 240, top + 16, {.Darkness = 0, .HasOutlines = true});
                    canvas.DrawText(248, top + 12, "kW");
                }
            }},
    };
    for (const auto& [what, draw] : cases) {
        SCOPED_TRACE(what);
        CCanvas canvas(400, 400, resolution);
        draw(canvas);
        EXPECT_EQ(findCharts(canvas).Size(), 0);
    }
}
