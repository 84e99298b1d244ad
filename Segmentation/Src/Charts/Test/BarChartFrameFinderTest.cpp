/*
 * The frame finder is tested on two kinds of frames around the same place for bars: the outline of
 * a room in perspective, put together from single rules, and a plain box. Cases that just miss a
 * condition expect BCF_None and an empty rectangle.
 */
#include "Charts/Bars/BarChartFrameFinder.h"

#include "Charts/Bars/BarChartTools.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

constexpr int textHeight = 20; // equal lengths may differ by 16 pixels, joined rules are up to 5 apart
const CSRect barsRect(200, 150, 400, 380);

}

TEST(BarChartFrameFinder, FindFrameInPerspective)
{
    // Left, top, right and bottom side.
    const CSRect left(100, 140, 102, 400), top(140, 100, 540, 102), right(538, 100, 540, 360),
        bottom(100, 398, 500, 400);
    // The left side ends 4 pixels from the top one in both directions, 136 to 140 and 102 to 106,
    // so the two count as joined. Lengths of 294 against 280 and 386 against 400 differ by 14,
    // which is still equal enough, so only the closed corner speaks against a room.
    const CSRect nearLeft(134, 106, 136, 400), nearRight(538, 100, 540, 380), nearBottom(134, 398, 520, 400);
    const CSRect edgeOfBackWall(150, 102, 152, 380);
    // In a room opposite sides are equally long but shifted by 40 pixels: 260 for left and right,
    // 400 for top and bottom. The short floor has 383, one pixel too few. A closed corner is
    // accepted only if the back wall shows its own edge inside.
    const struct {
        const char* what;
        std::vector<CSRect> rules;
        CSRect found;
    } cases[] = {
        {"a room", {left, top, right, bottom}, {100, 100, 540, 400}},
        {"a box", {{100, 100, 102, 400}, {100, 100, 540, 102}, {538, 100, 540, 400}, {100, 398, 540, 400}}, {}},
        {"the floor is 17 pixels shorter", {left, top, right, {100, 398, 483, 400}}, {}},
        {"without a right side", {left, top, bottom}, {}},
        {"the left side reaches the top", {nearLeft, top, nearRight, nearBottom}, {}},
        {"the back wall has an edge of its own", {nearLeft, top, nearRight, nearBottom, edgeOfBackWall},
            {134, 100, 540, 400}},
    };
    for (const auto& [what, rules, found] : cases) {
        SCOPED_TRACE(what);
        ::Test::CPlacedPage page;
        for (const CSRect& rule : rules)
            page.AddRule(rule);
        const CChartsArea area(page.Region, page.Create(), nullptr, textHeight);
        const CBarChartFrame frame = CBarChartFrameFinder(area, {{100, 100, 540, 400}}).FindFrameAroundRect(barsRect);
        EXPECT_EQ(frame.Kind, found.IsEmpty() ? BCF_None : BCF_ThreeDimensional);
        EXPECT_EQ(frame.Box.Rect, found);
        // What lies at a distance is only looked for where something big is.
        EXPECT_EQ(CBarChartFrameFinder(area).FindFrameAroundRect(barsRect).Kind, BCF_None);
    }
}

TEST(BarChartFrameFinder, FindBox)
{
    // The bars end at 380. A box that ends at 382 carries them, one that ends at 420 leaves 40
    // pixels of air below.
    const CSRect small(190, 140, 410, 382), big(150, 120, 450, 382), low(150, 120, 450, 420);
    const struct {
        const char* what;
        std::vector<CSRect> boxes;
        CSRect found;
    } cases[] = {
        {"the bars stand on it", {small}, small},
        {"the larger one", {small, big}, big},
        {"the bars hang in the air", {low}, {}},
    };
    for (const auto& [what, boxes, found] : cases) {
        SCOPED_TRACE(what);
        ::Test::CPlacedPage page;
        for (const CSRect& box : boxes)
            page.AddFrame(box);
        const CChartsArea area(page.Region, page.Create(), nullptr, textHeight);
        const auto chart = CreateBarChart({}, {{true, false, 380}, {{200, 150, 240, 380}, {360, 200, 400, 380}}, 40});
        const CBarChartFrame frame = CBarChartFrameFinder(area).FindFrame(*chart);
        EXPECT_EQ(frame.Box.Rect, found);
        if (frame.Kind == BCF_None)
            continue;
        EXPECT_EQ(frame.Kind, BCF_Box);
        // The same page and chart are searched again with only the frame set, so the second result
        // depends on that alone.
        chart->SetFrame(frame);
        EXPECT_EQ(CBarChartFrameFinder(area).FindFrame(*chart).Kind, BCF_None) << "it has one";
    }
}
