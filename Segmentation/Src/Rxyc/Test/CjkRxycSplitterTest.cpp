/*
 * Checks how pages that mix horizontal and vertical text are cut, from single cuts up to the whole
 * coverage. CMixedPage turns a drawing into words and line fragments, at ten pixels a cell, and
 * the tests compare the rectangles of the children or the text made by describe. The lines are
 * gathered once, in the constructor, so a word added later is on the page but in no line. Such
 * changes must come before Root or Page is first called, since that call builds the page.
 */
#include "Rxyc/Cjk/CjkRxycSplitterByLines.h"
#include "Rxyc/Cjk/SplitterByComplexObjects.h"
#include "Rxyc/Test/DrawnCut.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Test/Canvas.h"

#include <gtest/gtest.h>

#include <sstream>

using namespace Velmora;
using namespace Test;

namespace {

// A drawing in which each run of ! from top to bottom is a vertical word. Every drawn word of text is a line.
struct CMixedPage : CDrawnCut {
    CLineFragments Lines;

    explicit CMixedPage(const CRows& rows) : CDrawnCut(rows)
    {
        // Must be set before the page is built, as the page is given the options then.
        Options.IsHorizontalTextOnly = false;
        const auto isVertical = [&](size_t x, size_t y) {
            return y < rows.size() && x < rows[y].size() && rows[y][x] == '!';
        };
        for (int y = 0; y < std::ssize(rows); ++y) {
            for (int x = 0; x < std::ssize(rows[y]); ++x) {
                int end = y;
                // A run is added once, from its topmost cell: one in rows 2 to 4 gives end = 5 at
                // y = 2 and a word from 20 to 50. At y = 0, the row above becomes a huge size_t,
                // which isVertical rejects, so a run can start in the top row.
                while (!isVertical(x, y - 1) && isVertical(x, end))
                    ++end;
                if (end > y)
                    AddWord({10 * x, 10 * y, 10 * x + 10, 10 * end}, 1024, true);
            }
        }
        for (const auto& words : {Content->WordFragments, Content->VertWordFragments}) {
            for (const auto& word : *words) {
                if (word->TextQuality >= 512)
                    Lines.Add(new CLineFragment(word));
            }
        }
    }

    // The one that is cut out; empty: none.
    CSRect FindZone()
    {
        const CRects rects = GetChildRects(CCjkRxycSplitterByLines(Root(), Lines, {}).SplitByZones());
        return rects.empty() ? CSRect() : rects[0];
    }
};

// From top to bottom, each as h or v and its rectangle in cells.
std::string describe(CRxycBlocks blocks)
{
    // Sorts its own copy of the list. The division by ten below drops odd pixels, so a right side
    // of 61 is written as 6.
    std::ranges::stable_sort(blocks, ByTopThenLeft);
    std::ostringstream text;
    for (const CRxycBlock* block : blocks) {
        const CSRect& rect = block->GetRect();
        text << (IsMainlyVertical(block->TextDirectionCode) ? 'v' : 'h') << '(' << rect.left / 10 << ' '
             << rect.top / 10 << ' ' << rect.right / 10 << ' ' << rect.bottom / 10 << ')';
    }
    return text.str();
}

// Vertical text around a horizontal corner, which no straight cut separates.
const CRows corner = {
    "AAAAAA  ! ! !",
    "BBBBBB  ! ! !",
    "        ! ! !",
    "        ! ! !",
    "! ! ! ! ! ! !",
    "! ! ! ! ! ! !",
    "! ! ! ! ! ! !",
};

}

// An empty list of children means that nothing is cut. Otherwise the objects come first and the
// rest comes last, with the rectangle of the whole block, since the objects are taken out of its
// region and not of its rectangle.
TEST(SplitterByComplexObjects, TakesOutAndGrowsObjects)
{
    CMixedPage drawn({
        "AAAAAAAAAAAA",
        "            ",
        "   BBBB     ",
        "   ####  !  ",
        "   ####  !  ",
        "   CCC   !  ",
        "   DDDDD    ",
        "   EE       ",
    });
    // When the picture grows, it takes in BBBB and CCC, which are no wider than itself, and stops
    // at DDDDD, which reaches x = 80 beyond its right side at 70. To the left nothing stands in
    // the way up to the block's side.
    const CSRect whole(0, 0, 120, 80), picture(30, 30, 70, 50);
    const struct {
        const char* what;
        CRects objects;
        bool shouldGrow;
        CRects children;
    } cases[] = {
        {"as it is", {picture}, false, {picture, whole}},
        {"sticking out by a pixel", {{100, 30, 121, 50}}, false, {}},
        {"over less than a character", {{30, 29, 70, 50}}, false, {{30, 29, 70, 50}, whole}},
        {"over more", {{30, 28, 70, 50}}, false, {}},
        {"joined by a third", {{0, 20, 10, 40}, picture, {5, 35, 35, 45}}, false, {{0, 20, 70, 50}, whole}},
        {"over captions up to a wider line, and to the free side", {picture}, true, {{0, 20, 70, 60}, whole}},
        {"only up to another object", {picture, {0, 30, 10, 40}}, true, {{10, 20, 70, 60}, {0, 30, 10, 80}, whole}},
        {"not over a vertical line", {{90, 70, 100, 80}}, true, {{90, 70, 120, 80}, whole}},
    };
    for (const auto& [what, objects, shouldGrow, children] : cases) {
        SCOPED_TRACE(what);
        const CRxycSplitRecord record =
            CRxycSplitterByComplexObjects(drawn.Root(), drawn.Lines, {.ShouldGrowObjects = shouldGrow}).Split(objects);
        EXPECT_EQ(GetChildRects(record), children);
        // The regions must add up to the block, so that no area is lost or counted twice: 800 for
        // the picture as it is and 8800 for the rest make 9600.
        long long area = 0;
        for (const auto& child : record.Children) {
            area += child->GetRegion().GetArea();
            EXPECT_EQ(child->IsFinal, child != record.Children.back());
        }
        EXPECT_EQ(area, children.empty() ? 0 : GetArea(whole));
    }
}

// The cut lies in the middle of the gap. Beside each other, the vertical word ends at 10 and the
// text starts at 80, which gives 45. An object from 20 narrows the gap to 10..20 and moves the cut
// to 15; from 19 the gap is 9 wide, less than the text height of 10, and there is no cut. A loose
// word at 30..50 leaves gaps of 20 and 30, and the wider one is cut at 65.
TEST(CjkSplitterByLines, SplitsAtGap)
{
    const CRows beside = {"!       AAAA", "!       BBBB"};
    const struct {
        const char* what;
        CRows page;
        CRects children;
        CRects protectedRects = {}, wordsOfNoLine = {};
    } cases[] = {
        {"above each other", {"AAAA", "", "! ! ", "! ! "}, {{0, 0, 40, 15}, {0, 15, 40, 40}}},
        {"overlapping zones", corner, {}},
        {"beside each other", beside, {{0, 0, 45, 20}, {45, 0, 120, 20}}},
        {"an object counts as horizontal", beside, {{0, 0, 15, 20}, {15, 0, 120, 20}}, {{20, 0, 70, 20}}},
        {"thinner than the text", beside, {}, {{19, 0, 70, 20}}},
        {"on the wider side of a word", beside, {{0, 0, 65, 20}, {65, 0, 120, 20}}, {}, {{30, 0, 50, 10}}},
        {"not through one", beside, {}, {}, {{5, 10, 85, 20}}},
    };
    for (const auto& [what, page, children, protectedRects, wordsOfNoLine] : cases) {
        SCOPED_TRACE(what);
        CMixedPage drawn(page);
        // Added after the lines were collected, so these words belong to none, but before Root
        // builds the page.
        for (const CSRect& rect : wordsOfNoLine)
            drawn.AddWord(rect);
        EXPECT_EQ(
            GetChildRects(CCjkRxycSplitterByLines(drawn.Root(), drawn.Lines, protectedRects).SplitAtGap()), children);
    }
}

// A zone reaches one pixel beyond its text where it isn't drawn out to the block's side: text up
// to 60 and 20 gives 61 and 21. In the third drawing the bottom goes on to 50, the block's own
// edge.
TEST(CjkSplitterByLines, SplitsByZones)
{
    EXPECT_EQ(CMixedPage(corner).FindZone(), CSRect(0, 0, 61, 21));
    EXPECT_EQ(CMixedPage({"AAAAA  !", "       !", "! ! !  !"}).FindZone(), CSRect()) << "five characters";
    EXPECT_EQ(
        CMixedPage({"! ! ! ! !", "        !", "AAAAAA  !", "        !", "        !"}).FindZone(), CSRect(0, 19, 61, 50))
        << "drawn out to the side that has no vertical text";

    // The loose word lies 8 pixels beside the zone and is taken in with it, which moves the right
    // side from 61 to 77.
    CMixedPage withLooseWord(corner);
    withLooseWord.AddWord({68, 0, 76, 10});
    EXPECT_EQ(withLooseWord.FindZone(), CSRect(0, 0, 77, 21));

    CMixedPage boxed({
        "+-------+   !",
        "|AAAAAA |   !",
        "|BBBBBB |   !",
        "|       |   !",
        "+-------+   !",
        "            !",
        "! ! ! ! !   !",
    });
    // The text ends at x = 70, so a right side of at least 86 shows that the zone has grown around
    // the frame.
    EXPECT_TRUE(Contains(boxed.FindZone(), CSRect(4, 4, 86, 46))) << "with its box";
}

TEST(CjkSplitterByLines, NeedsBothZonesAlsoWithoutTextHeight)
{
    for (const CRows& page : {CRows{"     ", " AAA ", "", ""}, CRows{"     ", " ! ! ", " ! ! ", ""}}) {
        CMixedPage drawn(page);
        // No word is added to this block, so it has no text height to go by, although the lines
        // lie inside it. One page has just horizontal lines and the other just vertical ones, so a
        // second zone is lacking each time.
        const CRxycBlock withoutWords(drawn.Page(), {0, 0, 50, 40});
        EXPECT_TRUE(CCjkRxycSplitterByLines(withoutWords, drawn.Lines, {}).SplitByZones().IsEmpty()) << page[1];
    }
}

TEST(CjkSplitterByLines, LeavesZoneThatInkTouches)
{
    CMixedPage drawn(corner);
    // At 100 dots per inch a pixel is 72 / 100 points. The canvas thus gets the 130 x 70 pixels of
    // the drawing.
    const double pointsPerPixel = 0.72;
    CCanvas canvas(130 * pointsPerPixel, 70 * pointsPerPixel, 100);
    canvas.Fill(0, 22 * pointsPerPixel, 60 * pointsPerPixel, 30 * pointsPerPixel);
    const auto inked = Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite))->GetContent();
    // Just the images are exchanged, while words and lines stay those of the corner. The ink
    // starts at y = 22, right below the zone that is found without it, so it alone explains the
    // empty result.
    drawn.Content->ExtendedImage = inked->ExtendedImage;
    drawn.Content->TransposedImage = inked->TransposedImage;
    EXPECT_EQ(drawn.FindZone(), CSRect());
}

// Runs the whole chain of cuts and compares the leaves. Where the zones overlap, the page is still
// cut at its three gaps into four blocks. A candidate is taken out when it touches the block's
// side, as at x = 0, but not at 10..50 of 60, whereas a protected object in that same place is.
TEST(CjkRxycSplitter, CutsUntilEachBlockHasOneDirection)
{
    // Used with and without a protected rectangle. The one given reaches from y = 0 to 40, across
    // the rule in row 2, and so forbids the cut there.
    const CRows ruled = {"AAAAAA", "", "------", "", "!    !", "!    !"};
    const struct {
        const char* what;
        CRows page;
        const char* leaves;
        CRects protectedRects = {}, candidates = {}, additionalRects = {};
    } cases[] = {
        {"one direction is never cut", {"!      !", "!      !"}, "v(0 0 8 2)"},
        {"no lines count as horizontal", {"###", "###"}, "h(0 0 3 2)"},
        {"children shrink", {"  AAAA", "", "", "!    !", "!    !"}, "h(2 0 6 1)v(0 3 6 5)"},
        {"but keep additional objects", {"  AAAA", "", "", "!    !", "!    !"}, "h(0 0 6 1)v(0 3 6 5)", {}, {},
            {{0, 0, 10, 10}}},
        {"a corner", corner, "h(0 0 6 2)v(0 0 13 7)"},
        {"inseparable: the stronger direction", {"AAAA", "!BB!", "!CC!", "DDDD"}, "h(0 0 4 4)"},
        {"the same the other way", {"!AA!", "!!!!", "!!!!", "!BB!"}, "v(0 0 4 4)"},
        {"gaps of the text where the zones overlap",
            {"AAAAAA", "BBBBBB", "", "", "", "!!!!!!", "!!!!!!", "!!!!!!", "", "", "", "CCCCCC", "", "", "!!!!!!",
                "!!!!!!"},
            "h(0 0 6 2)v(0 5 6 8)h(0 11 6 12)v(0 14 6 16)"},
        {"a protected object is taken out", {"AAAAAA", "!####!", "!####!", "!BBBB!"}, "h(0 0 6 4)h(1 1 5 3)",
            {{10, 10, 50, 30}}},
        {"along a rule", ruled, "h(0 0 6 1)v(0 4 6 6)"},
        {"but not through a protected object", ruled, "h(0 0 6 6)", {{0, 0, 40, 40}}},
        {"a candidate at the edge", {"AAAAAA", "####!!", "####!!", "BBBBBB"}, "h(0 0 6 4)h(0 1 4 3)", {},
            {{0, 10, 40, 30}}},
        {"not one in the middle", {"AAAAAA", "!####!", "!####!", "BBBBBB"}, "h(0 0 6 4)", {}, {{10, 10, 50, 30}}},
    };
    for (const auto& [what, page, leaves, protectedRects, candidates, additionalRects] : cases) {
        SCOPED_TRACE(what);
        CMixedPage drawn(page);
        Vtl::CArray<CRegionPtr> regions;
        for (const CSRect& rect : candidates)
            regions.Add(Image::CreateRegion(rect));
        EXPECT_EQ(
            describe(drawn.Page().CreateCjkCoverage(drawn.Lines, protectedRects, additionalRects, regions).GetBlocks()),
            leaves);
    }
}
