/*
 * Checks which separators are taken as frames of text, for five kinds of frames: simple, extended,
 * shifted, zigzag and corner. Pages are drawn with characters, one cell being 10 by 10 pixels, and
 * the frames found are written out as text and compared as a whole, so a surplus frame fails a
 * test as well. The builder gets its region and words first, then the separators, and builds last.
 * Limits finer than a cell are tested with rules given in pixels.
 */
#include "Separators/Frames/SeparatorsFramesBuilder.h"

#include "Separators/Test/RuledPage.h"
#include "Toolset/Test/DrawnPage.h"

#include <gtest/gtest.h>
#include <sstream>

using namespace Velmora;

namespace {

using CDrawing = std::vector<std::string>;

// Each frame with the columns of the drawing in which its separators stand; a corner with what it cuts off.
std::string describe(const CSeparatorsFrames& frames)
{
    std::ostringstream text;
    const auto add = [&](const char* kind, const CSeparatorVariants& separators) {
        text << kind;
        // Divided by the width of a cell, this gives the column in the drawing.
        for (const CSeparatorVariant separator : separators)
            text << ' ' << separator.GetLeft() / 10;
        text << ';';
    };
    for (const auto& frame : frames.Simple)
        add("simple", {frame.Left, frame.Right});
    for (const auto& frame : frames.Extended)
        add("extended", {frame.Left, frame.Right, frame.Top, frame.Bottom});
    for (const auto& frame : frames.Shifted)
        add(frame.IsLeftUpper ? "falling" : "rising", {frame.Left, frame.Right});
    for (const auto& frame : frames.Zigzag)
        add("zigzag", {frame.Upper, frame.Middle, frame.Lower});
    // Corners are given in pixels, since the edges of the enclosed rectangle are what matters
    // here.
    for (const auto& [corner, vertical, horizontal, rect] : frames.Corner)
        text << (IsTopCorner(corner) ? "top " : "bottom ") << (IsLeftCorner(corner) ? "left " : "right ") << rect.left
             << ' ' << rect.top << ' ' << rect.right << ' ' << rect.bottom << ';';
    return text.str();
}

std::string findFrames(
    const CDrawing& drawing, CSeparatorsFrameKinds kinds = SFK_All, int textHeight = 10, const CSRect& hole = {})
{
    const auto page = Test::DrawPage(drawing);
    const auto region = Image::CreateRegion(page->GetPageRect());
    // By default the hole is empty and the region stays the whole page.
    region->SubtractRect(hole);
    CSeparatorsFramesBuilder builder(*region, *page->WordFragments, textHeight);
    builder.AddSeparators(*page, SK_Ruled);
    return describe(builder.BuildFrames(kinds));
}

// The pages are drawn side by side, with / between them. Each has a name and its frames.
void expectFrames(
    const CDrawing& rows, const std::vector<std::pair<const char*, const char*>>& cases, int textHeight = 10)
{
    // Each row is cut at the slashes and adds one line to each page, so it needs as many parts as
    // there are cases.
    std::vector<CDrawing> pages(cases.size());
    for (const std::string& row : rows) {
        std::istringstream parts(row);
        for (CDrawing& page : pages)
            std::getline(parts, page.emplace_back(), '/');
    }
    for (size_t i = 0; i < cases.size(); ++i)
        EXPECT_EQ(findFrames(pages[i], SFK_All, textHeight), cases[i].second) << cases[i].first;
}

}

// clang-format off
TEST(SeparatorsFramesBuilder, SimpleFrames)
{
    // Text above or below is enough, a picture isn't. Of the four rules of the table, in columns
    // 0, 2, 4 and 6, only the outer two make the frame. In the last page the left rule runs one
    // row further down than the right one, too much for rules this short.
    expectFrames({"AAAAAA/      /      /      /AAAAAAA/AAAAAA",
                  "      /      /      / AAAA /       /      ",
                  "| BB |/| BB |/| BB |/| BB |/|B|C|D|/| BB |",
                  "| BB |/| BB |/| BB |/| BB |/|B|C|D|/| BB |",
                  "      /      /      /      /       /| BB  ",
                  "      /AAAAAA/ #### /      /       /      "},
        {{"text above", "simple 0 5;"}, {"text below", "simple 0 5;"}, {"only a picture outside", ""},
         {"text runs in", ""}, {"the outermost of a table", "simple 0 6;"}, {"short rules must be level", ""}});
}

TEST(SeparatorsFramesBuilder, SimpleFramesThatMeet)
{
    // An outer frame takes in the rules within it. Frames that overlap, here columns 0 to 4 and 2
    // to 8, cancel each other, and those side by side both stay.
    expectFrames({"AAAAAAAAA/AAAAAAAAA/AAAAAAAAA",
                  "         /         /         ",
                  "|       |/|   |    /|  |     ",
                  "| |  |  |/| | |   |/|  | |  |",
                  "|       |/  |     |/     |  |"},
        {{"nested", "simple 0 8;"}, {"overlapping", ""}, {"apart", "simple 0 3;simple 5 8;"}});
}

TEST(SeparatorsFramesBuilder, ExtendedFrames)
{
    // An extended frame is a simple one with a rule above and another below, both between its
    // sides and between text. In the first page column 3 is taken for the top, not the broken rule
    // in column 5. Where either rule fails, the simple frame must still be found.
    expectFrames({"AA | | A/AA AAA A/AA | AAA/AA | AAA/AA | AAA",
                  "AA | AAA/AA | AAA/AA | AAA/AA AAAAA/AA | AAA",
                  "     |  /        /        /        /        ",
                  " | BB  |/ | BB  |/ | BB  |/ | BB  |/ | BB  |",
                  " | BB  |/ | BB  |/ | BB  |/ | BB  |/ | BB  |",
                  " | BB  |/ | BB  |/ | BB  |/ | BB  |/ | BB  |",
                  " | BB  |/ | BB  |/ | BB  |/ | BB  |/ | BB  |",
                  "        /        /        /        /        ",
                  "AAA | AA/AAA | AA/AAA AAAA/AAA | AA/| AAAAAA",
                  "AAA | AA/AAA | AA/AAA AAAA/AAA | AA/| AAAAAA"},
        {{"both ways", "extended 1 7 3 4;"}, {"text above the top one", "simple 1 7;"}, {"none below", "simple 1 7;"},
         {"the top one ends too early", "simple 1 7;"}, {"the bottom one is outside the column", "simple 1 7;"}});
}

TEST(SeparatorsFramesBuilder, ShiftedFrames)
{
    // With a text height of 5 pixels the rules must run side by side for four rows.
    expectFrames({"|     /     |/|     /| AAAA/|  |    |/|  ",
                  "|    |/|    |/|     /|BBB |/|  |    |/| |",
                  "|    |/|    |/|    |/|    |/|  | |  |/| |",
                  "|    |/|    |/|    |/|    |/|  | |  |/| |",
                  "|    |/|    |/|    |/|    |/|  | |  |/| |",
                  "     |/|     /     |/     |/|  | |  |/  |",
                  "      /      /      /      /     |   /   "},
        {{"left one first", "falling 0 5;"}, {"right one first", "rising 0 5;"}, {"short overlap", ""},
         {"text runs in", ""}, {"a lower rule serves once", "falling 0 5;"}, {"too close", ""}}, 5);
}

TEST(SeparatorsFramesBuilder, ZigzagFrames)
{
    // The middle rule stands aside from the upper and lower ones, which share a column. In the
    // second page columns 0 and 5 are 2 and 3 away from column 2, and the farther one wins. In the
    // third, columns 0 and 4 are equally far, and the left one is taken.
    expectFrames({"A | AAA/  |    /  |    /  |    /  |    /  |    /AAA    ",
                  "A |    /  |    /  |    /  |    /  |    /  |AA  /  |    ",
                  "BBBB | /|    | /|   |  /     | /     | /   BB| /     | ",
                  "BBBB | /|    | /|   |  /     | /     | /     | /     | ",
                  "A |    /  |    /  |    /       /   |   /  |    /  |    ",
                  "A | AAA/  |    /  |    /  |    /   |   /  |    /  |    "},
        {{"plain", "zigzag 2 5 2;"}, {"the farther middle", "zigzag 2 5 2;"}, {"a tie", "zigzag 2 0 2;"},
         {"a gap before the lower one", ""}, {"not in one line", ""}, {"text runs through a step", ""},
         {"text above", ""}});
}

TEST(SeparatorsFramesBuilder, CornerFrames)
{
    // A rule in column 3 covers pixels 34 to 36, so a corner to its left ends at 34 and one to its
    // right starts at 36. The rectangle reaches from there to the edge of the page. One joint can
    // give two frames, one on each side of the vertical rule.
    expectFrames({"AA |   /   | AA/       /       /AA | BB/   |   /AA |   ",
                  "AA |   /   | AA/---+   /   +---/AA | BB/   |   /AA |   ",
                  "---+   /   +---/AA |   /   | AA/---+---/---+   /--C    ",
                  "       /       /AA |   /   | AA/       /     AA/       "},
        {{"top left", "top left 0 0 34 24;"}, {"top right", "top right 36 0 70 24;"},
         {"bottom left", "bottom left 0 16 34 40;"}, {"bottom right", "bottom right 36 16 70 40;"},
         {"two at one joint", "top left 0 0 34 24;top right 36 0 70 24;"}, {"nothing enclosed", ""},
         {"text in the joint", ""}});
}

TEST(SeparatorsFramesBuilder, KindsTextHeightAndRegion)
{
    const CDrawing page = {"AA | AA",
                           "AA | AA",
                           "       ",
                           "| BBB |",
                           "| BBB |",
                           "| BBB |",
                           "| BBB |",
                           "       ",
                           "AA | AA",
                           "AA | AA"};
    // With all kinds allowed the extended frame replaces the simple one made of the same sides.
    EXPECT_EQ(findFrames(page), "extended 0 6 3 3;");
    EXPECT_EQ(findFrames(page, SFK_Simple), "simple 0 6;");
    EXPECT_EQ(findFrames(page, SFK_Corner), "");
    // With a text height of -1 only the simple frame remains, although all kinds are asked for.
    EXPECT_EQ(findFrames(page, SFK_All, /*textHeight*/ -1), "simple 0 6;");
    // The hole hides 20 of the 40 rows of the left rule, which may still be used with half of it
    // in the region. One row more and it is lost, and the frame with it.
    EXPECT_EQ(findFrames(page, SFK_Simple, 10, /*hole*/ {0, 30, 10, 50}), "simple 0 6;");
    EXPECT_EQ(findFrames(page, SFK_Simple, 10, /*hole*/ {0, 30, 10, 51}), "");
}
// clang-format on

TEST(SeparatorsFramesBuilder, LimitsToThePixel)
{
    // The steps between these rules are 20 rows, twice the text height: 100 to 120 and 300 to 320.
    // One row more breaks the zigzag.
    const CSRect upper(200, 0, 202, 100), middle(300, 120, 302, 300), lower(200, 320, 202, 500);
    // The inner rule starts 25 rows below the right one, too far to be level with it. A line from
    // row 130 is 20 below and still belongs to the frame; from row 131 it no longer does and pairs
    // with the inner rule to make the rival.
    const CSRect left(50, 100, 52, 400), right(500, 110, 502, 410), inner(300, 135, 302, 435);
    // At a joint each rule may end 40 pixels short of the other, four times the text height: 160
    // against 200 holds, 159 doesn't.
    const struct {
        const char* what;
        TSeparatorsFrameKind kind;
        ::Test::CRects rules;
        const char* frames;
    } cases[] = {
        {"the widest joint", SFK_Corner, {{200, 0, 202, 160}, {0, 200, 160, 202}}, "top left 0 0 200 200;"},
        {"the vertical one ends early", SFK_Corner, {{200, 0, 202, 159}, {0, 200, 160, 202}}, ""},
        {"the horizontal one ends early", SFK_Corner, {{200, 0, 202, 160}, {0, 200, 159, 202}}, ""},
        {"the widest steps", SFK_Zigzag, {upper, middle, lower}, "zigzag 20 30 20;"},
        {"the middle one begins late", SFK_Zigzag, {upper, {300, 121, 302, 300}, lower}, ""},
        {"the lower one begins late", SFK_Zigzag, {upper, middle, {200, 321, 202, 500}}, ""},
        {"the larger of two in the same columns", SFK_Zigzag,
            {upper, middle, lower, {250, 0, 252, 100}, {250, 320, 252, 500}}, "zigzag 20 30 20;"},
        {"a column line that fits only the right side", SFK_Simple, {left, right, inner, {180, 130, 182, 430}},
            "simple 5 50;"},
        {"too low for one, it makes a rival frame", SFK_Simple, {left, right, inner, {180, 131, 182, 431}}, ""},
    };
    for (const auto& [what, kind, rules, frames] : cases) {
        const ::Test::CRuledPage page(rules);
        // One word serves all cases: it lies inside the corner, left of the upper zigzag rule and
        // above the simple frames, which start at row 100.
        CWordFragment* const word = new CWordFragment({60, 20, 190, 30});
        word->TextQuality = CQuality::BestQuality;
        page.Content->WordFragments->Add(word);
        const auto region = Image::CreateRegion(page.Content->GetPageRect());
        CSeparatorsFramesBuilder builder(*region, *page.Content->WordFragments, /*textHeight*/ 10);
        builder.AddSeparators(*page.Content, SK_Ruled);
        EXPECT_EQ(describe(builder.BuildFrames(kind)), frames) << what;
    }
}
