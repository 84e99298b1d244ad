/*
 * Checks how a block is split along frames: insets closed by rules, corners, and rules that run in
 * a zigzag. CSplitDrawing draws a page, makes one block of it and splits that once in its
 * constructor; the tests then look at the record. The record is not applied, so the block stays
 * whole and can be compared with its children. Words, regions and bounds are checked separately,
 * because a child may have the right words and still the wrong pixels.
 */
#include "Rxyc/Splitters/SplitterBySeparatorsFrames.h"

#include "Rxyc/RxycPage.h"
#include "Toolset/Test/DrawnPage.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

using CDrawing = std::vector<std::string>;

// A drawn page as one block, split by its frames.
class CSplitDrawing {
public:
    // The options pass straight to the splitter; left out, they are its defaults.
    explicit CSplitDrawing(const CDrawing& drawing, const CRxycSplitterBySeparatorsFrames::COptions& options = {})
        : drawing(drawing)
    {
        const auto content = Test::DrawPage(drawing);
        page = new CRxycPage(*Image::CreateRegion(content->GetPageRect()), Corvaine::IPageObjects::Create(content));
        // Stretches the root to the whole page. It would otherwise be drawn around the content,
        // and margins in the drawing would be missing from the block.
        Block().SetRect(content->GetPageRect());
        // Gives each side of the block a split point, so that a test can see which bounds a child
        // takes over and which it gets from a cut. This must come before Split(), which reads
        // them.
        for (auto& bound : Block().Bounds)
            bound = new CSplitPoint(false, {}, SPT_WhiteGap);
        Record = CRxycSplitterBySeparatorsFrames(Block(), options).Split();
    }

    CRxycBlock& Block() const { return page->GetRoot(); }

    // The drawing with each letter replaced by the number of the child that has its word and its pixels.
    CDrawing DrawOwners() const
    {
        // Starts from the drawing, so a word that no child has keeps its letter and makes the
        // comparison fail.
        CDrawing owners = drawing;
        for (int i = 0; i < Record.Children.Size(); ++i) {
            const CRxycBlock& child = *Record.Children[i];
            for (const auto& word : child.GetWordFragments()) {
                const CSRect& rect = word->GetRect();
                // Steps from cell to cell along the word: one from 60 to 90 in the row at 20 fills
                // the cells 6, 7 and 8 of row 2. A question mark means that the child has the word
                // but not all of its pixels. One character per child is enough for ten children.
                for (int x = rect.left; x < rect.right; x += 10)
                    owners[rect.top / 10][x / 10] = child.ContainsRect(rect) ? static_cast<char>('0' + i) : '?';
            }
        }
        return owners;
    }

    void ExpectChildrenTileBlock() const
    {
        // Works on a clone, since the region is used up on the way and the block must keep its
        // own.
        const CRegionPtr left = Block().GetRegion().Clone();
        for (const auto& child : Record.Children) {
            // Taking each child out of what is left finds an overlap with an earlier child here,
            // and pixels that nobody got at the end.
            EXPECT_TRUE(left->Contains(child->GetRegion()));
            left->Subtract(child->GetRegion());
        }
        EXPECT_TRUE(left->IsEmpty());
    }

    CRxycSplitRecord Record;

private:
    // Kept as drawn, for DrawOwners to write the numbers into.
    const CDrawing drawing;
    Vtl::CPtr<CRxycPage> page;
};

}

// clang-format off
TEST(SplitterBySeparatorsFrames, ChildrenTileTheBlockAndGetTheirWords)
{
    // Each digit is text that this child must get.
    const struct { const char* what; CDrawing page; } cases[] = {
        {"two insets", {"22222 22222 222",
                        "        22222  ",
                        "| 000 |        ",
                        "| 000 | | 111 |",
                        "        | 111 |"}},
        {"a corner", {"000 | 111",
                      "000 | 111",
                      "----+    ",
                      "111   111"}},
        {"extended", {"1111 | 2222",
                      "1111 | 2222",
                      "           ",
                      "11 | 00 | 2",
                      "11 | 00 | 2",
                      "11 | 00 | 2",
                      "11 | 00 | 2",
                      "           ",
                      "11111 | 222",
                      "11111 | 222"}},
        {"two zigzags", {"00 | 1111111 | 22",
                         "00 |    1111 | 22",
                         "00000 | 1111 | 22",
                         "00000 | 11   | 22",
                         "00 |    11 | 2222",
                         "00 | 11111 | 2222",
                         "00 | 11111   | 22",
                         "00 | 1111111 | 22"}},
        {"shifted", {"11 | 2222222222",
                     "11 |           ",
                     "11 | 00000 | 22",
                     "11 | 00000 | 22",
                     "11 | 00000 | 22",
                     "11 | 00000 | 22",
                     "11 | 00000 | 22",
                     "11 | 00000 | 22",
                     "11 | 00000 | 22",
                     "11 | 00000 | 22",
                     "           | 22",
                     "1111111111 | 22"}},
    };
    for (const auto& [what, page] : cases) {
        SCOPED_TRACE(what);
        CDrawing letters = page;
        // The splitter gets the same letter for all text, so it has nothing but the rules to tell
        // the children apart.
        for (std::string& row : letters)
            std::ranges::replace_if(row, [](char cell) { return std::isdigit(cell) != 0; }, 'A');
        const CSplitDrawing split(letters);
        EXPECT_EQ(split.DrawOwners(), page);
        split.ExpectChildrenTileBlock();

        // The page is turned over while the numbers stay with their text. So a child must keep its
        // number whether it stands above or below. The rules drawn here look the same either way
        // up.
        std::ranges::reverse(letters);
        CDrawing upsideDown = page;
        std::ranges::reverse(upsideDown);
        EXPECT_EQ(CSplitDrawing(letters).DrawOwners(), upsideDown);
    }
}

TEST(SplitterBySeparatorsFrames, CornerIsBoundedByItsRulesAndTheBlock)
{
    // The corner sits in column 4 of row 1, and the rules run through the middle of their cells,
    // at 45 and 15.
    const CDrawing page = {"BBB   BBB",
                           "    +----",
                           "BBB | AAA",
                           "BBB | AAA"};
    const CSplitDrawing split(page);
    ASSERT_EQ(split.Record.Children.Size(), 2);
    const CBoundingSplitPoints& outer = split.Block().Bounds;
    const CSplitPoints& cuts = split.Record.SplitPoints;
    ASSERT_EQ(cuts.Size(), 2);
    EXPECT_EQ(cuts[0]->GetPosition(), 45);
    EXPECT_EQ(cuts[1]->GetPosition(), 15);
    // The bounds are in the order left, top, right, bottom. The corner gets its left and top from
    // the rules and its other sides from the block.
    EXPECT_EQ(split.Record.Children[0]->Bounds, (CBoundingSplitPoints{cuts[0], cuts[1], outer[S_Right], outer[S_Bottom]}));
    // The rest surrounds the corner on two sides, so no rule bounds it along a whole side, and it
    // keeps the bounds of the block.
    EXPECT_EQ(split.Record.Children[1]->Bounds, outer);

    // A corner is not a vertical frame, and drawn rules are not gradients. Either restriction
    // leaves nothing to split by.
    EXPECT_TRUE(CSplitDrawing(page, {.FrameKinds = SFK_Vertical}).Record.IsEmpty());
    EXPECT_TRUE(CSplitDrawing(page, {.SeparatorKinds = SK_Gradient}).Record.IsEmpty());
}

TEST(SplitterBySeparatorsFrames, ZigzagIsOneCutBetweenBothColumns)
{
    // The rule stands in column 3, but in column 6 in the middle row, where A reaches 50 and so
    // passes the other pieces of the rule.
    const CSplitDrawing split({"AA | BBBBB",
                               "AA |    BB",
                               "AAAAA | BB",
                               "AA |    BB",
                               "AA | BBBBB"});
    ASSERT_EQ(split.Record.Children.Size(), 2);
    ASSERT_EQ(split.Record.SplitPoints.Size(), 1);
    const Vtl::CPtr<CSplitPoint> cut = split.Record.SplitPoints[0];
    // One rectangle spans both positions of the rule, from 34 to 66, and so overlaps text of both
    // children. Their regions, not this rectangle, tell where each ends.
    EXPECT_EQ(cut->GetRect(), CSRect(34, 0, 66, 50));
    const auto& [left, top, right, bottom] = split.Block().Bounds;
    // Both children hold the same split point, the left one as its right bound and the right one
    // as its left.
    EXPECT_EQ(split.Record.Children[0]->Bounds, (CBoundingSplitPoints{left, top, cut, bottom}));
    EXPECT_EQ(split.Record.Children[1]->Bounds, (CBoundingSplitPoints{cut, top, right, bottom}));
}
// clang-format on
