/*
 * Checks the splitters that follow something already found on the page: inverted zones, separate
 * parts of a region, boxes, rules and white separators, and also the helper that stretches a
 * cutout to the side of its block. Each test draws a page with cells of 10 pixels, adds zones,
 * separators or single words where needed, and runs one splitter on the root. Split() returns a
 * record and leaves the tree alone, so the root can be changed and split again. Children are
 * listed by their letters in the order of the record, and an empty list means no split.
 */
#include "Rxyc/Splitters/CutoutExpander.h"
#include "Rxyc/Splitters/SplitterByExplicitSeparators.h"
#include "Rxyc/Splitters/SplitterByInversion.h"
#include "Rxyc/Splitters/SplitterByRegionParts.h"
#include "Rxyc/Splitters/SplitterBySeparatorsBoxes.h"
#include "Rxyc/Splitters/SplitterByWhiteSeparators.h"
#include "Rxyc/Test/DrawnCut.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

TEST(SplitterByInversion, HoleOfAZoneStaysWithTheRest)
{
    CDrawnCut cut({"AAAAA    ", "  B    DD", "CCCCC    "});
    const Vtl::CPtr<CInvertedZone> ring = new CInvertedZone({0, 0, 50, 30});
    // Four strips around a hole from 10 to 40 and 10 to 20, where B stands. The area is 50 * 30 -
    // 30 * 10 = 1200.
    ring->OwnRegion = CreateRegionFromSRects({{0, 0, 50, 10}, {0, 0, 10, 30}, {40, 0, 50, 30}, {0, 20, 50, 30}});
    cut.Content->InvertedZones->Add(ring);
    cut.Root().Bounds[S_Top] = CreateWhiteCut(false, {0, -10, 90, 0});

    const CRxycSplitRecord record = CRxycSplitterByInversion(cut.Root()).Split();
    // B lies within the rectangle of the zone but not in its region, so it goes to the rest
    // together with D.
    ASSERT_EQ(cut.List(record.Children), "AC BD");
    EXPECT_TRUE(record.Children[0]->IsInverted);
    EXPECT_TRUE(record.Children[0]->GetRegion().IsEqualTo(*ring->OwnRegion));
    EXPECT_FALSE(record.Children[1]->IsInverted);
    // The block has 90 * 30 = 2700 pixels, and the rest keeps whatever the ring doesn't take,
    // including the hole.
    EXPECT_EQ(record.Children[1]->GetRegion().GetArea(), 2700 - 1200);
    // The rest touches the top of the block from 50 to 90 only, and the bound set there isn't
    // passed on to it.
    EXPECT_EQ(record.Children[1]->Bounds, CBoundingSplitPoints());

    // With the rectangle of the zone cut out of the block, no inverted pixel is left in it, so
    // there is nothing to split.
    cut.Root().AddCutouts({ring->GetRect()});
    EXPECT_TRUE(CRxycSplitterByInversion(cut.Root()).Split().IsEmpty());
}

TEST(SplitterByInversion, CommonPixelsStayWithTheEarlierZone)
{
    CDrawnCut cut({"AA BB CC DD"});
    // The zones share the strip from 30 to 50, where B stands. It goes to the first, and the
    // second gets 50 to 80 with C.
    cut.Content->InvertedZones->Add(new CInvertedZone({0, 0, 50, 10}));
    cut.Content->InvertedZones->Add(new CInvertedZone({30, 0, 80, 10}));
    EXPECT_EQ(cut.List(CRxycSplitterByInversion(cut.Root()).Split().Children), "AB C D");
    // The same blocks come out of the whole page, and even the best quality asked for doesn't stop
    // the coverage above them.
    EXPECT_EQ(cut.List(cut.Page().CreateCoverage(CQuality::BestQuality).GetBlocks()), "AB C D");
}

TEST(SplitterByInversion, ByLinesNeedsAWholeInvertedLineInTheZone)
{
    CDrawnCut cut({"                    "});
    CLineFragments lines;
    // The first line is inverted and fits its zone. The second isn't inverted, and the third ends
    // at 180, 10 pixels past its zone. So one zone becomes a child and the other two stay in the
    // rest.
    for (const auto& [left, width, isInverted] : {std::tuple{0, 40, true}, {60, 40, false}, {120, 60, true}}) {
        cut.Content->InvertedZones->Add(new CInvertedZone({left, 0, left + 50, 10}));
        CWordFragment& word = cut.AddWord({left, 0, left + width, 10});
        word.IsInverted = isInverted;
        lines.Add(new CLineFragment(&word));
    }
    EXPECT_EQ(GetChildRects(CRxycSplitterByInversion(cut.Root()).SplitByLineFragments(lines)),
        CRects({{0, 0, 50, 10}, {0, 0, 180, 10}}));
}

TEST(SplitterByRegionParts, MakesAChildOfEachPart)
{
    CDrawnCut cut({"AAAA  CC", "BB    DD", "BB  EEEE"});
    CRxycBlock& root = cut.Root();
    root.Bounds[S_Left] = CreateWhiteCut(true, {-10, 0, 0, 30});
    // This cutout ends at 20, so the row of E still joins the left and the right side. A region in
    // one piece isn't split.
    root.AddCutouts({{40, 0, 60, 20}});
    EXPECT_TRUE(CRxycSplitterByRegionParts(root).Split().IsEmpty());

    // Now the left side has no way to E any more, and the region falls into two parts.
    root.AddCutouts({{20, 10, 40, 30}});
    const CRxycSplitRecord record = CRxycSplitterByRegionParts(root).Split();
    ASSERT_EQ(GetChildRects(record), CRects({{0, 0, 40, 30}, {40, 0, 80, 30}}));
    EXPECT_EQ(cut.List(record.Children), "AB CDE");
    // Each child keeps the cutouts that matter to it. The one from 20 to 40 lies in the left
    // part's rectangle and isn't handed to the right one.
    EXPECT_EQ(record.Children[1]->GetCutouts(), CRects({{40, 0, 60, 20}}));
    // The left part still lies at the left side of the block and keeps its bound; the right one
    // doesn't touch that side and gets none.
    EXPECT_EQ(record.Children[0]->Bounds, root.Bounds);
    EXPECT_EQ(record.Children[1]->Bounds, CBoundingSplitPoints());
}

TEST(CutoutExpander, ExpandRect)
{
    CDrawnCut cut({"A        B", "", "", "", "C         ", "", "", "", "", "D        E"});
    // The block is 100 by 100 pixels, with words in the corners and C at its left side from 40 to
    // 50. In the second case the top is 20 away and the other sides are farther; in the third, all
    // four are 40 away.
    const struct {
        const char* what;
        CSRect rect, expanded;
    } cases[] = {
        {"at a side already", {0, 60, 30, 70}, {0, 60, 30, 70}},
        {"to the nearest side", {40, 20, 60, 30}, {40, 0, 60, 30}},
        {"downwards when all are as near", {40, 40, 60, 60}, {40, 40, 60, 100}},
        {"a word in the way", {20, 45, 30, 55}, {}},
        {"a word that only touches", {20, 50, 30, 60}, {0, 50, 30, 60}},
    };
    for (const auto& [what, rect, expanded] : cases) {
        SCOPED_TRACE(what);
        // With a word in the way the result is an empty rectangle. No other side is tried: in that
        // case the way up is free, but the left side is nearer.
        EXPECT_EQ(CCutoutExpander(cut.Root()).ExpandRect(rect), expanded);
    }
}

// clang-format off
static const CRows boxInText = {
    "AAAAAAAAAAAAAAAAAAAA",
    "                    ",
    "      +------+      ",
    "      |      |      ",
    "BBBB  | CCCC |  DDDD",
    "      |      |      ",
    "      +------+      ",
    "                    ",
    "EEEEEEEEEEEEEEEEEEEE"};
// clang-format on

TEST(SplitterBySeparatorsBoxes, BoxBecomesAChildBoundedByItsSides)
{
    CDrawnCut cut(boxInText);
    const CRxycSplitRecord record = CRxycSplitterBySeparatorsBoxes(cut.Root(), {}).Split();
    ASSERT_EQ(cut.List(record.Children), "C ABDE");
    // Nobody but the child holds these split points.
    EXPECT_EQ(record.Children[0]->GetInnerRect(), CSRect(66, 26, 134, 64));
    // The rest keeps its rectangle and has the box as a hole in it.
    EXPECT_EQ(record.Children[1]->GetCutouts(), CRects({record.Children[0]->Box.Rect}));
}

TEST(SplitterBySeparatorsBoxes, BoxThatCannotBeExpandedStaysInTheRest)
{
    // Text stands on all four sides of the box, so there is no free way to a side of the block. C
    // then stays in the same child as the text around it.
    CDrawnCut cut(boxInText);
    EXPECT_EQ(
        cut.List(CRxycSplitterBySeparatorsBoxes(cut.Root(), {.ShouldExpandCutouts = true}).Split().Children), "ABCDE");
}

TEST(SplitterBySeparatorsBoxes, BoxThatALargeWordCrossesIsNotUsed)
{
    // The first word lies within the box. The other two cross its left side at 65, but just the
    // one of 80 by 34 pixels is large enough to rule the box out, and the one of 40 by 30 isn't.
    for (const auto& [word, isUsed] :
        {std::pair{CSRect(70, 30, 130, 60), true}, {CSRect(50, 28, 130, 62), false}, {CSRect(40, 30, 80, 60), true}}) {
        SCOPED_TRACE(word);
        CDrawnCut cut(boxInText);
        cut.AddWord(word, 0);
        EXPECT_EQ(CRxycSplitterBySeparatorsBoxes(cut.Root(), {}).Split().IsEmpty(), !isUsed);
    }
}

TEST(SplitterByExplicitSeparators, Split)
{
    // A rule over 60 of 80 pixels is long enough, one over 50 isn't. Where rules cross, each is 2
    // pixels thick: on a block 50 wide and 60 high the vertical one has 2/50 against 2/60 and
    // wins. On 50 by 50 they are equal, and the horizontal one is taken.
    const struct {
        const char* what;
        CRows page;
        const char* children;
    } cases[] = {
        // clang-format off
        {"all rules of one direction", {"AAAAAAAA",
                                        "--------",
                                        "BBBBBBBB",
                                        "------  ",
                                        "CCCCCCCC"}, "A B C"},
        {"too short", {"AAAAAAAA",
                       "-----   ",
                       "BBBBBBBB"}, ""},
        {"joined across 4 text heights", {"AAAAAAAAAAAA",
                                          "----    ----",
                                          "BBBBBBBBBBBB"}, "A B"},
        {"not across 5", {"AAAAAAAAAAAAA",
                          "----     ----",
                          "BBBBBBBBBBBBB"}, ""},
        {"a word in line with it", {"AAAAAAAAAA",
                                    "-------- B",
                                    "CCCCCCCCCC"}, ""},
        {"a vertical rule", {"AA|BB",
                             "AA|BB"}, "A B"},
        {"one that reaches out of the block", {"  |  ",
                                               "AA|BB",
                                               "AA|BB"}, ""},
        {"the direction in which the rule is thicker against the block", {"AA|BB",
                                                                          "AA|BB",
                                                                          "AA|BB",
                                                                          "--+--",
                                                                          "CC|DD",
                                                                          "CC|DD"}, "AC BD"},
        {"horizontal when both are as good", {"AA|BB",
                                              "AA|BB",
                                              "--+--",
                                              "CC|DD",
                                              "CC|DD"}, "AB CD"},
        // clang-format on
    };
    for (const auto& [what, page, children] : cases) {
        SCOPED_TRACE(what);
        CDrawnCut cut(page);
        EXPECT_EQ(cut.List(CRxycSplitterByExplicitSeparators(cut.Root(), {}).Split().Children), children);
    }
}

TEST(SplitterByExplicitSeparators, RuleThroughAPictureIsUsedOnlyForLackOfOthers)
{
    CDrawnCut cut({"AAAAAAAA", "--------", "BBBBBBBB", "--------", "CCCCCCCC"});
    // Crosses the upper rule at 15. As long as the lower one at 35 is free, that is the only one
    // used.
    cut.AddWord({0, 10, 20, 20}, 0);
    CSplitPoints cuts = CRxycSplitterByExplicitSeparators(cut.Root(), {}).FindSplitPoints();
    ASSERT_EQ(cuts.Size(), 1);
    EXPECT_EQ(cuts[0]->GetPosition(), 35);
    EXPECT_EQ(cuts[0]->GetQuality(), 1024);

    // The root has already taken its words, so the new one must be handed to it as well. It
    // crosses the rule at 35, and with no free rule left both are used, at a lower quality.
    cut.Root().AddWordFragment(&cut.AddWord({0, 30, 20, 40}, 0));
    cuts = CRxycSplitterByExplicitSeparators(cut.Root(), {}).FindSplitPoints();
    ASSERT_EQ(cuts.Size(), 2);
    EXPECT_EQ(cuts[0]->GetQuality(), 967); // (5 * 1024 + 4 * 896) / 9
}

TEST(SplitterByExplicitSeparators, ColumnOfSpecksCutsAndBelongsToNeitherSide)
{
    for (const int specks : {99, 100}) {
        CDrawnCut cut(CRows(20, "AAA   BBB"));
        // Each speck is 1 pixel high with 1 pixel between it and the next. 100 of them reach over
        // the 200 pixels of the block and fill half of its height; 99 are just too few.
        for (int i = 0; i < specks; ++i)
            cut.Content->NonTextComponents->Add(new CRasterComponent({42, 2 * i, 48, 2 * i + 1}));
        // Without the option specks aren't looked at, however many there are.
        EXPECT_TRUE(CRxycSplitterByExplicitSeparators(cut.Root(), {}).Split().IsEmpty());
        EXPECT_EQ(
            GetChildRects(CRxycSplitterByExplicitSeparators(cut.Root(), {.ShouldUseObjectColumns = true}).Split()),
            specks == 100 ? CRects({{0, 0, 42, 200}, {48, 0, 90, 200}}) : CRects());
    }
}

TEST(SplitterByWhiteSeparators, Split)
{
    // Lines follow each other at 20 pixels: the margin is 5, the slack 100, in source text 56.
    const struct {
        const char* what;
        CSRect gap;
        int quality = 1024;
        std::string lastRow = "AAA  BBB.";
        int textType = Corvaine::TT_Image;
        const char* children = "";
    } cases[] = {
        {.what = "through the block", .gap = {30, 0, 50, 360}, .quality = 768, .children = "A B."},
        {.what = "unsure", .gap = {30, 0, 50, 360}, .quality = 767},
        {.what = "at the side", .gap = {80, 0, 83, 360}},
        {.what = "three quarters", .gap = {30, 0, 50, 270}, .children = "A B."},
        {.what = "less", .gap = {30, 0, 50, 269}},
        {.what = "source text has less slack", .gap = {30, 0, 50, 300}, .textType = Corvaine::TT_Source},
        {.what = "a word below it", .gap = {30, 0, 50, 340}, .lastRow = "AAAAAAAA."},
        {.what = "a rule below it", .gap = {30, 0, 50, 340}, .lastRow = "AAA--BBB."},
    };
    for (const auto& [what, gap, quality, lastRow, textType, children] : cases) {
        SCOPED_TRACE(what);
        CRows rows(35);
        // Fills the odd rows up to 33, and the last row becomes number 35, which keeps the
        // distance of 20 pixels.
        for (int y = 1; y < 35; y += 2)
            rows[y] = "AAA  BBB ";
        // Makes the block start at 0, where the gaps start too. The dot in the last row likewise
        // widens it to 90, so that the gap at 80 lies within the block.
        rows[0] = "AAA      ";
        rows.push_back(lastRow);
        CDrawnCut cut(rows);
        cut.Language->TextType = textType;
        // Index 1 holds the vertical separators, matching the flag given to the separator itself.
        cut.Content->WhiteSeparators[1]->Add(new CWhiteSeparator(gap, true, CQuality(quality)));
        EXPECT_EQ(cut.List(CRxycSplitterByWhiteSeparators(cut.Root()).Split().Children), children);
    }
}
