/*
 * Checks region operations on small drawings in which # is a pixel, comparing the results as
 * rectangles or again as drawings. Combining and gap creation return new regions, while the
 * filling functions change the region they are given.
 */
#include "Toolset/Src/Images/Regions.h"

#include "Toolset/Src/Test/DrawnPixels.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CPixels, Test::DrawRegion, Test::PixelsOf;

TEST(Regions, CombiningLeavesTheOperandsAlone)
{
    using CRects = Vtl::CArray<CSRect>;
    const CRegionPtr a = DrawRegion({"###."}), b = DrawRegion({"..##"});
    EXPECT_EQ(GetRegionSRects(*GetIntersection(*a, *b)), (CRects{{2, 0, 3, 1}}));
    EXPECT_EQ(GetRegionSRects(*GetIntersection(*a, CSRect(1, -5, 9, 5))), (CRects{{1, 0, 3, 1}}));
    EXPECT_EQ(GetRegionSRects(*GetUnion(*a, *b)), (CRects{{0, 0, 4, 1}}));
    EXPECT_EQ(GetRectsOutsideRegion({-1, 0, 4, 2}, *a), (CRects{{-1, 0, 0, 1}, {3, 0, 4, 1}, {-1, 1, 4, 2}}));
    // The region still has its three pixels after having taken part in all the operations above.
    EXPECT_EQ(GetRegionRect(*a), CSRect(0, 0, 3, 1));
    EXPECT_TRUE(CreateEmptyRegion()->IsEmpty());
}

TEST(Regions, GapsReachFromTheOutermostPixelsToALine)
{
    const CRegionPtr region = DrawRegion({"...#.#..", "........", "#......#", "..#....."});
    // The first row starts at column 3, so columns 1 and 2 become gap. Rows without pixels, or
    // with one at or beyond the line, give nothing.
    EXPECT_EQ(
        PixelsOf(*CreateLeftGapRegion(1, *region), {8, 4}), (CPixels{".##.....", "........", "........", ".#......"}));
    EXPECT_EQ(
        PixelsOf(*CreateRightGapRegion(*region, 7), {8, 4}), (CPixels{"......#.", "........", "........", "...####."}));
}

TEST(Regions, Filling)
{
    const CRegionPtr region = DrawRegion({"###.#", "#.#.#", "###.#"});
    EXPECT_EQ(CountParts(*region), 2);
    // Closes the enclosed pixel in the ring. The open column before the bar is left for
    // FillRowGaps.
    FillHoles(*region);
    EXPECT_EQ(PixelsOf(*region, {5, 3}), CPixels(3, "###.#"));
    FillRowGaps(*region);
    EXPECT_EQ(PixelsOf(*region, {5, 3}), CPixels(3, "#####"));
}

TEST(Regions, WideGapsMustComeInSuccession)
{
    const CRegionPtr region = DrawRegion({"#..#..", "#.#..#", "......", "#...#.", "######", "#..#.."});
    // Both limits must be exceeded: the first two rows have gaps of 2, which is more than 1, and
    // they are two in succession. The empty row then breaks the run.
    EXPECT_TRUE(RegionHasWideGapRows(*region, 1, 1));
    EXPECT_FALSE(RegionHasWideGapRows(*region, 1, 2));
    EXPECT_TRUE(RegionHasWideGapRows(*region, 2, 0));
    EXPECT_FALSE(RegionHasWideGapRows(*region, 3, 0));
    EXPECT_FALSE(RegionHasWideGapRows(*CreateEmptyRegion(), 0, 0));
}
