/*
 * Checks three ways to find bars that a chart lacks: from thin lines around them, from solid
 * drawings, and by cutting up a drawing that holds a whole row. All start from the same chart of
 * two columns, whose base line, thickness and bars decide what may be added. The cases try how far
 * a new bar may differ from these, and what a frame changes. The outlines are drawn and
 * recognized, while the solid drawings are placed on the page directly.
 */
#include "Charts/Bars/BarChartTools.h"
#include "Charts/Bars/Finders/BarsBySeparatorsReFinder.h"
#include "Charts/Bars/Finders/BarsRestorer.h"
#include "Charts/Bars/Finders/SolidBarsFinder.h"
#include "Toolset/Test/Canvas.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

constexpr int textHeight = 20;

// Two columns on y = 300, 30 wide, with a gap of 20 and room for a third one.
Vtl::CPtr<CBarChart> createChart()
{
    // With the same gap the third column would be at x = 200 to 230, where the cases put theirs
    // unless they test its place or thickness.
    return CreateBarChart({90, 100, 240, 320}, {{true, false, 300}, {{100, 150, 130, 300}, {150, 200, 180, 300}}, 30});
}

}

TEST(MissingBars, FindOutlinedBar)
{
    const CSRect left(200, 250, 201, 300), right(229, 250, 230, 300), top(200, 249, 230, 250);
    // A bar may end 2 points above the base line but not 3. It may share 6 of its 30 points with
    // the column at 150 to 180 but not 7: from 174 on it has 174 to 180 in common with it.
    const struct {
        const char* what;
        std::vector<CSRect> lines;
        CSRect found;
        bool hasFrame = false;
    } cases[] = {
        {"like the others", {left, right, top}, {200, 250, 230, 300}},
        {"its right side is an axis", {left, {229, 100, 230, 300}, top}, {200, 250, 230, 300}},
        {"2 points above the base line", {{200, 250, 201, 298}, {229, 250, 230, 298}, top}, {200, 250, 230, 298}},
        {"3 points above the base line", {{200, 250, 201, 297}, {229, 250, 230, 297}, top}, {}},
        {"5 points thicker", {left, {234, 250, 235, 300}, {200, 249, 235, 250}}, {}},
        {"open at the top", {left, right}, {}},
        {"closed by a line of the grid", {left, right, {150, 249, 280, 250}}, {}},
        {"closed by a line that goes on to the right", {left, right, {200, 249, 240, 250}}, {}},
        {"6 of its 30 points are a bar's", {{174, 250, 175, 300}, {203, 250, 204, 300}, {174, 249, 204, 250}},
            {174, 250, 204, 300}},
        {"7 of its 30 points are a bar's", {{173, 250, 174, 300}, {202, 250, 203, 300}, {173, 249, 203, 250}}, {}},
        {"beyond the frame", {left, right, top}, {}, /*hasFrame*/ true},
    };
    for (const auto& [what, lines, found, hasFrame] : cases) {
        SCOPED_TRACE(what);
        ::Test::CCanvas canvas(400, 400, 72);
        // At 72 dpi a point is a pixel, so what is found can be compared with what was drawn.
        for (const CSRect& line : lines)
            canvas.Fill(line.left, line.top, line.right, line.bottom);
        const auto page = Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite));
        const CChartsArea area(page->GetIntermediateRegion(), page, nullptr, textHeight);
        const auto chart = createChart();
        // This frame ends at x = 226, 4 points before the right side of the bar.
        if (hasFrame)
            chart->SetFrame({BCF_Box, {{90, 100, 226, 302}, {}}});
        EXPECT_EQ(
            RefindBarsBySeparators(area, *chart), found.IsEmpty() ? Vtl::CArray<CSRect>() : Vtl::CArray<CSRect>{found});
    }
}

// At 100 dpi 2, 2.5 and 3 points are 2, 3 and 4 pixels.
TEST(MissingBars, FindSolidBar)
{
    const struct {
        const char* what;
        CSRect drawing;
        bool isFound = true, hasFrame = false;
    } cases[] = {
        {"like the others", {200, 250, 230, 300}},
        {"4 pixels thicker", {200, 250, 234, 300}, false},
        {"3 pixels below the line", {200, 250, 230, 303}, false},
        {"a bar that the chart has", {100, 150, 130, 300}, false},
        {"a piece of the base line", {200, 298, 230, 300}, false},
        {"3 pixels out of the frame on the right", {200, 250, 230, 300}, true, true},
        {"1 pixel below the frame", {200, 250, 230, 301}, false, true},
    };
    for (const auto& [what, drawing, isFound, hasFrame] : cases) {
        SCOPED_TRACE(what);
        ::Test::CPlacedPage page;
        page.Add(drawing, /*textQuality*/ 0);
        const auto chart = createChart();
        // The frame ends at x = 227 and y = 300. A bar may go 3 pixels beyond it on the right, but
        // not even 1 below.
        if (hasFrame)
            chart->SetFrame({BCF_Box, {{90, 100, 227, 300}, {}}});
        const Vtl::CArray<CSRect> bars = RefindSolidBars({page.Region, page.Create(), nullptr, textHeight}, *chart);
        EXPECT_EQ(bars, isFound ? Vtl::CArray<CSRect>{drawing} : Vtl::CArray<CSRect>());
    }
}

// A row of bars that is one drawing. Two of their sides and the top of one are known.
TEST(MissingBars, RestoreRowOfBars)
{
    const CSRect drawing(210, 150, 305, 300), inside(90, 100, 500, 300);
    const CBarsBase base{true, false, 300};
    ::Test::CPlacedPage page;
    // As long as no side of a bar is known, the drawing is not divided.
    EXPECT_TRUE(RestoreBarsInRect(*page.Content, drawing, inside, base, 30).empty());

    // The middles of these rules are x = 240, x = 270 and y = 170, which gives one bar in full.
    // The thickness of 30 then leads to its neighbours, 270 to 300 and 210 to 240; the 5 pixels
    // left up to 305 make no bar.
    for (const CSRect& rule : {CSRect(239, 170, 241, 300), CSRect(269, 170, 271, 300), CSRect(240, 169, 270, 171)})
        page.AddRule(rule);
    // From the first side on to the right, then to the left. A bar without a top is half as long as it is thick.
    EXPECT_EQ(RestoreBarsInRect(*page.Content, drawing, inside, base, 30),
        (Vtl::CArray<CSRect>{{240, 170, 270, 300}, {270, 284, 300, 300}, {210, 284, 240, 300}}));

    const auto chart = createChart();
    // RestoreBars gets no drawing and has to find it on the page itself. From here on page and
    // chart keep what each step adds, so the order of the checks matters.
    page.Add(drawing, /*textQuality*/ 0);
    EXPECT_TRUE(RestoreBars(*page.Content, *chart).empty()) << "without a frame";
    chart->SetFrame({BCF_Box, {inside, {}}});
    EXPECT_EQ(RestoreBars(*page.Content, *chart).Size(), 3);
    // Two of these are much longer than the bars restored above, with tops at 160 and 200 instead
    // of 284, and still nothing is added in their places.
    chart->AddBars({{210, 160, 240, 300}, {240, 170, 270, 300}, {270, 200, 300, 300}});
    EXPECT_TRUE(RestoreBars(*page.Content, *chart).empty()) << "the chart has them";
}
