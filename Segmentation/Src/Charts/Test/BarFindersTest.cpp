/*
 * The finders that turn an area or a frame into a group of bars are tested one by one. Most cases
 * draw a page, compute in pixels where its bars must be, hand the finder an area around them and
 * compare what it returns with a small tolerance. Other cases offer gaps, text, tables and bare
 * rules, which must not become bars. For columns in perspective the frame has to be found first,
 * since the finder takes it in place of an area.
 */
#include "Charts/Bars/BarChartFrameFinder.h"
#include "Charts/Bars/BarChartTools.h"
#include "Charts/Bars/Finders/BarsByRasterFinder.h"
#include "Charts/Bars/Finders/BarsBySeparatorsFinder.h"
#include "Charts/Bars/Finders/OptimalBarsFinder.h"
#include "Charts/Bars/Finders/SolidBarsFinder.h"
#include "Charts/Bars/Finders/ThreeDimensionalBarsFinder.h"
#include "Charts/Test/DrawnBarChart.h"
#include "Toolset/Src/Numbers/Rivals.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using ::Test::CCanvas;

// Bars on drawn pages, as the platform sees them: two pixels a point.

namespace {

constexpr int resolution = 144;
constexpr int maxError = 5; // pixels: edges are blurred, and where rules meet only one has the corner

CSRect toPixels(double left, double top, double right, double bottom)
{
    // At 144 dpi a point is two pixels, so 340.5 points become 681. Fractions of a pixel are cut
    // off, which the tolerance absorbs.
    const auto convert = [](double points) { return static_cast<int>(points * resolution / 72); };
    return {convert(left), convert(top), convert(right), convert(bottom)};
}

// Those of the drawn charts.
Vtl::CArray<CSRect> getDrawnBars(bool isVertical)
{
    Vtl::CArray<CSRect> bars;
    // These numbers repeat the layout of DrawColumns and DrawLyingBars and have to change with
    // them. The second lying bar spans 50 + 26 = 76 to 64 + 26 = 90 points, or 152 to 180 pixels,
    // and its length is drawn at one and a half times the listed one.
    for (int i = 0; i < 6; ++i)
        bars.Add(isVertical ? toPixels(80 + 40 * i, 220 - ::Test::BarLengths[i], 104 + 40 * i, 220)
                            : toPixels(100, 50 + 26 * i, 100 + 1.5 * ::Test::BarLengths[i], 64 + 26 * i));
    return bars;
}

CBarArea getBarArea(const Vtl::CArray<CSRect>& bars, bool isVertical)
{
    CBarArea barArea;
    // The margin of 4 pixels keeps the outlines and blurred edges of the outer bars inside the
    // area. It also takes the area a little beyond the base line.
    for (const CSRect& bar : bars)
        barArea.Rect |= Inflated(bar, 4, 4);
    barArea.IsVertical = isVertical;
    barArea.GrowsForward = !isVertical;
    barArea.BaseLine = isVertical ? 440 : 200;
    return barArea;
}

void expectBars(CBarGroup found, const Vtl::CArray<CSRect>& drawn)
{
    // Finders may return bars in any order, so the copy is sorted first; the drawn bars are listed
    // in that order already. A missing or extra bar fails the comparison as well.
    SortBars(found.Bars, found.IsVertical);
    const auto areClose = [](const CSRect& a, const CSRect& b) { return AreRectsClose(a, b, maxError); };
    EXPECT_TRUE(std::ranges::equal(found.Bars, drawn, areClose)) << testing::PrintToString(found.Bars);
}

}

TEST(BarFinders, FindDrawnBars)
{
    using CFind = CBarGroup (*)(const CChartsArea&, const CBarArea&);
    // The raster finder gets only the rectangle of a drawing and works out direction and base line
    // itself, so these are checked here. The wrapper gives it the same signature as the finders
    // that are told both by the bar area.
    const CFind byRaster = [](const CChartsArea& area, const CBarArea& barArea) {
        for (const auto& component : *area.GetContent().DrawnComponents) {
            const CBarGroups groups = FindBarsByRaster(area, component->GetRect());
            // Drawings without bars, such as separate pieces of the chart, are passed over, and
            // the first that yields a group decides.
            if (!groups.empty()) {
                EXPECT_EQ(groups.Size(), 1);
                EXPECT_EQ(groups[0].IsVertical, barArea.IsVertical);
                EXPECT_EQ(groups[0].GrowsForward, barArea.GrowsForward);
                EXPECT_NEAR(groups[0].BaseLine, barArea.BaseLine, maxError);
                return groups[0];
            }
        }
        // An empty group makes the comparison with the drawn bars fail, so a chart that is not
        // found cannot go unnoticed.
        return CBarGroup();
    };
    const struct {
        const char* what;
        ::Test::CBarChartStyle style;
        Image::TImageType type;
        CFind find;
    } cases[] = {
        {"outlined", {.Darkness = 0, .HasOutlines = true}, Image::IT_BlackWhite, FindBarsBySeparators},
        {"gray", {.Darkness = 90}, Image::IT_Gray, FindBarsBySeparators},
        {"gray without axes", {.Darkness = 90, .HasAxes = false}, Image::IT_Gray, FindBarsBySeparators},
        {"black with gray edges", {}, Image::IT_Gray, FindBarsBySeparators},
        {"black, in one piece with the axes", {}, Image::IT_BlackWhite, byRaster},
    };
    for (const auto& [what, style, type, find] : cases) {
        for (const bool isVertical : {true, false}) {
            SCOPED_TRACE(std::string(what) + (isVertical ? ", standing" : ", lying"));
            CCanvas canvas(400, 300, resolution);
            isVertical ? ::Test::DrawColumns(canvas, style) : ::Test::DrawLyingBars(canvas, style);
            // One list serves twice: it bounds the area to search and is the result to expect.
            const Vtl::CArray<CSRect> bars = getDrawnBars(isVertical);
            expectBars(find(::Test::FindArea(canvas, type), getBarArea(bars, isVertical)), bars);
        }
    }
}

TEST(BarFinders, TellBarsFromGaps)
{
    // Where two neighbors are equally long, the gap between them has sides just like a bar. With
    // lengths of 60 and 60 the gap from 104 to 128 points can be told from the bars beside it only
    // by what is inside or on top. In the last case this holds for all four gaps.
    const struct {
        const char* what;
        ::Test::CBarChartStyle style;
        std::vector<double> lengths;
    } cases[] = {
        {"outlined", {.Darkness = 0, .HasOutlines = true}, {60, 60, 100, 40, 80}},
        {"black, with gray edges", {}, {60, 60, 100, 40, 80}},
        {"equal bars, too pale to be ink", {.Darkness = 50}, {90, 90, 90, 90, 90}},
    };
    for (const auto& [what, style, lengths] : cases) {
        SCOPED_TRACE(what);
        CCanvas canvas(400, 300, resolution);
        canvas.Fill(60, 220, 320, 221);
        Vtl::CArray<CSRect> bars;
        for (int i = 0; i < 5; ++i) { // 24 wide and as far apart
            const double left = 80 + 48 * i, top = 220 - lengths[i];
            ::Test::DrawBar(canvas, left, top, left + 24, 220, style);
            bars.Add(toPixels(left, top, left + 24, 220));
        }
        const CBarGroup found = FindBarsBySeparators(::Test::FindArea(canvas), getBarArea(bars, /*isVertical*/ true));
        expectBars(found, bars);
    }
}

// The gaps between the bars have black bars on both sides, too, but no ink.
TEST(BarFinders, FindMostBars)
{
    CCanvas canvas(400, 300, resolution);
    ::Test::DrawColumns(canvas);
    const Vtl::CArray<CSRect> bars = getDrawnBars(/*isVertical*/ true);
    const CBarGroups groups = FindOptimalBars(::Test::FindArea(canvas), getBarArea(bars, /*isVertical*/ true));
    // The largest group is taken next, which is not allowed on an empty range.
    ASSERT_FALSE(groups.empty());
    // Several groups may come back, and only the one with the most bars has to match.
    expectBars(std::ranges::max(groups, {}, [](const CBarGroup& group) { return group.Bars.Size(); }), bars);
}

TEST(BarFinders, FindMostBarsOnTheWidestPage)
{
    // The page is as wide as a 16-bit coordinate allows, and rules stand at both of its edges, the
    // last ending exactly at INT16_MAX. Positions and distances must come out right over the whole
    // range.
    const CSRect pageRect(0, 0, INT16_MAX, 600);
    ::Test::CPlacedPage page(pageRect);
    // The inner rules form pairs 40 pixels apart, at 100, 200 and 300, with equal heights and a
    // common base line. By their edges alone they could be three bars.
    for (const int left : {0, 100, 140, 200, 240, 300, 340, INT16_MAX - 2})
        page.AddRule({left, 200, left + 2, 400});
    const CChartsArea area(page.Region, page.Create(), nullptr, /*textHeight*/ 10);
    const CBarArea barArea{{.BaseLine = 400}, pageRect};
    EXPECT_TRUE(FindOptimalBars(area, barArea).empty()) << "nothing fills them";
}

TEST(BarFinders, FindNoBarsInTextAndTables)
{
    CCanvas canvas(400, 300, resolution);
    canvas.DrawColumn(40, 360, 50, 8, 12);
    // Six lines each way bound five by five cells. The lines reach 361 and 261 points because each
    // is one point thick.
    for (int i = 0; i <= 5; ++i) {
        canvas.Fill(40, 160 + 20 * i, 361, 161 + 20 * i);
        canvas.Fill(40 + 64 * i, 160, 41 + 64 * i, 261);
        for (int k = 0; i < 5 && k < 5; ++k)
            canvas.DrawText(50 + 64 * i, 174 + 20 * k, "cell");
    }
    const CChartsArea area = ::Test::FindArea(canvas);
    // Each drawing on the page is tried, whether it belongs to the print or to the table.
    for (const auto& component : *area.GetContent().DrawnComponents)
        EXPECT_TRUE(FindBarsByRaster(area, component->GetRect()).empty());
    for (const bool growsForward : {false, true}) {
        CBarArea text, table;
        text.GrowsForward = table.GrowsForward = growsForward;
        text.Rect = toPixels(40, 40, 360, 140);
        // The base line is the edge that the bars would start from: the top if they hang, the
        // bottom if they stand. Both are tried because lines of print and rules end evenly on
        // either side.
        text.BaseLine = growsForward ? text.Rect.top : text.Rect.bottom;
        EXPECT_TRUE(FindBarsBySeparators(area, text).Bars.empty());
        EXPECT_TRUE(FindSolidBars(area, text).Bars.empty());
        table.Rect = toPixels(40, 160, 361, 261);
        table.BaseLine = growsForward ? table.Rect.top : table.Rect.bottom;
        EXPECT_TRUE(FindBarsBySeparators(area, table).Bars.empty());
        EXPECT_TRUE(FindOptimalBars(area, table).empty());
    }
}

// The outline of a room: two upright edges on the left, the floor and the ceiling. Lines are 1 point thick.
static void drawLine(CCanvas& canvas, double x1, double y1, double x2, double y2)
{
    // Only slanted lines need steps. They are made of 100 small upright rectangles, while a level
    // or upright line is a single one.
    const int steps = x1 == x2 || y1 == y2 ? 1 : 100;
    for (int i = 0; i < steps; ++i) {
        // For the line from 60, 80 to 80, 60 the first step covers x from 60 to 61.2 and y from
        // 79.8 to 81, the thickness of one point included. The line may rise or fall, so the two y
        // are put in order; the two x are not, so the left end has to be passed first.
        const auto get = [&](double from, double to, int step) { return from + (to - from) * step / steps; };
        canvas.Fill(get(x1, x2, i), std::min(get(y1, y2, i), get(y1, y2, i + 1)), get(x1, x2, i + 1) + 1,
            std::max(get(y1, y2, i), get(y1, y2, i + 1)) + 1);
    }
}

TEST(BarFinders, FindColumnsInPerspective)
{
    const struct {
        const char* what;
        double width;
        int darkness; // of the fronts
        bool isStaggered;
    } cases[] = {
        {"in one row", 24, 0, false},
        {"staggered", 24, 0, true},
        {"too narrow for rules on top", 14, 0, false},
        {"gray", 24, 90, false},
        {"narrow and gray", 14, 90, false},
    };
    for (const auto& [what, width, darkness, isStaggered] : cases) {
        SCOPED_TRACE(what);
        CCanvas canvas(400, 300, resolution);
        // The near edge of the left wall and the floor in front are shifted against the back wall
        // by 20 points each way. Opposite sides keep equal lengths, 170 and 260 points, and this
        // is what makes the outline a room and not a box.
        drawLine(canvas, 60, 80, 60, 250); // the wall on the left
        drawLine(canvas, 80, 60, 80, 230);
        drawLine(canvas, 60, 80, 80, 60);
        drawLine(canvas, 60, 250, 80, 230);
        drawLine(canvas, 80, 60, 340, 60); // the back wall
        drawLine(canvas, 340, 60, 340, 230);
        drawLine(canvas, 80, 230, 340, 230);
        drawLine(canvas, 60, 250, 320, 250); // the floor
        drawLine(canvas, 320, 250, 340, 230);
        Vtl::CArray<CSRect> columns;
        for (int i = 0; i < 5; ++i) {
            const double left = 85 + 46 * i, right = left + width;
            // In staggered cases every second column stands 8 points higher on the page, as if in
            // a row further back, so the fronts share no base line.
            const double bottom = isStaggered && i % 2 == 1 ? 236 : 244, top = bottom - ::Test::BarLengths[i];
            canvas.Fill(left, top, right, bottom, darkness);
            drawLine(canvas, left, top, left, bottom); // the front
            drawLine(canvas, right, top, right, bottom);
            drawLine(canvas, left, top, right, top);
            drawLine(canvas, left, bottom, right, bottom);
            // The depth of a column is 6 points to the right and upwards.
            drawLine(canvas, right + 6, top - 6, right + 6, bottom - 6); // the side face and the top
            drawLine(canvas, left + 6, top - 6, right + 6, top - 6);
            drawLine(canvas, left, top, left + 6, top - 6);
            drawLine(canvas, right, top, right + 6, top - 6);
            drawLine(canvas, right, bottom, right + 6, bottom - 6);
            // A column is expected with its top and side face, not just its front. The 7 is the
            // depth of 6 and the thickness of the line, so the first wide column runs from 85 to
            // 116 points, or 170 to 232 pixels.
            columns.Add(toPixels(left, top - 6, right + 7, bottom));
        }
        const CChartsArea area = ::Test::FindArea(canvas);
        // The room is far larger than the place of the columns, and the finder looks that far only
        // if it is given the drawings on the page.
        Vtl::CArray<CSRect> drawings;
        for (const auto& component : *area.GetContent().DrawnComponents)
            drawings.Add(component->GetRect());
        const CBarChartFrame frame =
            CBarChartFrameFinder(area, drawings).FindFrameAroundRect(toPixels(85, 100, 300, 244));
        // The search for bars below relies on this frame, so a wrong kind ends the test.
        ASSERT_EQ(frame.Kind, BCF_ThreeDimensional);
        EXPECT_TRUE(AreRectsClose(frame.Box.Rect, toPixels(60, 60, 341, 251), maxError)) << frame.Box.Rect;
        const CBarGroup found = FindThreeDimensionalBars(area, frame);
        expectBars(found, columns);
        // Side faces alone do not set this flag: columns in a single row are drawn with depth too,
        // but only staggered ones are marked.
        EXPECT_EQ(found.Is3D, isStaggered);
    }
}
