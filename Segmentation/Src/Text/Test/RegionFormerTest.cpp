/*
 * Checks the region formed around the blocks of a page: it has to cover the block, close its gaps
 * and keep off obstacles, without leaving the analysed region. Most scenes are drawn as text, and
 * the same drawing supplies the analysed region, the block, the obstacle and the expected result,
 * each picked out by its letters. Tests with exact pixel limits vary one option on either side of
 * its threshold. A last test throws random scenes at the former and checks only what must hold for
 * any of them.
 */
#include "Text/Regions/RegionFormer.h"

#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

#include <random>

using namespace Velmora;

namespace {

constexpr int resolution = 300;

// A cell is 10 x 10 pixels: # the block, x an obstacle, * both, + what the region adds, a blank is not analysed.
using CDrawing = std::vector<std::string>;

// Bits 0 to 2 of the turn mirror the columns, mirror the rows and transpose.
CRegionPtr cells(const CDrawing& drawing, std::string_view letters, int turn = 0)
{
    Vtl::CArray<CSRect> rects;
    for (int row = 0; row < std::ssize(drawing); ++row) {
        for (int column = 0; column < std::ssize(drawing[row]); ++column) {
            // Mirroring negates the index, so column 2 covers -20 to -10 instead of 20 to 30. The
            // drawing moves to negative coordinates, which does no harm because the input and the
            // expected region are turned alike.
            const int x = 10 * (turn & 1 ? -column : column), y = 10 * (turn & 2 ? -row : row);
            const CSRect cell(x, y, x + 10, y + 10);
            if (letters.find(drawing[row][column]) != letters.npos)
                rects.Add(turn & 4 ? Transposed(cell) : cell);
        }
    }
    return CreateRegionFromSRects(rects);
}

// The analysed region takes every letter but the blank. A * cell goes into both the block and the
// obstacle, which is how a drawing shows that they overlap.
CRegionPtr form(const CDrawing& drawing, const CRegionFormerOptions& options = {}, int turn = 0)
{
    return CRegionFormer(*cells(drawing, "#x*+.", turn), resolution)
        .FormRegion({cells(drawing, "#*", turn)}, {cells(drawing, "x*", turn)}, options);
}

}

// The eight turns are all the ways to mirror and rotate a square grid, so a result that depends on
// the direction of a scan fails in one of them. A cell drawn as a dot must stay out of the region,
// while a * cell stays in although it is an obstacle too.
TEST(RegionFormer, ShapesFromAllSides)
{
    // clang-format off
    const struct { const char* what; CDrawing page; } cases[] = {
        {"nothing in the way", {"......x",
                                ".###++x",
                                ".#####x"}},
        {"an obstacle outside the block's rectangle", {"..xx",
                                                       "##++",
                                                       "####"}},
        {"an obstacle that touches the block limits it", {"##x.",
                                                          "####"}},
        {"ragged lines beside an obstacle", {"####..xx",
                                             "##++..xx",
                                             "####..xx",
                                             "########",
                                             "######++",
                                             "########"}},
        {"the analysed region has a step", {"###.   ",
                                            "##+.   ",
                                            "###.   ",
                                            "#######"}},
        {"a surrounded obstacle is cut out, but not from the block", {"##**##",
                                                                      "#+xx+#",
                                                                      "######"}},
        {"a small obstacle between two lines doesn't part them", {"#####",
                                                                  "++x++",
                                                                  "#####"}},
        {"an obstacle parts the block", {"####",
                                         "xxxx",
                                         "####"}},
        {"no block", {"..x"}},
    };
    // clang-format on
    for (const auto& [what, page] : cases)
        for (int turn = 0; turn < 8; ++turn)
            EXPECT_EQ(GetRegionSRects(*form(page, {}, turn)), GetRegionSRects(*cells(page, "#*+", turn)))
                << what << ", turn " << turn;
}

// A margin of 5 alone would give 15, 15, 65, 45. The analysed region starts at row 18 and the
// obstacle at column 63, and these two sides stop there.
TEST(RegionFormer, MarginStopsAtObstaclesAndAtTheAnalysedRegion)
{
    const CRegionFormer former(*Image::CreateRegion({0, 18, 100, 100}), resolution);
    const CRegionPtr region = former.FormRegion(
        {Image::CreateRegion({20, 20, 60, 40})}, {Image::CreateRegion({63, 0, 100, 100})}, {.Margin = 5});
    EXPECT_EQ(GetRegionSRects(*region), (Vtl::CArray<CSRect>{{15, 18, 63, 45}}));
}

// The bay is 10 pixels high, from row 10 to 20. A spacing of 4 closes it and one of 3 doesn't; the
// second check leaves out 2 pixels above and below, so it asks only about the middle of the bay.
TEST(RegionFormer, SpacingFillsBaysUpToTheObstacle)
{
    const CDrawing page = {"#####", "##++x", "#####"};
    EXPECT_TRUE(form(page, {.Spacing = 4})->IsEqualTo(*cells(page, "#+")));
    EXPECT_FALSE(form(page, {.Spacing = 3})->IntersectsRect({20, 12, 50, 18}));
}

// The + cell lies within the rectangle around the obstacle, but not in the obstacle itself. That
// rectangle is 10 pixels away from the ring: with a margin of 10 it is far and blocks the cell,
// with 11 it is near and its true shape counts. Without the option the true shape counts at 10 as
// well.
TEST(RegionFormer, OnlyFarObstaclesCountAsRectangles)
{
    const CDrawing page = {"######", "#....#", "#.xx.#", "#.x+.#", "#....#", "######"};
    const CRegionPtr corner = cells(page, "+");
    EXPECT_FALSE(form(page, {.Margin = 10, .SimplifyFarObstacles = true})->Intersects(*corner));
    EXPECT_TRUE(form(page, {.Margin = 11, .SimplifyFarObstacles = true})->Contains(*corner));
    EXPECT_TRUE(form(page, {.Margin = 10})->Contains(*corner));
}

// The constructor itself throws, before any block is given.
TEST(RegionFormer, EmptyAnalysedRegionIsAnError)
{
    EXPECT_EQ(ThrownError([] { CRegionFormer(*CreateEmptyRegion(), resolution); }), "InternalError");
}

TEST(RegionFormer, RandomScenesKeepTheBlockAndAvoidTheRest)
{
    std::mt19937 random(1);
    const auto below = [&](int limit) { return static_cast<int>(random() % limit); };
    for (int scene = 0; scene < 2000; ++scene) {
        SCOPED_TRACE(scene);
        const int size = 1 + below(40); // the smallest ones give single rows and columns
        // A rectangle has sides of at least 1, so none of the three regions is ever empty and the
        // error for an empty analysed region can't occur.
        const auto createRegion = [&](int maxSide) {
            const CRegionPtr region = CreateEmptyRegion();
            for (int count = 1 + below(5); count > 0; --count) {
                const int x = below(size), y = below(size);
                region->UniteWithRect({x, y, x + 1 + below(maxSide), y + 1 + below(maxSide)});
            }
            return region;
        };
        const CRegionPtr area = createRegion(2 * size), block = createRegion(size), obstacle = createRegion(size);
        // A braced list is evaluated from left to right, so the seed settles which option gets
        // which number.
        const CRegionFormerOptions options{below(10) - 1, below(5), below(2) == 0};
        const CRegionPtr region = CRegionFormer(*area, resolution).FormRegion({block}, {obstacle}, options);

        // The order matters: the obstacle is taken out first and the block put back after it,
        // since block pixels under an obstacle have to stay.
        const CRegionPtr allowed =
            GetIntersection(*area, Inflated(GetRegionRect(*block), options.Margin, options.Margin));
        allowed->Subtract(*obstacle);
        allowed->UniteWith(*GetIntersection(*area, *block));
        // Equal areas stand for set relations here: the first check says that no analysed block
        // pixel is missing, the second that no pixel of the region lies outside what is allowed.
        // How much of the allowed rest gets filled is left open.
        ASSERT_EQ(region->GetAreaInRegion(*block), area->GetAreaInRegion(*block));
        ASSERT_EQ(region->GetAreaInRegion(*allowed), region->GetArea());
    }
}
