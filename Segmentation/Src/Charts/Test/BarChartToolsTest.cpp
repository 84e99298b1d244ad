/*
 * The small helpers for bars are tested at their limits, mostly with pairs of values that differ
 * by one pixel and fall on either side. They create charts, drop bars that overlap, compare edges
 * with a base line and find a plateau in a histogram. All of them work on plain rectangles and
 * numbers, so no page is needed.
 */
#include "Charts/Bars/BarChartTools.h"

#include "Toolset/Test/DrawnPage.h"

#include <gtest/gtest.h>

using namespace Velmora;

using CBars = Vtl::CArray<CSRect>;

TEST(BarChartTools, CreateBarChart)
{
    const auto lying = CreateBarChart(
        {}, {{/*IsVertical*/ false, /*GrowsForward*/ true, 50}, {{50, 60, 90, 80}, {50, 20, 70, 40}}, 20});
    EXPECT_EQ(lying->GetRect(), CSRect(50, 20, 90, 80)) << "without an area, the bars'";
    EXPECT_EQ(lying->GetBars(), (CBars{{50, 20, 70, 40}, {50, 60, 90, 80}})) << "from top to bottom";
    EXPECT_TRUE(lying->IsHorizontal());
    EXPECT_TRUE(lying->GrowsForward());
}

TEST(BarChartTools, DropBarsThatOthersTakeThePlaceOf)
{
    const CBars bars = {{100, 0, 140, 100}};
    // Exactly 30 of the 40 columns, one more, and one more but in other rows.
    CBars candidates = {{110, 0, 150, 100}, {109, 0, 149, 100}, {109, 100, 149, 200}};
    // More than three quarters of a bar must be shared, and the rows have to overlap too: the last
    // candidate only touches the bar at y = 100.
    DropCoveredBars(candidates, bars, /*isVertical*/ true);
    EXPECT_EQ(candidates, (CBars{{110, 0, 150, 100}, {109, 100, 149, 200}}));

    // 8 columns are a fifth of the bar width.
    EXPECT_FALSE(IsInPlaceOfBar({132, 0, 172, 100}, bars, /*isVertical*/ true, 40));
    // From 131 to 140 there are 9 shared columns, one more than the limit. This test is much
    // stricter than the one above.
    EXPECT_TRUE(IsInPlaceOfBar({131, 0, 171, 100}, bars, /*isVertical*/ true, 40));

    const auto isWider = [](const CSRect& first, const CSRect& second) { return first.Width() > second.Width(); };
    // The first two are equal, so the second stays and takes the third with it.
    candidates = {{60, 0, 90, 100}, {0, 0, 40, 100}, {30, 0, 70, 100}, {200, 0, 240, 100}};
    // In order of place the candidates are 0 to 40, 30 to 70 and 60 to 90, and neighbors share 10
    // columns where 8 are allowed. The last is narrower than the middle one and loses to it. The
    // one at 200 meets no other and stays.
    DropOverlappingBars(candidates, /*isVertical*/ true, 40, isWider);
    EXPECT_EQ(candidates, (CBars{{30, 0, 70, 100}, {200, 0, 240, 100}}));
}

TEST(BarChartTools, HasAlignedBars)
{
    const CBars bars = {{0, 20, 10, 100}, {20, 40, 30, 104}};
    // Standing bars are compared at their bottoms, 100 and 104, and the difference must be below
    // the tolerance, so 4 is refused. Hanging ones are compared at their tops, which are 20 apart.
    // The lengths are 80 and 64, so it is enough that the longest bar has the least length.
    const CBarsBase standing, hanging{.GrowsForward = true};
    EXPECT_TRUE(HasAlignedBars(bars, standing, /*tolerance*/ 5, /*minLength*/ 80));
    EXPECT_FALSE(HasAlignedBars(bars, standing, 4, 80));
    EXPECT_FALSE(HasAlignedBars(bars, standing, 5, 81));
    EXPECT_FALSE(HasAlignedBars(bars, hanging, 5, 80));
    EXPECT_FALSE(HasAlignedBars({}, standing, 5, 80));
}

TEST(BarChartTools, IsLikeBarsOnBaseLine)
{
    // A rectangle that reaches 101 crosses the line at 100. One that stops at 100 passes only with
    // bars at least 13 wide. The width may be one to four bar widths, 20 to 80 here, with both
    // ends included.
    const CBarsBase base{.BaseLine = 100};
    const struct {
        const char* what;
        CSRect rect;
        int barWidth;
        bool isLikeBars;
    } cases[] = {
        {"ends right above the line", {0, 0, 20, 100}, 12, false},
        {"so do thicker bars, but these may be a pixel off", {0, 0, 20, 100}, 13, true},
        {"as wide as four bars", {0, 0, 80, 101}, 20, true},
        {"wider", {0, 0, 81, 101}, 20, false},
        {"narrower than one", {0, 0, 19, 101}, 20, false},
        {"too short", {0, 42, 20, 101}, 20, false},
    };
    for (const auto& [what, rect, barWidth, isLikeBars] : cases)
        EXPECT_EQ(IsLikeBarsOnBaseLine(rect, base, barWidth), isLikeBars) << what;
}

TEST(BarChartTools, FindPlateauCenter)
{
    const struct {
        std::vector<int> histogram;
        int center;
    } cases[] = {{{0, 5, 5, 5, 1}, 3}, {{0, 1, 5, 5, 5, 1}, 2}, {{9, 1, 1}, -1}, {{}, -1}};
    for (const auto& [histogram, center] : cases)
        EXPECT_EQ(FindPlateauCenter(histogram, 5), center) << testing::PrintToString(histogram);
}
