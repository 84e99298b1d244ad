/*
 * Pins down the conventions of the geometry helpers: intervals and rectangles are half-open,
 * touching is not overlapping, and coordinates stop at the 16-bit limits. The first tests need
 * nothing but numbers, most of them in tables of input and expected result. Later ones query words
 * on a drawn page, objects with a shape of their own and marks that are restored at the end of a
 * scope. The last one converts rectangles between a deskewed page and a page derived from it.
 */
#include "Platform/Document/ObjectsExtraction.h"
#include "Toolset/Src/Geometry/Intervals.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectConversion.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Src/Marks.h"
#include "Toolset/Src/Test/DrawnPixels.h"
#include "Toolset/Test/Canvas.h"
#include "Toolset/Test/DrawnPage.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::DrawPage, Test::DrawRegion;
using CRects = Vtl::CArray<CSRect>;

TEST(Rects, IntervalsThatTouchHaveNeitherOverlapNorGap)
{
    // Worked against 10 to 20: an interval ending at 7 leaves a gap of 3, one ending at 10 leaves
    // none, and one starting at 19 overlaps by 1. The empty one at 40 still has a gap of 20, but
    // doesn't stretch the hull.
    const struct {
        CSInterval Other;
        int Overlap, Gap;
        CSInterval Common, Hull;
    } cases[] = {
        {{0, 7}, 0, 3, {}, {0, 20}},
        {{0, 10}, 0, 0, {}, {0, 20}},
        {{19, 30}, 1, 0, {19, 20}, {10, 30}},
        {{12, 15}, 3, 0, {12, 15}, {10, 20}},
        {{40, 40}, 0, 20, {}, {10, 20}},
    };
    const CSInterval interval(10, 20);
    for (const auto& [other, overlap, gap, common, hull] : cases) {
        SCOPED_TRACE(testing::PrintToString(other));
        // Both orders are tried, since none of these functions may depend on which interval comes
        // first.
        for (const auto& [a, b] : {std::pair(interval, other), std::pair(other, interval)}) {
            EXPECT_EQ(Intersects(a, b), overlap > 0);
            EXPECT_EQ(GetOverlap(a, b), overlap);
            EXPECT_EQ(GetGap(a, b), gap);
            EXPECT_EQ(GetIntersection(a, b), common);
            EXPECT_EQ(GetHull(a, b), hull);
        }
    }
}

TEST(Rects, AlongSomethingVerticalIsY)
{
    const CSRect rect(1, 20, 3, 40);
    EXPECT_EQ(GetExtentAlong(rect, true), CSInterval(20, 40));
    for (const bool isVertical : {false, true})
        EXPECT_EQ(MakeRect(GetExtentAlong(rect, isVertical), GetExtentAcross(rect, isVertical), isVertical), rect);
}

TEST(Rects, AStripLiesOutsideItsSide)
{
    const CSRect rect(10, 20, 30, 40);
    // Outside is the coordinate where the strip ends, not its width: to the right of 30, a value
    // of 50 gives a strip 20 wide.
    const struct {
        TSide Side;
        int Outside;
        CSRect Strip;
    } cases[] = {
        {S_Left, 5, {5, 20, 10, 40}},
        {S_Top, 5, {10, 5, 30, 20}},
        {S_Right, 50, {30, 20, 50, 40}},
        {S_Bottom, 50, {10, 40, 30, 50}},
    };
    for (const auto& [side, outside, strip] : cases) {
        EXPECT_EQ(GetStripBeside(rect, side, outside), strip);
        // A coordinate on the wrong side must give an empty strip, not one turned inside out: left
        // of 10, the opposite side's 30 would otherwise run from 30 to 10.
        EXPECT_TRUE(GetStripBeside(rect, side, GetSideCoordinate(rect, GetOppositeSide(side))).IsEmpty()) << side;
    }
}

TEST(Rects, NothingWrapsAroundAtTheLimitOf16Bits)
{
    EXPECT_EQ(CSPoint(-32769, 65537), CSPoint(-32768, 32767));
    EXPECT_EQ(CSInterval(-32769, 65537), CSInterval(-32768, 32767));
    EXPECT_EQ(CSRect(-32769, -65537, 32768, 65537), CSRect(-32768, -32768, 32767, 32767));
    // The sums must be formed in a wider type and clamped afterwards: 32760 + 100 = 32860 stops at
    // 32767, while 10 - 100 = -90 fits.
    EXPECT_EQ(Inflated({10, 10, 32760, 20}, 100, 1), CSRect(-90, 9, 32767, 21));
    // The sum 64767 is too large for 16 bits; half of it is rounded down.
    EXPECT_EQ(GetCenterX({32000, 0, 32767, 1}), 32383);
    // The product is 4294836225, too large for a signed 32-bit integer.
    EXPECT_EQ(GetArea({-32768, -32768, 32767, 32767}), 65535LL * 65535);
}

TEST(Rects, ParallelWithAlignedEnds)
{
    // Both limits are exclusive. The tops differ by 2 and the bottoms by 1, which passes a
    // tolerance of 3 but not of 2, and a difference of exactly 3 fails as well. The centres lie 30
    // apart, which passes a minimum of 29 but not of 30.
    const CSRect a(49, 100, 51, 300), b(79, 102, 81, 299);
    EXPECT_TRUE(AreRectsParallelWithAlignedEnds(a, b, true, 3, 29));
    EXPECT_TRUE(AreRectsParallelWithAlignedEnds(Transposed(b), Transposed(a), false, 3, 29));
    EXPECT_FALSE(AreRectsParallelWithAlignedEnds(a, b, true, 2, 29));
    EXPECT_FALSE(AreRectsParallelWithAlignedEnds(a, b, true, 3, 30));
    EXPECT_FALSE(AreRectsParallelWithAlignedEnds(a, {79, 100, 81, 303}, true, 3, 29));
}

TEST(RectOrders, SortByTheirSides)
{
    const CSRect a(0, 5, 9, 6), b(1, 0, 2, 9), c(1, -1, 5, 7), d(-1, 5, 3, 8);
    const auto sorted = [&](auto order) {
        CRects rects{a, b, c, d};
        Vtl::QuickSort(rects, order);
        return rects;
    };
    EXPECT_EQ(sorted(ByLeftThenTop), (CRects{d, a, c, b}));
    EXPECT_EQ(sorted(ByTopThenLeft), (CRects{c, b, d, a}));
    EXPECT_EQ(sorted(CCompareByRectEnd{.IsVertical = true}), (CRects{a, c, d, b}));
    EXPECT_EQ(sorted(CCompareByRectEnd{.IsVertical = false}), (CRects{b, d, c, a}));

    // The orders take smart pointers to objects as well as plain ones.
    const Vtl::CPtr<CRectangularObject> left = new CRectangularObject(a), upper = new CRectangularObject(b);
    EXPECT_TRUE(CCompareByRectStart{.IsVertical = false}(left, upper));
    EXPECT_TRUE(CCompareByRectStart{.IsVertical = true}(&*upper, &*left));
    // These two share their left side, so neither may come before the other; a sort needs that of
    // equal elements.
    EXPECT_FALSE(ByLeft(b, c) || ByLeft(c, b));
}

TEST(Intervals, UniteClose)
{
    // A gap equal to MaxGap is still closed: from 8 to 10 it is 2. With -1, touching intervals
    // stay apart and an overlap of 1 is needed. After an inner interval the larger end has to be
    // kept: if 4 replaced 10, the one starting at 9 would be split off.
    const struct {
        const char* What;
        CIntervals Given;
        int MaxGap;
        CIntervals United;
    } cases[] = {
        {"none", {}, 0, {}},
        {"touching", {{10, 12}, {0, 5}, {5, 8}}, 0, {{0, 8}, {10, 12}}},
        {"a gap at the limit", {{10, 12}, {0, 5}, {5, 8}}, 2, {{0, 12}}},
        {"only overlapping", {{0, 5}, {5, 8}, {7, 9}}, -1, {{0, 5}, {5, 9}}},
        {"one inside another", {{0, 10}, {2, 4}, {9, 11}}, 0, {{0, 11}}},
    };
    // Copied from the table rather than referenced, because the call sorts and unites in place.
    for (auto [what, intervals, maxGap, united] : cases) {
        IntervalsSortAndUniteClose(intervals, maxGap);
        EXPECT_EQ(intervals, united) << what;
    }
    // An empty interval in the input is refused, even though it wouldn't cover anything.
    CIntervals withEmpty{{0, 5}, {7, 7}};
    EXPECT_EQ(ThrownError([&] { UniteCloseIntervals(withEmpty, 0); }), "InternalError");
}

TEST(Intervals, ClipAndMeasure)
{
    // Clipping drops whatever becomes empty: 0 to 3 and 10 to 12 only touch the range, and 7 to 7
    // was empty before. The rest, 3 to 6 and 8 to 10, has the length 3 + 2 = 5.
    CIntervals intervals{{0, 3}, {2, 6}, {7, 7}, {8, 20}, {10, 12}};
    ClipIntervals({3, 10}, intervals);
    EXPECT_EQ(intervals, (CIntervals{{3, 6}, {8, 10}}));
    EXPECT_EQ(IntervalsTotalLength(intervals), 5);
    EXPECT_EQ(GetIntervalsGaps(intervals), (CIntervals{{6, 8}}));
}

TEST(Intervals, IntersectsSorted)
{
    const CIntervals intervals{{0, 5}, {10, 15}};
    for (const CSInterval query : {CSInterval(4, 6), {9, 11}, {10, 11}, {14, 30}, {-9, 30}})
        EXPECT_TRUE(IntersectsSortedIntervals(intervals, query)) << query;
    // The first query fills the gap exactly and touches both neighbours. The last is empty, so it
    // meets nothing, although it lies inside an interval.
    for (const CSInterval query : {CSInterval(5, 10), {-3, 0}, {15, 20}, {2, 2}})
        EXPECT_FALSE(IntersectsSortedIntervals(intervals, query)) << query;
    EXPECT_FALSE(IntersectsSortedIntervals({}, {0, 5}));
}

TEST(Intervals, ProjectionGaps)
{
    // The flag picks the axis: false projects onto x, true onto y. The last rectangle is empty and
    // must not split a gap, though it lies at 25 between 20 and 30, and at 22 between 20 and 25.
    const CRects rects{{30, 0, 40, 10}, {0, 10, 10, 20}, {5, 25, 20, 30}, {25, 22, 25, 22}};
    EXPECT_EQ(FindProjectionGaps(rects, false), (CIntervals{{20, 30}}));
    EXPECT_EQ(FindProjectionGaps(rects, true), (CIntervals{{20, 25}}));
}

TEST(ObjectQueries, FindWhatOverlapsButNotWhatTouches)
{
    // A character cell is 10 by 10 pixels here, so the first word ends at 20 and the second starts
    // at 30. The queries differ by one pixel around these places: 31 gets into the second word, 30
    // only touches it.
    const auto page = DrawPage({"AA BB", "     ", "CC   "});
    const CWordFragments& words = *page->WordFragments;
    EXPECT_EQ(CollectObjectsInRect(words, {20, 0, 31, 30}), (CWords{&*words[1]}));
    EXPECT_EQ(CollectObjectsInHorzStrip(words, 9, 20), (CWords{&*words[0], &*words[1]}));
    EXPECT_EQ(CollectObjectsInVertStrip(words, 19, 30), (CWords{&*words[0], &*words[2]}));
    EXPECT_FALSE(HasObjectsInRect(words, {20, 10, 50, 30}));
    EXPECT_TRUE(HasObjectsInRect(words, {19, 10, 50, 30}));
}

TEST(ObjectQueries, AnOwnShapeCountsInsteadOfTheRectangle)
{
    // Without a region of its own the object counts as its full 2 by 2 rectangle, so the notch at
    // the upper right meets it and the right column holds 2 pixels. With the angle as its shape
    // the notch is free, and 1 pixel remains in that column.
    CShapedObject object({0, 0, 2, 2});
    const CRegionPtr angle = DrawRegion({"#.", "##"}), notch = DrawRegion({".#"});
    EXPECT_TRUE(RegionIntersects(*notch, object));
    EXPECT_FALSE(RegionContains(*angle, object));
    EXPECT_EQ(GetAreaInRect(object, {1, 0, 9, 9}), 2);

    object.OwnRegion = angle;
    EXPECT_FALSE(RegionIntersects(*notch, object));
    EXPECT_TRUE(RegionContains(*angle, object));
    EXPECT_EQ(GetAreaInRect(object, {1, 0, 9, 9}), 1);
}

TEST(Marks, EachPhaseHasItsOwn)
{
    const Vtl::CPtr<const CWordFragment> word = new CWordFragment({0, 0, 10, 10}), other = new CWordFragment(*word);
    const CMarks<CWordFragment> outer({word, other});
    word->Mark = 5;
    {
        // The word is listed twice on purpose. Saving and clearing entry by entry would save 5 and
        // then 0, and restoring in the same order would leave 0 instead of 5.
        const CMarks<CWordFragment> inner({word, word});
        EXPECT_EQ(word->Mark, 0);
        word->Mark = 7;
    }
    EXPECT_EQ(word->Mark, 5);
    EXPECT_EQ(other->Mark, 0);
}

// Each page is deskewed against the image, but not against the other.
TEST(Rects, LongOnesKeepTheirSizeBetweenDeskewedPages)
{
    ::Test::CCanvas canvas(500, 400, 100);
    canvas.DrawColumn(50, 450, 60, 20, 14);
    canvas.Turn(3);
    const auto page = Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite), {.ShouldDeskew = true});
    // Without a skew the conversion would have nothing to get wrong, and the test would pass for
    // no reason.
    ASSERT_NE(page->GetSkewAngle(), Vtl::rational());
    const auto turned = page->Derive(*page->GetAreaRegion(), Corvaine::RT_Clockwise, false, false, false);
    const int height = page->GetContent()->GetPageRect().Height();
    // Turning clockwise takes a point x, y to height - y, x, so the bottom at 450 becomes the left
    // side at height - 450. The long side must stay exactly 400 both ways.
    const CSRect column(300, 50, 320, 450), row(height - 450, 300, height - 50, 320);
    EXPECT_EQ(ConvertRectBetween(column, *page, *turned), row);
    EXPECT_EQ(ConvertRectBetween(row, *turned, *page), column);
    EXPECT_TRUE(ConvertRectBetween({5, 5, 5, 9}, *turned, *page).IsEmpty());
}
