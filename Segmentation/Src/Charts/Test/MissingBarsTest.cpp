#include "Charts/Bars/BarChartTools.h"
#include "Charts/Bars/Finders/BarsBySeparatorsReFinder.h"
#include "Charts/Bars/Finders/BarsRestorer.h"
#include "Charts/Bars/Finders/SolidBarsFinder.h"
#include "Charts/Test/PlacedRules.h"

#include <gtest/gtest.h>

using namespace Velmora;

// At 100 dpi 1, 2, 2.5, 3 and 3.5 points are 1, 2, 3, 4 and 4 pixels.

namespace {

constexpr int textHeight = 20;

// Two columns on y = 300, 30 wide, with a gap of 20 and room for a third one.
Vtl::CPtr<CBarChart> createChart()
{
    return CreateBarChart({90, 100, 240, 320}, {{true, false, 300}, {{100, 150, 130, 300}, {150, 200, 180, 300}}, 30});
}

void setBoxFrame(CBarChart& chart, const CSRect& rect)
{
    CBarChartFrame frame{BCF_Box, {}};
    frame.Box.Rect = rect;
    chart.SetFrame(frame);
}

}

TEST(MissingBars, FindOutlinedBar)
{
    const struct {
        const char* what;
        std::vector<CSRect> rules; // left side, right side, top
        bool isFound = true, hasFrame = false;
    } cases[] = {
        {"like the others", {{200, 250, 202, 300}, {228, 250, 230, 300}, {200, 248, 230, 250}}},
        {"the right side is an axis", {{200, 250, 202, 300}, {228, 100, 230, 300}, {200, 248, 230, 250}}},
        {"stands 2 pixels too high", {{200, 250, 202, 298}, {228, 250, 230, 298}, {200, 248, 230, 250}}},
        {"stands 3 pixels too high", {{200, 250, 202, 297}, {228, 250, 230, 297}, {200, 248, 230, 250}}, false},
        {"8 pixels more between its sides", {{200, 250, 202, 300}, {236, 250, 238, 300}, {200, 248, 232, 250}}, false},
        {"open at the top", {{200, 250, 202, 300}, {228, 250, 230, 300}}, false},
        {"a line of the grid runs along its top", {{200, 250, 202, 300}, {228, 250, 230, 300}, {190, 248, 230, 250}},
            false},
        {"reaches 6 pixels into a bar", {{174, 250, 176, 300}, {202, 250, 204, 300}, {174, 248, 204, 250}}},
        {"reaches 7 pixels into a bar", {{173, 250, 175, 300}, {201, 250, 203, 300}, {173, 248, 203, 250}}, false},
        {"beyond the frame", {{200, 250, 202, 300}, {228, 250, 230, 300}, {200, 248, 230, 250}}, false, true},
    };
    for (const auto& [what, rules, isFound, hasFrame] : cases) {
        SCOPED_TRACE(what);
        ::Test::CPlacedPage page;
        ::Test::PlaceRules(page, rules);
        const auto chart = createChart();
        if (hasFrame)
            setBoxFrame(*chart, {90, 100, 226, 302});
        const Vtl::CArray<CSRect> bars =
            RefindBarsBySeparators({page.Region, page.Create(), nullptr, textHeight}, *chart);
        if (isFound) {
            const CSRect sides = rules[0] | rules[1];
            EXPECT_EQ(bars, (Vtl::CArray<CSRect>{{sides.left, 250, sides.right, rules[0].bottom}}));
        } else {
            EXPECT_TRUE(bars.empty()) << testing::PrintToString(bars);
        }
    }
}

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
        {"3 pixels out of the frame on the right", {200, 250, 230, 300}, true, true},
        {"1 pixel below the frame", {200, 250, 230, 301}, false, true},
    };
    for (const auto& [what, drawing, isFound, hasFrame] : cases) {
        SCOPED_TRACE(what);
        ::Test::CPlacedPage page;
        page.Add(drawing, /*textQuality*/ 0);
        const auto chart = createChart();
        if (hasFrame)
            setBoxFrame(*chart, {90, 100, 227, 300});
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
    EXPECT_TRUE(RestoreBarsInRect(*page.Content, drawing, inside, base, 30).empty());

    ::Test::PlaceRules(page, {{239, 170, 241, 300}, {269, 170, 271, 300}, {240, 169, 270, 171}});
    // From the first side on to the right, then to the left. A bar without a top is half as long as it is thick.
    EXPECT_EQ(RestoreBarsInRect(*page.Content, drawing, inside, base, 30),
        (Vtl::CArray<CSRect>{{240, 170, 270, 300}, {270, 284, 300, 300}, {210, 284, 240, 300}}));

    const auto chart = createChart();
    page.Add(drawing, /*textQuality*/ 0);
    EXPECT_TRUE(RestoreBars(*page.Content, *chart).empty()) << "without a frame";
    setBoxFrame(*chart, inside);
    EXPECT_EQ(RestoreBars(*page.Content, *chart).Size(), 3);
    chart->AddBars({{210, 160, 240, 300}, {240, 170, 270, 300}, {270, 200, 300, 300}});
    EXPECT_TRUE(RestoreBars(*page.Content, *chart).empty()) << "the chart has them";
}
