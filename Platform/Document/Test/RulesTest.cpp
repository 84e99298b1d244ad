#include "Platform/Document/Test/DrawnInk.h"
#include "Platform/Language/LanguageGroup.h"
#include "Toolset/Test/Canvas.h"

#include <gtest/gtest.h>
#include <random>

using namespace Velmora;
using Test::CInkPage;

static std::vector<CSRect> findRules(const CInkPage& page, bool isVertical)
{
    std::vector<CSRect> rects;
    for (const PageObjects::CRule& rule : page.Rules.Rules)
        if (rule.IsVertical == isVertical)
            rects.push_back(rule.Component->GetRect());
    return rects;
}

// All sizes are points.
TEST(Rules, Find)
{
    const struct {
        const char* what;
        std::vector<CSRect> ink, rules;
    } cases[] = {
        {"24 points are a rule", {{10, 10, 34, 11}}, {{10, 10, 34, 11}}},
        {"23 are a dash", {{10, 10, 33, 11}}, {}},
        {"8 times as long as thick", {{10, 10, 58, 16}, {10, 30, 57, 36}}, {{10, 10, 58, 16}}},
        {"a bar", {{10, 10, 90, 17}}, {}},
        {"a break of 3 points doesn't matter", {{10, 10, 40, 12}, {43, 10, 80, 12}}, {{10, 10, 80, 12}}},
        {"a gap", {{10, 10, 40, 12}, {44, 10, 80, 12}}, {{10, 10, 40, 12}, {44, 10, 80, 12}}},
        {"it slants", {{10, 10, 40, 11}, {40, 11, 70, 12}, {70, 12, 95, 13}}, {{10, 10, 95, 13}}},
        {"it slants on behind a break", {{10, 10, 30, 11}, {30, 11, 45, 12}, {45, 12, 60, 13}, {62, 13, 95, 14}},
            {{10, 10, 95, 14}}},
        {"frames of two lines of text", {{10, 10, 90, 12}, {10, 22, 90, 24}, {10, 25, 90, 27}, {10, 37, 90, 39}},
            {{10, 10, 90, 12}, {10, 22, 90, 24}, {10, 25, 90, 27}, {10, 37, 90, 39}}},
        {"edge of an area with texture", {{10, 10, 90, 11}, {10, 12, 90, 13}, {10, 14, 90, 15}, {10, 16, 90, 17}}, {}},
        {"three streaks side by side", {{10, 10, 90, 11}, {10, 12, 90, 13}, {10, 14, 90, 15}}, {}},
        {"close under text", {{10, 12, 60, 19}, {10, 20, 90, 21}}, {{10, 20, 90, 21}}},
        {"stroke of a large letter", {{10, 10, 40, 13}, {10, 13, 13, 37}, {10, 37, 40, 40}}, {}},
        {"a word whose letters touch",
            {{10, 10, 70, 12}, {10, 12, 22, 13}, {23, 12, 38, 13}, {39, 12, 54, 13}, {55, 12, 70, 13},
                {10, 13, 70, 15}},
            {}},
        {"edge of a picture",
            {{10, 10, 90, 12}, {10, 12, 18, 48}, {30, 12, 38, 48}, {50, 12, 58, 48}, {70, 12, 78, 48}}, {}},
    };
    for (const auto& [what, ink, rules] : cases) {
        SCOPED_TRACE(what);
        EXPECT_EQ(findRules(CInkPage(100, 50, ink), false), rules);

        const auto transposed = [](std::vector<CSRect> rects) {
            for (CSRect& rect : rects)
                rect = CSRect(rect.top, rect.left, rect.bottom, rect.right);
            return rects;
        };
        EXPECT_EQ(findRules(CInkPage(50, 100, transposed(ink)), true), transposed(rules));
    }
}

TEST(Rules, LettersTouchAnUnderlineFromBothSides)
{
    const CSRect underline(10, 20, 290, 22);
    std::vector<CSRect> ink = {underline};
    for (int x = 14; x < 286; x += 6) {
        ink.emplace_back(x, 8, x + 2, 20);
        ink.emplace_back(x, 22, x + 2, 34);
    }
    EXPECT_EQ(findRules(CInkPage(300, 50, ink), false), (std::vector<CSRect>{underline}));
}

TEST(Rules, BarsOfABarcodeAreNone)
{
    const auto drawBars = [](int count, int step) {
        std::vector<CSRect> bars;
        for (int i = 0; i < count; ++i)
            bars.emplace_back(10 + i * step, 10, 11 + i * step + i % 2, 40);
        return bars;
    };
    EXPECT_TRUE(findRules(CInkPage(200, 50, drawBars(12, 5)), true).empty());
    EXPECT_EQ(findRules(CInkPage(200, 50, drawBars(6, 5)), true).size(), 6);
    EXPECT_EQ(findRules(CInkPage(200, 50, drawBars(12, 8)), true).size(), 12); // small print fits in between
}

// Over a table. One with a word in it is a heading.
TEST(Rules, LongBars)
{
    const CSRect bar(10, 10, 370, 25);
    EXPECT_EQ(findRules(CInkPage(400, 50, {bar}), false), (std::vector<CSRect>{bar}));
    EXPECT_TRUE(findRules(CInkPage(400, 50, {{10, 10, 330, 25}}), false).empty());
    const CSRect above(10, 10, 370, 13), below(10, 22, 370, 25), left(10, 13, 190, 22), right(195, 13, 370, 22);
    EXPECT_TRUE(findRules(CInkPage(400, 50, {above, below, left, right}), false).empty());
}

// The short rule between two cells of a table has no arms.
TEST(Rules, BracketsOfFormulasAreLetters)
{
    const CSRect stem(20, 10, 21, 40), upperArm(20, 10, 25, 11), lowerArm(20, 39, 25, 40);
    EXPECT_TRUE(findRules(CInkPage(50, 50, {stem, upperArm, lowerArm}), true).empty());
    EXPECT_EQ(findRules(CInkPage(50, 50, {stem, upperArm}), true).size(), 1);
    EXPECT_EQ(findRules(CInkPage(50, 50, {stem}), true).size(), 1);

    // Round ones bend to one side at both ends.
    const CSRect middle(20, 10, 21, 40), upperEnd(21, 5, 24, 11), lowerEnd(21, 39, 24, 45);
    EXPECT_TRUE(findRules(CInkPage(50, 50, {middle, upperEnd, lowerEnd}), true).empty());
    EXPECT_EQ(findRules(CInkPage(50, 50, {middle, upperEnd}), true).size(), 1);
}

// As the first letters of "lln", set as high as a short rule. Beside small print there is a rule.
TEST(Rules, StemsOfLargeLettersAreNone)
{
    const CSRect first(10, 10, 13, 40), second(20, 10, 23, 40);
    const std::vector<CSRect> letter = {{30, 20, 33, 40}, {33, 20, 43, 23}, {43, 20, 46, 40}};
    const std::vector<CSRect> smallLetter = {{30, 30, 31, 40}, {31, 30, 37, 31}, {37, 30, 38, 40}};
    const auto countRules = [&](std::vector<CSRect> ink) {
        ink.insert(ink.end(), {first, second});
        return findRules(CInkPage(60, 50, ink), true).size();
    };
    EXPECT_EQ(countRules(letter), 0);
    EXPECT_EQ(countRules(smallLetter), 2);
}

// In the head of a table over a double rule each piece is as high as its row.
TEST(Rules, ShortOnesLeadFromRuleToRule)
{
    const CSRect above(10, 10, 90, 11), below(10, 24, 90, 25), between(50, 11, 51, 24), letter(30, 13, 31, 22);
    EXPECT_EQ(findRules(CInkPage(100, 50, {above, below, between, letter}), true), (std::vector<CSRect>{between}));
    EXPECT_TRUE(findRules(CInkPage(100, 50, {above, between}), true).empty());
}

TEST(Rules, ArabicLettersRunOnAlongTheLine)
{
    const CInkPage page(100, 90, {{10, 10, 81, 12}, {10, 20, 82, 22}, {10, 30, 12, 60}}, Glossaro::LG_Arabic);
    EXPECT_EQ(findRules(page, false), (std::vector<CSRect>{{10, 20, 82, 22}}));
    EXPECT_EQ(findRules(page, true), (std::vector<CSRect>{{10, 30, 12, 60}}));
}

// The letters of each word hang from a line, which goes on in the next word.
TEST(Rules, HeadLinesOfDevanagariAreNone)
{
    std::vector<CSRect> ink;
    for (const int word : {10, 32, 54, 76}) {
        ink.emplace_back(word, 10, word + 20, 11);
        for (int stem = word + 2; stem < word + 20; stem += 4)
            ink.emplace_back(stem, 11, stem + 1, 17);
    }
    EXPECT_TRUE(findRules(CInkPage(110, 30, ink), false).empty());
}

// A letter that crosses a rule keeps its ink, a serif included. It loses a pixel on each side where it would touch the
// rule's. The rule keeps its rough edge, also where that begins at the letter.
TEST(Rules, LetterOnRule)
{
    const CSRect serif(29, 19, 30, 20), roughEdge(34, 19, 37, 20);
    const CInkPage page(100, 50, {{10, 20, 90, 22}, {30, 10, 34, 30}, serif, roughEdge, {60, 12, 70, 20}});
    ASSERT_EQ(findRules(page, false), (std::vector<CSRect>{{10, 19, 90, 22}}));
    const CRasterComponent& rule = *page.Rules.Rules[0].Component;
    EXPECT_EQ(rule.BlackPixels, 2 * (80 - 4 - 10) + 2);
    EXPECT_EQ(rule.HorzRuns, 2 * 3 + 1);

    ASSERT_EQ(page.Ink.Components.Size(), 2);
    EXPECT_EQ(page.Ink.Components[0]->GetRect(), CSRect(29, 10, 34, 30));
    EXPECT_EQ(page.Ink.Components[0]->BlackPixels, 4 * 20 - 2 * 2 + 1);
    EXPECT_EQ(page.Ink.Components[1]->GetRect(), CSRect(60, 12, 70, 22));
}

// The ink where two rules cross is the horizontal one's. Nothing else is left of a frame, rough edges included.
TEST(Rules, Frame)
{
    const CInkPage page(100, 70,
        {{10, 10, 90, 12}, {10, 50, 90, 52}, {10, 10, 12, 52}, {88, 10, 90, 52}, {48, 5, 50, 60}, {20, 9, 27, 10},
            {60, 52, 64, 53}, {50, 30, 51, 33}});
    EXPECT_EQ(findRules(page, false), (std::vector<CSRect>{{10, 9, 90, 12}, {10, 50, 90, 53}}));
    EXPECT_EQ(findRules(page, true), (std::vector<CSRect>{{48, 5, 51, 60}, {10, 12, 12, 50}, {88, 12, 90, 50}}));
    EXPECT_TRUE(page.Ink.Components.empty());
    EXPECT_EQ(page.Rules.Rules[0].Component->BlackPixels, 80 * 2 + 7);

    // Its columns go on in the horizontal rules, but that ink isn't its own.
    const CRasterComponent& side = *page.Rules.Rules[3].Component;
    EXPECT_EQ(side.GetRect(), CSRect(10, 12, 12, 50));
    EXPECT_EQ(side.VertRuns, 2);
    EXPECT_EQ(side.MaxVertRun, 50 - 12);
}

// It hangs together with the frame, which has it on its inside for a while.
TEST(Rules, FrameAroundDarkHeader)
{
    const CInkPage page(
        200, 160, {{10, 10, 190, 12}, {10, 148, 190, 150}, {10, 10, 12, 150}, {188, 10, 190, 150}, {12, 12, 70, 40}});
    EXPECT_EQ(findRules(page, false), (std::vector<CSRect>{{10, 10, 190, 12}, {10, 148, 190, 150}}));
    EXPECT_EQ(findRules(page, true), (std::vector<CSRect>{{10, 12, 12, 148}, {188, 12, 190, 148}}));
    ASSERT_EQ(page.Ink.Components.Size(), 1);
    EXPECT_EQ(page.Ink.Components[0]->GetRect(), CSRect(13, 12, 70, 40));

    const CInkPage smallTable(200, 90, {{10, 10, 190, 30}, {10, 78, 190, 80}, {10, 30, 12, 78}, {188, 30, 190, 78}});
    EXPECT_EQ(findRules(smallTable, false), (std::vector<CSRect>{{10, 78, 190, 80}}));
    EXPECT_EQ(findRules(smallTable, true), (std::vector<CSRect>{{10, 10, 12, 78}, {188, 10, 190, 78}}));

    // Nearly half of the rule in its first row lies in the header.
    const CInkPage form(200, 140,
        {{10, 10, 190, 30}, {10, 55, 190, 56}, {10, 128, 190, 130}, {10, 30, 12, 128}, {98, 30, 100, 55},
            {188, 30, 190, 128}});
    EXPECT_EQ(findRules(form, true), (std::vector<CSRect>{{10, 10, 12, 128}, {98, 10, 100, 55}, {188, 10, 190, 128}}));

    const CInkPage highHeader(
        200, 120, {{10, 10, 190, 40}, {10, 108, 190, 110}, {10, 40, 12, 108}, {98, 40, 100, 108}, {188, 40, 190, 108}});
    EXPECT_EQ(
        findRules(highHeader, true), (std::vector<CSRect>{{10, 10, 12, 108}, {98, 10, 100, 108}, {188, 10, 190, 108}}));
}

// On the whole the rules of a wide head and the dark cell in it are no thicker than a rule.
TEST(Rules, DarkCellBetweenRules)
{
    const CInkPage page(
        400, 90, {{10, 10, 390, 11}, {10, 30, 390, 31}, {170, 11, 200, 30}, {170, 31, 171, 80}, {199, 31, 200, 80}});
    EXPECT_EQ(findRules(page, false), (std::vector<CSRect>{{10, 10, 390, 11}, {10, 30, 390, 31}}));
    EXPECT_EQ(findRules(page, true), (std::vector<CSRect>{{170, 11, 171, 80}, {199, 11, 200, 80}}));
}

// A rule that is worn hollow, and one that ends in it.
TEST(Rules, WhiteStaysWhite)
{
    const CInkPage page(100, 60, {{10, 40, 90, 41}, {10, 41, 20, 42}, {10, 42, 90, 43}, {50, 10, 52, 41}});
    ASSERT_EQ(page.Rules.Rules.Size(), 2);
    const PageObjects::CInkRows added = Subtract(page.Ink.Ink.Rows, PageObjects::ReadInk(*page.Page.BlackWhite));
    EXPECT_EQ(added.Size(), added.Height()); // nothing but the ends of rows
}

// A noisy scan of a table with dark cells. Rules that run along the cells are crossed by others that end there.
TEST(Rules, NoTwoOwnTheSameInk)
{
    constexpr unsigned seed = 236; // with most others no rule ends so
    std::mt19937 random(seed);
    ::Test::CCanvas canvas(300, 200, 300);
    for (int y = 20; y <= 180; y += 10)
        canvas.Fill(20, y, 280, y + 0.7);
    for (int x = 20; x <= 280; x += 52)
        canvas.Fill(x, 20, x + 0.7, 180);
    for (int y = 20; y < 180; y += 10)
        for (int x = 20; x < 280; x += 52)
            if (random() % 3 == 0)
                canvas.Fill(x, y, x + 52, y + 10);
    canvas.Turn(-0.6);
    canvas.Blur();
    canvas.AddNoise(60, seed);

    PageObjects::CPage page{canvas.GetImage(Image::IT_BlackWhite), nullptr};
    page.HasSteps = true;
    const PageObjects::CFoundRules rules =
        FindRules(page, PageObjects::CPageInk(PageObjects::ReadInk(*page.BlackWhite)));
    ASSERT_FALSE(rules.Rules.empty());
    for (int y = 0; y < rules.Vertical.Rows.Height(); ++y)
        for (const CSInterval* run = rules.Vertical.Rows.Row(y); !Image::IsEndOfRuns(*run); ++run)
            EXPECT_EQ(rules.Horizontal.Rows.FindRun(y, run->start, run->end), -1);
}
