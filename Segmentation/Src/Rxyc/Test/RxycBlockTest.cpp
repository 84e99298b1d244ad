/*
 * Checks the region and text measures of blocks, the small geometric tools, and the operations
 * that cut a block and share out its words. Most drawings use ten pixels a character, so the
 * expected numbers can be read off them. A block made directly on the page has no words until they
 * are added, while the root comes with those of the drawing.
 */
#include "Platform/Language/LanguageGroup.h"
#include "Platform/Tools/SelfRegister.h"
#include "Rxyc/RxycBlockOperations.h"
#include "Rxyc/RxycTools.h"
#include "Rxyc/Test/DrawnCut.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

TEST(RxycBlock, RegionFollowsRectangleAndCutouts)
{
    CDrawnCut cut({"A"});
    CRxycBlock block(cut.Page(), {0, 0, 100, 100});
    EXPECT_EQ(block.GetRegion().GetArea(), 10000);

    // The first cutout starts at the block's right side and is dropped. The second is kept as
    // given, though just 20 x 20 of it lies inside, which leaves 10000 - 400.
    block.AddCutouts({{100, 0, 120, 100}, {80, 80, 120, 120}});
    EXPECT_EQ(block.GetCutouts(), CRects({{80, 80, 120, 120}}));
    EXPECT_EQ(block.GetRegion().GetArea(), 9600);
    EXPECT_FALSE(block.IntersectsRegion(*Image::CreateRegion({80, 80, 100, 100})));
    EXPECT_TRUE(block.LiesInRegion(*CreateRegionFromSRects({{0, 0, 100, 80}, {0, 0, 80, 100}})));

    // The cutout stays in force for the new rectangle: 90 x 90 less the 10 x 10 that still
    // overlap.
    block.SetRect({0, 0, 90, 90});
    EXPECT_EQ(block.GetRegion().GetArea(), 8000);
}

TEST(RxycBlock, IdsStartAgainInsteadOfTurningNegative)
{
    CDrawnCut cut({"A"});
    CRxycPage& page = cut.Page();
    // Sets every registered counter in the process, including the one for block ids. The page has
    // to exist by then, since its root is a block too and could use up the last id.
    for (auto* counter = Quillon::CSelfRegisterListNode::First(); counter != nullptr; counter = counter->Next)
        counter->Value = INT_MAX;
    EXPECT_EQ(CRxycBlock(page, {}).GetId(), INT_MAX);
    EXPECT_EQ(CRxycBlock(page, {}).GetId(), 0);
}

TEST(RxycBlock, MeasuresItsReliableWords)
{
    CDrawnCut cut({"AAA BB|CCC  .", //
        "      |      ",            //
        "DDD EE|FFF   "});
    const CRxycBlock& root = cut.Root();
    EXPECT_EQ(root.GetRect(), CSRect(0, 0, 127, 30));
    // The dot at the far right belongs to the rectangle, but as a mere mark it doesn't widen the
    // content, which ends with CCC at 100.
    EXPECT_EQ(root.GetContentRect(), CSRect(0, 0, 100, 30));
    EXPECT_EQ(root.GetTextHeight(), 10);
    EXPECT_EQ(root.GetLineSpacing(), 10);
    EXPECT_EQ(root.GetWordSpacing(), 10);

    // The second line sticks out now.
    cut.Root().SetRect({0, 0, 127, 25});
    EXPECT_EQ(root.GetContentRect(), CSRect(0, 0, 100, 10));
}

TEST(RxycBlock, GapWithSeparatorIsNoWordSpacing)
{
    // The only gap between words holds the rule, so no spacing can be measured and the result is
    // -1.
    CDrawnCut cut({"AAA|BBB"});
    EXPECT_EQ(cut.Root().GetWordSpacing(), -1);
}

TEST(RxycBlock, MeasuresTextOfBothDirections)
{
    // The height of vertical text is its width, here 20, and the mean with the 10 of the
    // horizontal word is 15. The picture drawn with # counts as no text.
    const struct {
        const char* what;
        CRows page;
        bool isHorizontalTextOnly;
        int height;
        CSRect content;
    } cases[] = {
        {"the mean of both", {"AAAA      ", "", "", "", "", ""}, false, 15, {0, 0, 90, 60}},
        {"vertical text left out", {"AAAA      ", "", "", "", "", ""}, true, 10, {0, 0, 40, 10}},
        {"vertical text alone", {"#         ", "", "", "", "", ""}, false, 20, {70, 0, 90, 60}},
        {"no text", {"#         ", "", "", "", "", ""}, true, -1, {}},
    };
    for (const auto& [what, page, isHorizontalTextOnly, height, content] : cases) {
        SCOPED_TRACE(what);
        CDrawnCut cut(page);
        cut.AddWord({70, 0, 90, 60}, 1024, true);
        cut.Options.IsHorizontalTextOnly = isHorizontalTextOnly;
        EXPECT_EQ(cut.Root().GetTextHeight(), height);
        EXPECT_EQ(cut.Root().GetContentRect(), content);
    }
}

TEST(RxycTools, SpecialLanguagesTrustPoorerWords)
{
    // A quality of 260 lies between the two limits, and an unknown language gets the stricter one.
    CDrawnCut cut({" "});
    const CWordFragment& word = cut.AddWord({0, 0, 10, 10}, 260);
    EXPECT_TRUE(IsReliableWordFragment(Glossaro::LG_Chinese, word));
    EXPECT_TRUE(IsReliableWordFragment(Glossaro::LG_Arabic, word));
    EXPECT_FALSE(IsReliableWordFragment(Glossaro::LG_Latin, word));
    EXPECT_FALSE(IsReliableWordFragment(Glossaro::LG_Unknown, word));
}

// A rectangle of 40 may stick out by 10, a quarter of its size. With a reference just 40 high, 5
// is still allowed and 6 is not.
TEST(RxycTools, SticksOut)
{
    EXPECT_FALSE(SticksOut({370, 0, 410, 40}, {0, 0, 400, 400}));
    EXPECT_TRUE(SticksOut({371, 0, 411, 40}, {0, 0, 400, 400}));
    // A low reference allows less.
    EXPECT_FALSE(SticksOut({0, -5, 40, 35}, {0, 0, 400, 40}));
    EXPECT_TRUE(SticksOut({0, -6, 40, 34}, {0, 0, 400, 40}));
}

// The cut starts in the middle of the gap, at 102, and moves to the nearest free edge of a
// rectangle in its way, but not out of 100..104. With both rectangles, 103 lies inside the second
// one and 90 and 150 lie outside the gap, so it stays.
TEST(RxycTools, CutDodgesRectanglesWithinItsThickness)
{
    const struct {
        const char* what;
        CRects rectsToAvoid;
        int x;
    } cases[] = {
        {"nothing in the way", {{0, 0, 50, 10}}, 102},
        {"from the left", {{90, 0, 103, 10}}, 103},
        {"from the right", {{100, 0, 150, 10}}, 100},
        {"no way around", {{90, 0, 103, 10}, {90, 20, 150, 30}}, 102},
        {"outside the block", {{90, 100, 103, 110}}, 102},
    };
    for (const auto& [what, rectsToAvoid, x] : cases) {
        SCOPED_TRACE(what);
        EXPECT_EQ(CalculateCutCoordinate(*CreateWhiteCut(true, {100, 0, 104, 100}), {0, 0, 200, 100}, rectsToAvoid), x);
    }
}

// The points are given in the wrong order and must be sorted. DDDDDD runs across the cut at 30, so
// both children get it. Bounds are in the order left, top, right, bottom, and the children inherit
// the root's top. The inner rectangle ends at the gaps' edges, 40 and 60, and not at the cuts.
TEST(RxycBlockOperations, SplitsAtSplitPoints)
{
    CDrawnCut cut({"AA  BB  CC", "", "DDDDDD    "});
    cut.Root().Bounds[S_Top] = CreateWhiteCut(false, {0, -10, 100, 0});
    const auto first = CreateWhiteCut(true, {20, 0, 40, 30}), second = CreateWhiteCut(true, {60, 0, 80, 30});
    const CRxycSplitRecord record = SplitBlockBySplitPoints(cut.Root(), {second, first});

    ASSERT_EQ(GetChildRects(record), CRects({{0, 0, 30, 30}, {30, 0, 70, 30}, {70, 0, 100, 30}}));
    EXPECT_EQ(cut.List(record.Children), "AD BD C");
    EXPECT_EQ(record.Children[1]->Bounds, CBoundingSplitPoints({first, cut.Root().Bounds[S_Top], second, nullptr}));
    EXPECT_EQ(record.Children[2]->Bounds, CBoundingSplitPoints({second, cut.Root().Bounds[S_Top], nullptr, nullptr}));
    EXPECT_EQ(record.Children[1]->GetInnerRect(), CSRect(40, 0, 60, 30));
}

TEST(RxycBlockOperations, CutsThatDodgePastEachOtherMakeNoOverlappingChildren)
{
    CDrawnCut cut({"AAAAAAAAAA"});
    // The first moves from 45 to 52; the second, wholly inside the rectangle, stays at 48.
    const CSplitPoints cuts = {CreateWhiteCut(true, {35, 0, 55, 10}), CreateWhiteCut(true, {47, 0, 49, 10})};
    // After the move the second cut lies left of the first. A child from 52 to 48 would be inside
    // out, so that cut makes none.
    EXPECT_EQ(GetChildRects(SplitBlockBySplitPoints(cut.Root(), cuts, {{20, 0, 52, 10}})),
        CRects({{0, 0, 52, 10}, {52, 0, 100, 10}}));
}

TEST(RxycBlockOperations, RestGetsTheWordsThatNoChildHasWhole)
{
    CDrawnCut cut({"AA BBBB CC"});
    CRxycSplitRecord record;
    record.AddChild(cut.Root(), {0, 0, 50, 10});
    // BBBB is cut at 50, so it goes to the child and also to the rest, which this call adds. AA
    // lies wholly in the child and is kept out of the rest.
    DistributeWordFragmentsWithRest(cut.Root(), record, {{0, 0, 50, 10}});
    EXPECT_EQ(cut.List(record.Children), "AB BC");
}

// The row at y = 15 loses 10..40 and keeps 70; the column at x = 35 meets both cutouts and keeps
// 20. The free length first clips the strip to 0..90, then takes off 10..50, counting the overlap
// of the cutouts once. Positions outside the block give 0.
TEST(RxycBlockOperations, LengthsLeaveOutCutouts)
{
    CDrawnCut cut({"AAAAAAAAAA", "", "", "BBBBBBBBBB"});
    cut.Root().AddCutouts({{10, 10, 40, 20}, {30, 20, 50, 30}});
    EXPECT_EQ(CalculateRegionLength(cut.Root(), 15, false), 70);
    EXPECT_EQ(CalculateRegionLength(cut.Root(), 35, true), 20);
    EXPECT_EQ(CalculateRegionLength(cut.Root(), 100, true), 0);
    EXPECT_EQ(CalculateFreeLength(cut.Root(), {-20, 15, 90, 25}, false), 50);
    EXPECT_EQ(CalculateFreeLength(cut.Root(), {0, 40, 100, 50}, false), 0);
}

// BB touches the rectangle at 60 and the dot is a mark, so AA is nearest, 60 - 20 = 40 away,
// against 45 to CC. Nothing lies above or below, hence -1.
TEST(RxycBlockOperations, DistanceIgnoresMarksAndTouchingWords)
{
    CDrawnCut cut({"AA  BB .   CC"});
    EXPECT_EQ(CalculateDistanceToTextFragments({60, 0, 65, 10}, cut.Root(), true), 40);
    EXPECT_EQ(CalculateDistanceToTextFragments({60, 0, 65, 10}, cut.Root(), false), -1);
}

TEST(RxycBlockOperations, DivisionQuality)
{
    // 160 x 20: full thickness is 20, and 200 pixels of words are fatal.
    CDrawnCut cut({"AAAAAAA  BBBBBBB", "CCCCCCC  DDDDDDD"});
    const auto rate = [&](int left, int right, const CLines& lines = {}) {
        return CalculateDivisionQuality(cut.Root(), true, {CreateWhiteCut(true, {left, 0, right, 20})}, lines);
    };
    // The rating is the share of full thickness times the share of words left whole. 65..85 is
    // thick enough but covers 5 x 20 = 100 pixels of words, a half; 60..65 has a quarter of the
    // thickness and the same loss, so 1024 / 4 / 2 = 128.
    EXPECT_EQ(rate(70, 90), 1024);
    EXPECT_EQ(rate(75, 85), 512);
    EXPECT_EQ(rate(65, 85), 512);
    EXPECT_EQ(rate(60, 65), 128);

    CLineFragment line(cut.Root().GetWordFragments()[0]);
    line.AddWordFragment(cut.Root().GetWordFragments()[1]);
    // A line doesn't spoil a cut through the gap between its words, but one that goes through a
    // word of the line drops from 128 to 0.
    EXPECT_EQ(rate(70, 90, {&line}), 1024);
    EXPECT_EQ(rate(60, 65, {&line}), 0);
}
