/*
 * Checks how loose lines are gathered into text blocks, and how the usual line height and gap are
 * measured. Rectangles become lines, a small page supplies resolution and language, and the
 * builder returns blocks, which describe turns into a string of letters to compare. Many cases
 * stand in pairs just either side of a limit, so a changed threshold shows up here.
 */
#include "Text/Blocks/TextBlockBuilder.h"

#include "Text/Blocks/NearLines.h"
#include "Text/Test/LooseLines.h"
#include "Toolset/Test/LanguageSettings.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CLooseLine;
using Test::CLooseLines;

namespace {

constexpr int resolution = 300; // a point is 4 pixels

// A line 400 x 20 pixels.
CLooseLine lineAt(int left, int top, int quality = 1024)
{
    return {{left, top, left + 400, top + 20}, quality};
}

Vtl::CPtr<Corvaine::IPageObjects> makePage(const std::string& language = "")
{
    return Corvaine::IPageObjects::Create(new CPageContent({0, 0, 1000, 500}, resolution), Test::InLanguage(language));
}

// The lines are named a, b, c ...; blocks are separated by spaces.
std::string describe(const CAdditionalTextBlocks& blocks, const CLines& lines)
{
    // A line's letter is its place in the input, so a dropped line shows by its missing letter.
    // The order of the blocks counts as well. Letters run out after 26 lines.
    std::string text;
    for (const auto& block : blocks) {
        if (!text.empty())
            text += ' ';
        // Lines are found by address, not by rectangle, so the blocks must have been built from
        // the very lines that are passed here.
        for (const auto& line : block->GetLines())
            text += static_cast<char>('a' + (std::ranges::find(lines, &*line) - lines.begin()));
    }
    return text;
}

}

TEST(TextBlockBuilder, BuildTextBlocks)
{
    const CSRect flatRule(0, 23, 400, 27);
    // Lines at 0 and 40 are 20 high and 20 apart, one line height, and stay separate until
    // VerticalReachRatio is 3/2. Halves at 0 and 412 leave 12 pixels, in which the obstacle from
    // 404 to 408 stands. Next to a good line, quality 101 is left out and 102 is carried; alone,
    // 499 is dropped and 500 stays.
    const struct {
        const char* what;
        std::vector<CLooseLine> lines;
        const char* blocks;
        CTextBlockBuilderOptions options = {};
        CSRect obstacle = {};
        const char* language = "";
    } cases[] = {
        {"no lines", {}, ""},
        {"two columns; single lines come first",
            {lineAt(0, 0), lineAt(0, 30), lineAt(450, 0), lineAt(450, 30), lineAt(0, 200)}, "e ab cd"},
        {"a line height apart is too far", {lineAt(0, 0), lineAt(0, 40)}, "a b"},
        {"unless the reach is longer", {lineAt(0, 0), lineAt(0, 40)}, "ab", {.VerticalReachRatio = {3, 2}}},
        {"the weights of huge lines don't overflow", {{{0, 0, 30000, 4000}}, {{0, 5000, 30000, 9000}}}, "ab"},

        {"two halves of a line", {lineAt(0, 0), lineAt(412, 0)}, "ab"},
        {"an obstacle between them", {lineAt(0, 0), lineAt(412, 0)}, "a b", {}, {404, 0, 408, 100}},
        {"a flat obstacle doesn't count", {lineAt(0, 0), lineAt(0, 30)}, "ab", {}, flatRule},
        {"but by the axis rule", {lineAt(0, 0), lineAt(0, 30)}, "a b", {.UseAxisObstacleRule = true}, flatRule},

        {"a line that is hardly text is left out", {lineAt(0, 0), lineAt(0, 30, 101)}, "a"},
        {"so are empty ones, which don't set the line height either",
            {lineAt(0, 0), lineAt(0, 30), {{0, 25, 400, 25}}, {{0, 55, 400, 55}}, {{0, 60, 400, 60}}}, "ab"},
        {"a poor one is carried by a good one", {lineAt(0, 0), lineAt(0, 30, 102)}, "ab"},
        {"alone it is dropped", {lineAt(0, 0, 499), lineAt(0, 200, 500)}, "b"},
        {"two points high is a speck", {{{0, 0, 400, 8}}, {{0, 200, 400, 209}}}, "b"},

        {"all text: specks and poor lines", {{{0, 0, 400, 2}}, lineAt(0, 200, 417), lineAt(0, 400, 416)}, "a b",
            {.SaveAllText = true}},
        {"all text: poorer still in Chinese", {lineAt(0, 0, 409), lineAt(0, 200, 408)}, "a", {.SaveAllText = true}, {},
            "zh"},
        {"all text: merging takes more", {lineAt(0, 0), lineAt(412, 0)}, "a b", {.SaveAllText = true}},

        {"picture: two rows don't convince", {lineAt(0, 0, 700), lineAt(0, 30, 700), lineAt(402, 30, 700)}, "",
            {.IsPictureText = true}},
        {"picture: three do", {lineAt(0, 0, 700), lineAt(0, 30, 700), lineAt(0, 60, 700)}, "abc",
            {.IsPictureText = true}},
    };
    for (const auto& [what, looseLines, expected, options, obstacleRect, language] : cases) {
        const CLooseLines lines(looseLines);
        const CRectangularArea obstacle(obstacleRect);
        // The page is a temporary that lasts until this statement ends. Cases without an obstacle
        // pass a default rectangle, which must part nothing.
        const auto blocks = CTextBlockBuilder(*makePage(language), options).BuildTextBlocks(lines.Get(), {&obstacle});
        EXPECT_EQ(describe(blocks, lines.Get()), expected) << what;
    }
}

TEST(TextBlockBuilder, AllOfSpecialTextHasItsOwnThresholds)
{
    const Vtl::CPtr<Corvaine::ILanguageInfo> language = new Corvaine::ILanguageInfo;
    language->IsSpecialText = true;
    const auto page =
        Corvaine::IPageObjects::Create(new CPageContent({0, 0, 1000, 500}, resolution), {.LanguageInfo = language});
    // Halves that stay apart in other text, lines a point high and a pixel more, and two poor ones.
    const CLooseLines lines({lineAt(0, 0), lineAt(412, 0), {{0, 100, 400, 104}}, {{0, 200, 400, 205}},
        lineAt(0, 300, 428), lineAt(0, 400, 429)});
    // Other limits hold than for ordinary text with SaveAllText: c, 4 pixels high, goes although 2
    // were enough there, and e goes with 428 although 417 was enough. Blocks of one line come
    // before ab, though they lie lower.
    const auto blocks = CTextBlockBuilder(*page, {.SaveAllText = true}).BuildTextBlocks(lines.Get());
    EXPECT_EQ(describe(blocks, lines.Get()), "d f ab");
}

TEST(TextBlockBuilder, BlocksAreOfTheKindOfTheirLines)
{
    const CLooseLines lines({lineAt(0, 0), {.Rect = lineAt(0, 30).Rect, .IsInverted = true},
        {.Rect = lineAt(0, 60).Rect, .IsInverted = true, .IsVertical = true}});
    const auto blocks = CTextBlockBuilder(*makePage()).BuildTextBlocks(lines.Get());
    // The lines are only 10 pixels apart, so their kind alone separates them. The loop takes line
    // i for block i, which holds only for these three blocks in this order.
    ASSERT_EQ(describe(blocks, lines.Get()), "a b c");
    for (int i = 0; i < blocks.Size(); ++i) {
        EXPECT_EQ(blocks[i]->IsInverted(), lines.Get()[i]->IsInverted);
        EXPECT_EQ(blocks[i]->IsVertical(), lines.Get()[i]->IsVertical);
    }
}

TEST(TextBlockBuilder, BlockLeavesAPictureOut)
{
    const CLooseLines lines({lineAt(0, 0), lineAt(0, 30), {{0, 60, 200, 80}}, {{0, 90, 200, 110}}});
    const CSRect picture(250, 70, 400, 110);
    const auto blocks =
        CTextBlockBuilder(*makePage()).BuildTextBlocks(lines.Get(), {}, {CreateRegionFromSRects({picture})});
    ASSERT_EQ(blocks.Size(), 1);
    // The upper lines give the right edge 400 and the last one the bottom 110, so the rectangle
    // still covers the picture; only the region can leave it out.
    EXPECT_EQ(blocks[0]->GetRect(), CSRect(0, 0, 400, 110));
    EXPECT_FALSE(blocks[0]->GetRegion()->IntersectsRect(picture));
}

TEST(TextBlockBuilder, UsualHeightAndGap)
{
    // A gap of -1 means that none is usual. Without a fit line the height is 8 * 300 / 72 = 33.
    // Heights 20 and 26 differ by a factor of 1.3 and are alike; 27 makes it 1.35 and they are
    // not.
    const struct {
        const char* what;
        std::vector<CLooseLine> lines;
        int height, gap;
    } cases[] = {
        {"no good long line: 8 points", {{{0, 0, 80, 20}}, lineAt(0, 200, 511)}, 33, -1},
        {"gaps 10, 13 and 19", {lineAt(0, 0), lineAt(0, 30), lineAt(0, 63), lineAt(0, 102)}, 20, 13},
        {"gaps 10 and 14: only half are usual", {lineAt(0, 0), lineAt(0, 30), lineAt(0, 64)}, 20, -1},
        {"heights 20 and 26 are alike", {lineAt(0, 0), {{0, 30, 400, 56}}}, 26, 10},
        {"20 and 27 are not", {lineAt(0, 0), {{0, 30, 400, 57}}}, 27, -1},
        {"no columns in common", {lineAt(0, 0), lineAt(400, 30)}, 20, -1},
        {"a short line", {lineAt(0, 0), {{0, 30, 59, 50}}}, 20, -1},
    };
    for (const auto& [what, lines, height, gap] : cases) {
        const auto near = TextBlockBuilder::FindNearLines(CLooseLines(lines).Get(), 1, resolution);
        EXPECT_EQ(std::pair(near.LineHeight, near.InterlineGap), std::pair(height, gap)) << what;
    }
}
