/*
 * Checks how a page is cut into a tree of blocks, and how a coverage then picks blocks from that
 * tree. Drawn pages are rows of characters, each a cell of 10 by 10 pixels, and a block is
 * described by the letters of its words, each letter named once. Some tests build a known tree by
 * hand with cutAt or ApplySplit, others leave the cutting to EnsureSplit or CreateCoverage.
 * Whatever shapes the page is set up before the first call of Root() or Page(), since the root is
 * drawn around what it finds there.
 */
#include "Rxyc/RxycBlockOperations.h"
#include "Rxyc/RxycSplitting.h"
#include "Rxyc/Test/DrawnCut.h"
#include "Toolset/Test/SamplePage.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

namespace {

// Shrinks a child to its content, but keeps it within the rectangle the cut gave it, so content
// that sticks out can't make two children overlap.
const CRxycSplitRules fitToContent{
    [](const CRxycBlock& child) { return child.CalculateContentRect() & child.GetRect(); }};

// Cuts the block with a vertical strip 2 pixels wide around x, so 55 gives 54 to 56. Returns what
// ApplySplit does: false means the block was left whole.
bool cutAt(CRxycBlock& block, int x, int quality = 1024)
{
    // Top and bottom come from the block itself, so the same helper also cuts children that have
    // already shrunk.
    const CSRect rect(x - 1, block.GetRect().top, x + 1, block.GetRect().bottom);
    return ApplySplit(block, SplitBlockBySplitPoints(block, {CreateWhiteCut(true, rect, quality)}), fitToContent);
}

// Refuses to divide whatever block it is asked about, so a coverage made with it stays at the root
// however good the cuts are.
class CNoDivision : public CRxycBlockDivisionRule {
    bool CanDivide(const CRxycBlock&) const override { return false; }
};

}

TEST(RxycPage, RootIsDrawnAroundWhatStandsInTheArea)
{
    // Left and top 10 come from the inverted zone, right 100 from D and bottom 40 from the first
    // extra rectangle. B stands at 80 to 100 in the part taken out of the area, so it is missing
    // from the words.
    CDrawnCut cut({"          ", "  AA    BB", "  CC    DD", "          ", "          "});
    cut.Area->SubtractRect({60, 0, 100, 20});
    cut.Content->InvertedZones->Add(new CInvertedZone({10, 10, 50, 30}));
    // The second rectangle lies partly in the area, from 50 to 60, and partly in the piece taken
    // out. It doesn't count at all: otherwise the root would begin at 0 instead of 10.
    cut.Options.ExtraRects = {{20, 30, 30, 40}, {50, 0, 70, 10}};
    EXPECT_EQ(cut.Words(cut.Root()), "ACD");
    EXPECT_EQ(cut.Root().GetRect(), CSRect(10, 10, 100, 40));
}

TEST(RxycPage, EmptyPageIsCoveredByItsEmptyRoot)
{
    CDrawnCut cut({"    "});
    // Without a region the coverage still holds one block, the root with an empty rectangle. With
    // a region it holds none, because an empty block has nothing in common with the area.
    const CRxycCoverage coverage = cut.Page().CreateCoverage(CQuality::WorstQuality);
    ASSERT_EQ(coverage.Size(), 1);
    EXPECT_EQ(coverage[0].GetRect(), CSRect());
    EXPECT_EQ(cut.Page().CreateCoverage(*cut.Area, CQuality::WorstQuality).Size(), 0);
}

TEST(RxycPage, FindsBoxes)
{
    // The columns tight and loose give the number of boxes expected in each set. In the first case
    // two boxes are drawn but one is counted. The other two have 2 and 4 blank cells in the upper
    // side, which the loose set bridges and the tight set doesn't.
    const struct {
        const char* what;
        CRows page;
        int tight, loose;
    } cases[] = {
        // clang-format off
        {"the outer one of two", {"+------------+",
                                  "|            |",
                                  "|            |",
                                  "|   +----+   |",
                                  "|   |    |   |",
                                  "|   +----+   |",
                                  "|            |",
                                  "|            |",
                                  "+------------+"}, 1, 1},
        {"a gap that twice the usual bridges", {"+----  ----+",
                                                "|          |",
                                                "|          |",
                                                "+----------+"}, 0, 1},
        {"four times", {"+----    ----+",
                        "|            |",
                        "|            |",
                        "+------------+"}, 0, 1},
        // clang-format on
    };
    for (const auto& [what, page, tight, loose] : cases) {
        SCOPED_TRACE(what);
        CDrawnCut cut(page);
        EXPECT_EQ(cut.Page().GetSeparatorsBoxes(*cut.Area, TRxycBoxesSet::Tight).Size(), tight);
        EXPECT_EQ(cut.Page().GetSeparatorsBoxes(*cut.Area, TRxycBoxesSet::Loose).Size(), loose);
    }
}

TEST(RxycPage, BoxesFoundAgainReplaceTheOldOnesAndGoToTheEnd)
{
    CDrawnCut cut(
        {"+----+          +----+", "|    |          |    |", "|    |          |    |", "+----+          +----+"});
    // Asks the page anew each time, because a pending region takes effect in the next search, and
    // copies the rectangles so that both results can be compared.
    const auto find = [&] {
        CRects rects;
        for (const CSeparatorsBox& box : cut.Page().GetSeparatorsBoxes(*cut.Area, TRxycBoxesSet::Tight))
            rects.Add(box.Rect);
        return rects;
    };
    const CRects before = find();
    ASSERT_EQ(before.Size(), 2);
    // The region reaches 10 pixels past the first box and ends far short of the second, which
    // stands more than 90 pixels away. So just the first is looked for again; it comes back with
    // the same rectangle, but behind the other.
    cut.Page().AddPendingRegion(Inflated(before[0], 10, 10));
    EXPECT_EQ(find(), CRects({before[1], before[0]}));
}

TEST(RxycPage, ChoosesBoxesForARegion)
{
    CDrawnCut cut({"          ", " +------+ ", " |      | ", " |      | ", " +------+ ", "          "});
    // Counts the boxes chosen for a region of one rectangle.
    const auto count = [&](const CSRect& rect, TRxycBoxesChoice choice) {
        return cut.Page().GetSeparatorsBoxes(*Image::CreateRegion(rect), TRxycBoxesSet::Tight, choice).Size();
    };
    // Nothing but the box stands on this page, so the root drawn around the content has the
    // rectangle of the box.
    const CSRect box = cut.Root().GetRect();
    EXPECT_EQ(count(box, TRxycBoxesChoice::InRegion), 1);
    EXPECT_EQ(count(box, TRxycBoxesChoice::InnerInView), 1);
    // This region ends at 50, in the middle of the box. That is too little for InRegion, which
    // wants the box as a whole, but enough for InnerInView.
    EXPECT_EQ(count({0, 0, 50, 60}, TRxycBoxesChoice::InRegion), 0);
    EXPECT_EQ(count({0, 0, 50, 60}, TRxycBoxesChoice::InnerInView), 1);
    // One pixel less on each side puts the region inside the box, and then the box no longer
    // counts as one in view.
    EXPECT_EQ(count(Inflated(box, -1, -1), TRxycBoxesChoice::InnerInView), 0);
}

TEST(RxycCoverage, DescendsAsFarAsTheCutsAreGood)
{
    CDrawnCut cut({"AA BB CC DD"});
    // Makes the tree ((A B) (C D)). The root has to be cut first, since First() and Last() are the
    // halves this gives. The qualities differ so that each threshold below stops at another place.
    ASSERT_TRUE(cutAt(cut.Root(), 55, 600));
    ASSERT_TRUE(cutAt(*cut.Root().First(), 25, 900));
    ASSERT_TRUE(cutAt(*cut.Root().Last(), 85, 500));
    const CRxycPage& page = cut.Page();
    const auto list = [&](const CRxycCoverage& coverage) { return cut.List(coverage.GetBlocks()); };
    const CNoDivision noDivision;

    // The root's cut has 600, one less than asked for, so the better cut between A and B at 900 is
    // never reached.
    EXPECT_EQ(list({page, CQuality(601)}), "ABCD");
    // Now the root is divided, and so is AB with its 900, but CD with 500 stays whole. A divided
    // block leaves the list and its children go to the end, hence CD before A and B.
    EXPECT_EQ(list({page, CQuality(600)}), "CD A B");
    EXPECT_EQ(list({page, CQuality::WorstQuality}), "A B C D");
    EXPECT_EQ(list({page, CQuality::WorstQuality, &noDivision}), "ABCD");
    // A region takes blocks apart however poor the cut is, but a child's own cut is judged without its parent's.
    EXPECT_EQ(list({page, *Image::CreateRegion({0, 0, 70, 10}), CQuality::BestQuality}), "AB C");
    // The region ends at 70, within C, so D at 90 to 110 lies outside and CD is taken apart in
    // spite of its 500. AB lies wholly inside and is divided on its own merit: 900 meets the
    // threshold, although the root's 600 wouldn't.
    EXPECT_EQ(list({page, *Image::CreateRegion({0, 0, 70, 10}), CQuality(900)}), "C A B");

    CRxycCoverage coverage(page, CQuality(600));
    // The list is CD, A, B here. An explicit split ignores the threshold, removes CD from the
    // front and appends C and D.
    coverage.SplitBlock(0);
    EXPECT_EQ(list(coverage), "A B C D");
    // A has moved to index 0 and is a leaf. A block without children can't be split, and asking
    // for it is an error of the caller.
    EXPECT_EQ(ThrownError([&] { coverage.SplitBlock(0); }), "InternalError");
}

TEST(RxycSplitting, ChildrenShrinkAndInherit)
{
    CDrawnCut cut({"AA    BB", "      BB"});
    CRxycBlock& root = cut.Root();
    root.IsInverted = true;
    root.SpentSplitters = RSF_Inversion;
    root.AddCutouts({{75, 0, 80, 5}});
    // Two cuts make three pieces, 0 to 25, 35 to 45 and 55 to 80. No word stands in the middle
    // one, so it yields no child, yet both cuts are kept by the page.
    const CSplitPoints cuts = {CreateWhiteCut(true, {25, 0, 35, 20}), CreateWhiteCut(true, {45, 0, 55, 20})};
    ASSERT_TRUE(ApplySplit(root, SplitBlockBySplitPoints(root, cuts), fitToContent));

    EXPECT_EQ(cut.Tree(root), "(A B)");
    // The piece was 25 wide and 20 high before it shrank to A.
    EXPECT_EQ(root.First()->GetRect(), CSRect(0, 0, 20, 10));
    EXPECT_EQ(root.Last()->GetCutouts(), root.GetCutouts());
    EXPECT_TRUE(root.Last()->IsInverted);
    // Inversion and cutouts pass on to a child, but the splitters spent on the parent don't count
    // as spent on it.
    EXPECT_EQ(root.Last()->SpentSplitters, 0u);
    EXPECT_EQ(cut.Page().GetSplitPoints(), cuts);
}

TEST(RxycSplitting, RefusedSplitLeavesNoTrace)
{
    CDrawnCut cut({"AA    BB"});
    CRxycBlock& root = cut.Root();
    // A cut along the left edge leaves nothing to its left, and a single child is no split.
    EXPECT_FALSE(cutAt(root, 0));

    CRxycSplitRules rules = fitToContent;
    // The cut itself is good, from the end of A to the start of B. One child that spoils it is
    // enough to refuse the whole split, and then neither children nor split points may be left
    // behind.
    rules.SpoilsSplit = [&](const CRxycBlock& child) { return cut.Words(child) == "B"; };
    EXPECT_FALSE(ApplySplit(root, SplitBlockBySplitPoints(root, {CreateWhiteCut(true, {20, 0, 60, 10})}), rules));
    EXPECT_FALSE(root.HasChildren());
    EXPECT_TRUE(cut.Page().GetSplitPoints().empty());
}

TEST(RxycSplitting, ChildInsideACutIsDropped)
{
    CDrawnCut cut({"AA .  BB"});
    // A strip of 4 pixels, 26 to 30, is left between the cuts, while the cell of the dot, 30 to
    // 40, lies in the second cut. The split goes through all the same, with A and B as its
    // children.
    const CSplitPoints cuts = {CreateWhiteCut(true, {20, 0, 26, 10}), CreateWhiteCut(true, {30, 0, 60, 10})};
    ASSERT_TRUE(ApplySplit(cut.Root(), SplitBlockBySplitPoints(cut.Root(), cuts), fitToContent));
    EXPECT_EQ(cut.Tree(cut.Root()), "(A B)");
}

TEST(RxycSplitting, OverlappingChildrenAreAnInternalError)
{
    CDrawnCut cut({"AA BB CC"});
    // The record is put together by hand, so that both children claim the strip from 30 to 50,
    // where B stands. ApplySplit has to notice this before the tree is changed for good.
    CRxycSplitRecord record;
    record.AddChild(cut.Root(), {0, 0, 50, 10});
    record.AddChild(cut.Root(), {30, 0, 80, 10});
    DistributeWordFragments(cut.Root(), record);
    EXPECT_EQ(ThrownError([&] { ApplySplit(cut.Root(), std::move(record), fitToContent); }), "InternalError");
}

// A box is a block, and what stands in it a block inside that.
TEST(RxycSplitter, CutsDrawnPages)
{
    // In a tree, brackets enclose the children of one block and an underscore stands for a block
    // without words. A box comes before the rest of its parent: in the last case B is the box, and
    // A and C are what the rest is cut into.
    const struct {
        const char* what;
        CRows page;
        const char* tree;
    } cases[] = {
        // clang-format off
        {"one word", {"AAA"}, "A"},
        {"rules only", {"--------",
                        "        ",
                        "--------"}, "_"},
        {"a rule, then columns", {"AAAAAAAAAAAAAAAAAAAA",
                                  "--------------------",
                                  "BBB BBBB    CCCC CCC",
                                  "BBBB BBB    CC CCCCC",
                                  "BB BBBBB    CCCCC CC",
                                  "BBBBB BB    CCC CCCC"}, "(A (B C))"},
        {"a box in a box, which fills the page", {"+--------------+",
                                                  "|              |",
                                                  "| AAAAAAAAAAAA |",
                                                  "|              |",
                                                  "|   +------+   |",
                                                  "|   | BBBB |   |",
                                                  "|   +------+   |",
                                                  "|              |",
                                                  "|              |",
                                                  "+--------------+"}, "(((B) (A)))"},
        {"a box that parts the text", {"AAAAAAAA",
                                       "+------+",
                                       "| BBBB |",
                                       "+------+",
                                       "CCCCCCCC"}, "((B) (A C))"},
        // clang-format on
    };
    for (const auto& [what, page, tree] : cases) {
        SCOPED_TRACE(what);
        CDrawnCut cut(page);
        cut.Page().EnsureSplit();
        EXPECT_EQ(cut.Tree(cut.Root()), tree);
    }
}

// The rules at 45 and 75 leave a strip so low that a word may stick out of it by 3 pixels only.
TEST(RxycSplitter, KeepsLabelWhoseTailsReachOverABlankLine)
{
    // The strip between the rules is less than 30 pixels high. This word starts at 55 and ends at
    // 80, so its lower end crosses the rule at 75 and reaches some pixels beyond it.
    const CSRect tailed(190, 55, 230, 80);
    const struct {
        const char* what;
        CRects others;
    } cases[] = {
        {"alone", {}},
        {"in the gap between other words", {{0, 55, 40, 73}, {360, 55, 400, 73}}},
    };
    for (const auto& [what, others] : cases) {
        SCOPED_TRACE(what);
        const std::string rule(40, '-');
        CDrawnCut cut({"", "", "", "", rule, "", "", rule, "", "", "", ""});
        for (const CSRect& rect : {CSRect(0, 0, 400, 30), tailed, CSRect(0, 90, 400, 120)})
            cut.AddWord(rect);
        for (const CSRect& rect : others)
            cut.AddWord(rect);

        // Creating a coverage also cuts the page, so EnsureSplit isn't called here. The words
        // above, between and below the rules need at least three leaves, and one leaf must hold
        // the label down to the rule at 75.
        const CRxycCoverage leaves = cut.Page().CreateCoverage(CQuality::WorstQuality);
        EXPECT_GE(leaves.Size(), 3);
        EXPECT_TRUE(std::ranges::any_of(leaves.GetBlocks(), [](const CRxycBlock* leaf) {
            return leaf->ContainsRect({190, 55, 230, 75});
        }));
    }
}

TEST(RxycSplitter, KeepsShortCjkLineThatWasTakenForAGap)
{
    // Each upper row gets 30 cells of text, while the row of C has a single one. That is less than
    // a tenth, so among hieroglyphs the row passes for blank and C falls into the gap between the
    // two paragraphs.
    std::string upper, lower;
    for (int i = 0; i < 5; ++i) {
        upper += "ABABAB";
        lower += "DDDEEE";
    }
    CDrawnCut cut({upper, upper, upper, upper, upper, upper, "", "", "C", "", lower, lower, lower});
    cut.Language->Languages = {"zh"};
    cut.Page().EnsureSplit();
    // The first cut parts AB from the rest, and C then gets a block of its own instead of being
    // lost in the gap.
    EXPECT_EQ(cut.Tree(cut.Root()), "(AB (C DE))");
}

TEST(RxycSplitter, GoesOnAtTheLeavesOfAStartedTreeButSparesFinalOnes)
{
    CDrawnCut cut({"AAA BBB", "-------", "CCC DDD"});
    // Cuts through the blanks at 30 to 40, giving AC and BD. The rule runs through both halves and
    // could divide either, but the final one must stay a leaf.
    ASSERT_TRUE(cutAt(cut.Root(), 35));
    cut.Root().Last()->IsFinal = true;
    cut.Page().EnsureSplit();
    EXPECT_EQ(cut.Tree(cut.Root()), "((A C) BD)");
}

TEST(RxycSplitter, DeepTreeNeedsNoDeepStack)
{
    CDrawnCut cut({"AAA", "---", "BBB"});
    CRxycBlock* leaf = &cut.Root();
    // Builds a chain of blocks with one child each, all as large as the root. Both the walk down
    // to the leaf and the destruction of the tree at the end of the test have to manage without a
    // stack frame for each level.
    for (int depth = 0; depth < 200'000; ++depth)
        leaf = leaf->AddLast(std::make_unique<CRxycBlock>(cut.Page(), leaf->GetRect()));
    // The blocks between get no words. The leaf needs them, since that is where the cutting goes
    // on: the rule parts A from B, and the region covers only A.
    for (const auto& word : cut.Root().GetWordFragments())
        leaf->AddWordFragment(word);
    EXPECT_EQ(cut.List(cut.Page().CreateCoverage(*Image::CreateRegion({0, 0, 30, 10}), {}).GetBlocks()), "A");
}

TEST(RxycSplitter, FollowsTheColumnsOfPrintAndLosesNoWord)
{
    const auto objects = Corvaine::IPageObjects::Create(DrawSamplePage(200).GetImage(Image::IT_Gray));
    const Vtl::CPtr<CRxycPage> page = new CRxycPage(*objects->GetIntermediateRegion(), objects);
    const CRxycCoverage coverage = page->CreateCoverage(CQuality(768));

    // The blank strip between the columns of the sample page. A block that touches it would mean
    // that the two columns were not parted there.
    const CSRect gutter(800, 400, 850, 2100);
    int words = 0;
    for (const CRxycBlock* const block : coverage.GetBlocks()) {
        EXPECT_FALSE(Intersects(block->GetRect(), gutter)) << block->GetRect();
        words += block->GetWordFragments().Size();
    }
    // The blocks of the coverage together hold as many words as the whole page.
    EXPECT_EQ(words, objects->GetContent()->WordFragments->Size());
}
