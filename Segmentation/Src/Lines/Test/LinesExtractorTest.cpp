/*
 * Runs the whole extractor on small pages and checks what comes out: the lines, the drop caps, the
 * leftover fragments and the rejected strips. Most pages are put together from lines and single
 * fragments with known rectangles, and a few are drawn as print. The expected rectangles follow
 * from those inputs, so many tests are tables in which one coordinate decides. A rule that runs
 * through the tests is that each word that the extractor collects ends up in exactly one place,
 * and the random pages towards the end check it on a large scale.
 */
#include "Lines/Test/ExtractorPage.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Test/Canvas.h"
#include "Toolset/Test/DrawnPage.h"

#include <random>

using namespace Velmora;
using ::Test::CExtractorPage;
using ::Test::ExpectEachWordOnce;
using ::Test::RectsOfAll;

namespace {

using CRects = std::vector<CSRect>;

constexpr int noLine = -1;

// Looks for the very object, not for an equal rectangle. The answer is noLine if the word is a
// drop cap, left over or was never collected.
int findLineOf(const CExtractedLines& found, const CWordFragment* word)
{
    for (int i = 0; i < found.Lines.Size(); ++i) {
        if (std::ranges::count(found.Lines[i]->GetFragments(), Vtl::CPtr(word)) > 0)
            return i;
    }
    return noLine;
}

// The region is the full page, so nothing is left out because of its position.
CExtractedLines extractPage(const Corvaine::IPageObjects& page, const CLinesExtractorOptions& options = {})
{
    return CLinesExtractor(*Image::CreateRegion(page.GetContent()->GetPageRect()), page, options).Extract();
}

Vtl::CPtr<const CXObjectInfo> sourceOf(Vtl::CPtr<const CXObjectInfoItem> item)
{
    const Vtl::CPtr<CXObjectInfo> info = new CXObjectInfo;
    info->Items.Add(item);
    return info;
}

// Poor text, so that it makes no kernel. By default it stands before lines at 100, 130 and 160.
CExtractorPage::CWord addInitial(CExtractorPage& page, const CSRect& rect = {130, 100, 190, 180})
{
    return page.AddSolid(rect, 100, 0);
}

}

TEST(LinesExtractor, MakesALineOfEachRowOfWords)
{
    const auto page = Corvaine::IPageObjects::Create(::Test::DrawPage({
        "AAA BB   CCCC.      ",
        "                    ",
        "DDDD             EEE",
        "                    ",
        "     ###            ",
        "     ###            ",
        "                    ",
        "  FF GGG            ",
    }));
    const CExtractedLines found = extractPage(*page);
    // Each character is a cell of 10 by 10 pixels. DDDD and EEE make one line in spite of the 130
    // pixels between them, whereas the block of # is two rows high and is left over.
    EXPECT_EQ(RectsOfAll(found.Lines), (CRects{{0, 0, 137, 10}, {0, 20, 200, 30}, {20, 70, 80, 80}}));
    EXPECT_EQ(RectsOfAll(found.LeftoverFragments), (CRects{{50, 40, 80, 60}}));
    EXPECT_TRUE(found.RejectedStrips.empty());
}

TEST(LinesExtractor, CollectsTheWordsOfItsRegionAndInversion)
{
    CExtractorPage page;
    page.Region = Image::CreateRegion({100, 100, 500, 500});
    page.Region->SubtractRect({300, 300, 500, 500});
    page.Add({99, 99, 110, 110}, 0);   // one pixel out
    page.Add({98, 150, 110, 160}, 0);  // two
    page.Add({99, 200, 100, 210}, 0);  // only in the margin
    page.Add({290, 400, 310, 410}, 0); // into the notch
    page.AddWord({200, 200, 260, 220})->IsInverted = true;

    // A fragment may stick out of the region by one pixel, but some of it must lie inside. The
    // fragments that fail this, and the inverted word, aren't reported as leftovers either, since
    // they were never collected.
    const CExtractedLines dark = page.Extract();
    EXPECT_TRUE(dark.Lines.empty());
    EXPECT_EQ(RectsOfAll(dark.LeftoverFragments), (CRects{{99, 99, 110, 110}}));

    const CExtractedLines light = page.Extract({.IsInverted = true});
    ASSERT_EQ(RectsOfAll(light.Lines), (CRects{{200, 200, 260, 220}}));
    EXPECT_TRUE(light.Lines[0]->IsInverted());
    EXPECT_TRUE(light.LeftoverFragments.empty());

    // With an empty region even the fragments that were found before must be gone.
    page.Region = CreateEmptyRegion();
    EXPECT_TRUE(page.Extract().LeftoverFragments.empty());
}

TEST(LinesExtractor, WorksOnGivenWordsOnly)
{
    CExtractorPage page;
    page.AddLine(100);
    const auto word = page.AddWord({500, 100, 560, 120});
    // The words of the line at 100 are on the page but not in the list, so they appear neither in
    // a line nor among the leftovers.
    const CExtractedLines found = CLinesExtractor(*page.Region, *page.Create(), {}, {word}).Extract();
    EXPECT_EQ(RectsOfAll(found.Lines), (CRects{word->GetRect()}));
    EXPECT_TRUE(found.LeftoverFragments.empty());
}

// The line has the rows 100 to 120. A strip may take one row of it at either side, which shortens
// the range to 101 to 119, but a strip that takes two rows prevents the line.
TEST(LinesExtractor, KeepsOutOfExcludedStrips)
{
    const struct {
        const char* what;
        CIntervals strips, ranges;
    } cases[] = {
        {"between two", {{50, 100}, {120, 150}}, {{100, 120}}},
        {"one row in each is cut off", {{50, 101}, {119, 150}}, {{101, 119}}},
        {"two rows in the lower one", {{118, 150}}, {}},
        {"two rows in the upper one", {{50, 102}}, {}},
    };
    for (const auto& [what, strips, expected] : cases) {
        SCOPED_TRACE(what);
        CExtractorPage page;
        page.AddLine(100);
        CIntervals ranges;
        for (const auto& line : page.Extract({.ExcludedStrips = strips}).Lines)
            ranges.Add(line->GetRange());
        EXPECT_EQ(ranges, expected);
    }
}

TEST(LinesExtractor, GivesFragmentsToTheirLines)
{
    const struct {
        const char* what;
        CSRect rect;
        // A text quality of 0 also decides how the fragment is made: it then gets solid ink
        // instead of being added as a plain word.
        int textQuality, line;
        CLinesExtractorOptions options = {};
        const char* language = "en";
    } cases[] = {
        {"a good word far away", {900, 100, 950, 120}, 1024, 0},
        {"a poor word nearby", {459, 100, 500, 120}, 100, 0},
        {"a poor word three heights away", {460, 100, 500, 120}, 100, noLine},
        {"the same without a limit", {900, 100, 950, 120}, 100, 0, {.MaxFragmentDistance = 0}},
        {"an accent", {250, 90, 260, 96}, 0, 0},
        {"an accent too far up", {250, 85, 260, 91}, 0, noLine},
        {"but not in Vietnamese", {250, 85, 260, 91}, 0, 0, {}, "vi"},
        {"an accent behind an excluded strip", {250, 90, 260, 96}, 0, noLine, {.ExcludedStrips = {{50, 97}}}},
        {"a cedilla", {250, 122, 260, 128}, 0, 0},
        {"an accent of the second line", {250, 142, 260, 148}, 0, 1},
        {"a full stop", {404, 115, 409, 120}, 0, 0},
        {"a speck far behind the line", {450, 115, 455, 120}, 0, noLine},
        {"a superscript", {402, 82, 416, 104}, 100, 0},
        {"a superscript too far behind", {420, 82, 434, 104}, 100, noLine},
        {"an underscore", {300, 126, 320, 128}, 0, 0},
    };
    // The lines are 20 rows high and end at column 400, so three heights end at 460. A poor word
    // that begins at 459 is still attached and one at 460 isn't, unless MaxFragmentDistance is 0,
    // which lifts the limit.
    for (const auto& [what, rect, textQuality, line, options, language] : cases) {
        SCOPED_TRACE(what);
        CExtractorPage page;
        page.Language->Languages = {language};
        page.AddLine(100);
        page.AddLine(150);
        const auto word = textQuality > 0 ? page.Add(rect, textQuality) : page.AddSolid(rect, 0, 0);
        const CExtractedLines found = page.Extract(options);
        // The fragment may join a line or stay out, but in no case may it make a line of its own.
        EXPECT_EQ(found.Lines.Size(), 2);
        EXPECT_EQ(findLineOf(found, word), line);
    }
}

TEST(LinesExtractor, AttachesLargeNeighbours)
{
    CExtractorPage page;
    page.AddLine(100);
    // It begins 26 rows above the line, but ends at 113, within its rows.
    const auto word = page.Add({410, 74, 460, 113}, 600); // starts too high for a word of the line
    EXPECT_EQ(findLineOf(page.Extract(), word), 0);
}

TEST(LinesExtractor, FollowsLeadersButNeitherNoiseNorAcrossRules)
{
    const struct {
        const char* what;
        int step, ruleLeft, lineRight;
    } cases[] = {{"leader", 12, 0, 996}, {"up to a rule", 12, 500, 492}, {"too dense", 3, 0, 400}};
    for (const auto& [what, step, ruleLeft, lineRight] : cases) {
        SCOPED_TRACE(what);
        CExtractorPage page;
        page.AddLine(100);
        // The dots are 4 pixels wide. A step of 12 leaves gaps of 8, and the last dot ends exactly
        // at 996. With a step of 3 the dots overlap, which is the noise that must not extend the
        // line.
        for (int right = 408; right <= 996; right += step)
            page.AddSolid({right - 4, 116, right, 120}, 0);
        // A ruleLeft of 0 puts the rule left of the page, where it stops nothing. At 500 it covers
        // the columns 496 to 498, so the last dot before it is the one that ends at 492.
        page.Content->BlackSeparators[1]->Add(
            new CBlackSeparator({ruleLeft - 4, 50, ruleLeft - 2, 200}, true, CQuality::BestQuality));
        EXPECT_EQ(RectsOfAll(page.Extract().Lines), (CRects{{200, 100, lineRight, 120}}));
    }
}

TEST(LinesExtractor, RatesLinesDownByWhatCoversThem)
{
    const auto extractUnder = [](const CSRect& cover, bool isZone) {
        CExtractorPage page;
        page.AddLine(100);
        if (isZone)
            page.Content->InvertedZones->Add(new CInvertedZone(cover));
        else
            page.Add(cover, 0);
        return page.Extract();
    };
    // There are two reviews, and a zone counts twice in each.
    EXPECT_EQ(extractUnder({200, 20, 220, 200}, false).Lines[0]->GetQuality(), 1024);
    // The cover hides 100 of the 200 columns, and each of the two reviews halves the quality: 1024
    // / 2 / 2 = 256. The cover above hides just a tenth and costs nothing.
    EXPECT_EQ(extractUnder({200, 20, 300, 200}, false).Lines[0]->GetQuality(), 256);
    // A quarter of the line is covered and the factor 3/4 applies four times: 1024 * 81 / 256 =
    // 324.
    EXPECT_EQ(extractUnder({200, 20, 250, 200}, true).Lines[0]->GetQuality(), 324);

    // Nine tenths are covered. The line is given up, its rows become a rejected strip and its
    // words go back to the leftovers.
    const CExtractedLines hidden = extractUnder({200, 20, 380, 200}, false);
    EXPECT_TRUE(hidden.Lines.empty());
    EXPECT_EQ(hidden.RejectedStrips, (CIntervals{{100, 120}}));
    EXPECT_EQ(hidden.LeftoverFragments.Size(), 3);
}

TEST(LinesExtractor, SkipsThePositionCheckOnRoughGround)
{
    CExtractorPage page;
    // The lines span the columns 200 to 400. The first ground covers 151 of these 200, just over
    // three quarters, the second exactly 150, and the third covers them all but is of kind 1.
    for (const auto& [top, right, kind] : {std::tuple(100, 351, 2), {200, 350, 3}, {300, 400, 1}}) {
        page.AddLine(top);
        const Vtl::CPtr<CTextureArea> ground = new CTextureArea(CSRect(0, top, right, top + 20));
        ground->Kind = kind;
        page.Content->TextureAreas->Add(ground);
    }
    std::vector<bool> areOnTexture;
    for (const auto& line : page.Extract().Lines)
        areOnTexture.push_back(line->IsPositionCheckOff());
    EXPECT_EQ(areOnTexture, (std::vector{true, false, false}));
}

TEST(LinesExtractor, RejectsALineThatLeavesTheRegion)
{
    CExtractorPage page;
    page.AddLine(100);
    page.AddLine(150);
    // The hole runs through the columns 305 to 315 of the first line and ends at row 130, above
    // the second, which is therefore unaffected.
    page.Region->SubtractRect({305, 0, 315, 130});
    const CExtractedLines found = page.Extract();
    EXPECT_EQ(RectsOfAll(found.Lines), (CRects{{200, 150, 400, 170}}));
    EXPECT_EQ(found.RejectedStrips, (CIntervals{{100, 120}}));
}

TEST(LinesExtractor, FindsDropCaps)
{
    const struct {
        const char* what;
        CSRect letter;
        bool isSkipped, isDropCap;
    } cases[] = {
        {"three lines high", {130, 100, 190, 180}, false, true},
        {"not asked for", {130, 100, 190, 180}, true, false},
        {"only twice as high as small letters", {150, 110, 190, 150}, false, false},
        {"far left", {50, 100, 110, 180}, false, false},
        {"behind the lines", {410, 100, 470, 180}, false, false},
    };
    // The letter of the first case ends at 180 with the third line and stands 10 pixels before the
    // lines. The others break one condition each: the option, the height of 40 rows against 20,
    // the distance of 90 pixels, or the side.
    for (const auto& [what, letter, isSkipped, isDropCap] : cases) {
        SCOPED_TRACE(what);
        CExtractorPage page;
        for (const int top : {100, 130, 160, 190})
            page.AddLine(top);
        addInitial(page, letter);
        const CExtractedLines found = page.Extract({.SkipDropCaps = isSkipped});
        EXPECT_EQ(found.Lines.Size(), 4);
        EXPECT_EQ(RectsOfAll(found.DropCaps), isDropCap ? CRects{letter} : CRects{});
        // A letter that isn't accepted as a drop cap must still turn up somewhere else.
        ExpectEachWordOnce(*page.Content->WordFragments, found);
    }
}

TEST(LinesExtractor, KeepsTheBetterOfTwoDropCapsInTheSameRows)
{
    CExtractorPage page;
    for (const int top : {100, 130, 160, 190})
        page.AddLine(top);
    // This one is higher and reaches down to the fourth line, but leaves 50 pixels to the lines.
    // The other leaves 5. They share rows, so one of them has to give way, and the nearer one is
    // kept.
    const auto further = addInitial(page, {110, 100, 150, 210});
    const auto nearer = addInitial(page, {155, 101, 195, 180});
    const CExtractedLines found = page.Extract();
    EXPECT_EQ(RectsOfAll(found.DropCaps), (CRects{nearer->GetRect()}));
    EXPECT_EQ(RectsOfAll(found.LeftoverFragments), (CRects{further->GetRect()}));
}

TEST(LinesExtractor, ExtractsRejectedRowsBesideADropCapAgainWithoutTheWordsOfLines)
{
    CExtractorPage page;
    page.AddLine(100);
    page.AddLine(160);
    addInitial(page);
    // A word left of the letter draws the second line across a hole of the region. The strip that it leaves holds an
    // accent of the third line.
    page.Region->SubtractRect({100, 125, 110, 155});
    page.AddWord({20, 130, 90, 150});
    // The kernel ends at 150, like the word at the far left, so the two fall into one line at
    // first. The rectangle goes on to 159 and overlaps the rows of the accent, 153 to 158.
    page.AddWord({320, 130, 400, 159})->KernelEnd = 150;
    const auto accent = page.AddSolid({250, 153, 260, 158}, 0);

    const CExtractedLines found = page.Extract();
    // The second line now begins at 320, beside the letter, so it no longer crosses the hole. The
    // third begins at 153 instead of 160 because it has got its accent.
    EXPECT_EQ(RectsOfAll(found.Lines), (CRects{{200, 100, 400, 120}, {320, 130, 400, 159}, {200, 153, 400, 180}}));
    EXPECT_EQ(findLineOf(found, accent), 2);
    EXPECT_EQ(RectsOfAll(found.LeftoverFragments), (CRects{{20, 130, 90, 150}}));
    // The rows that were rejected at first have given a line in the end, so they must not be
    // reported any more.
    EXPECT_TRUE(found.RejectedStrips.empty());
    ExpectEachWordOnce(*page.Content->WordFragments, found);
}

TEST(LinesExtractor, KeepsASourceDocumentsInitialOutOfTheKernels)
{
    CExtractorPage page;
    page.Language->TextType = Corvaine::TT_Source;
    for (const int top : {100, 130, 160})
        page.AddLine(top);
    const Vtl::CPtr<CXTextRunObjectInfo> letter = new CXTextRunObjectInfo;
    letter->To = 1;
    // It is a good word with a kernel of its own. If that counted, it would cover the rows 100 to
    // 180 and run the three lines together.
    page.AddWord({130, 100, 190, 180})->XInfo = sourceOf(letter);
    // Nothing can split it, and it is not lost either.
    page.Add({410, 100, 420, 180}, 0)->XInfo = sourceOf(letter);

    const CExtractedLines found = page.Extract();
    EXPECT_EQ(found.Lines.Size(), 3);
    EXPECT_EQ(found.DropCaps.Size(), 1);
    // The second tall fragment stands behind the lines, so it is no initial. It must be among the
    // leftovers instead of vanishing.
    EXPECT_EQ(RectsOfAll(found.LeftoverFragments), (CRects{{410, 100, 420, 180}}));
}

TEST(LinesExtractor, AbsorbsUnderlines)
{
    const struct {
        const char* what;
        CSRect rule, line;
        bool isSkipped = false, isCrossed = false;
    } cases[] = {
        {"under the words", {200, 123, 400, 125}, {200, 100, 400, 125}},
        {"a blank to fill in", {410, 119, 600, 121}, {200, 100, 600, 121}},
        {"not asked for", {200, 123, 400, 125}, {200, 100, 400, 120}, true},
        {"of a grid", {410, 119, 600, 121}, {200, 100, 400, 120}, false, true},
        {"too far below", {200, 128, 400, 130}, {200, 100, 400, 120}},
        {"out of the region", {410, 119, 900, 121}, {200, 100, 400, 120}},
    };
    // An accepted rule extends the rectangle of the line: one at 123 to 125 moves the bottom from
    // 120 to 125, and a blank behind the words moves the right edge to 600. A rule that begins 8
    // rows below the line is ignored.
    for (const auto& [what, rect, line, isSkipped, isCrossed] : cases) {
        SCOPED_TRACE(what);
        CExtractorPage page;
        // Narrower than the page, so that the rule that ends at 900 leaves the region.
        page.Region = Image::CreateRegion({0, 0, 800, 600});
        page.AddLine(100);
        const Vtl::CPtr<CBlackSeparator> rule = new CBlackSeparator(rect, false, CQuality::BestQuality);
        rule->RasterInfo = CExtractorPage::SolidInk(rect);
        // Index 0 holds the horizontal separators and index 1 the vertical ones. The vertical rule
        // that is added for a crossing meets the right end of this one.
        page.Content->BlackSeparators[0]->Add(rule);
        if (isCrossed)
            page.Content->BlackSeparators[1]->Add(
                new CBlackSeparator({598, 50, 600, 200}, true, CQuality::BestQuality));
        EXPECT_EQ(RectsOfAll(page.Extract({.SkipUnderlines = isSkipped}).Lines), (CRects{line}));
    }
}

TEST(LinesExtractor, AbsorbsADottedColumnIfEachDotHasItsLine)
{
    const struct {
        const char* what;
        std::vector<int> dotTops, lineLefts;
    } cases[] = {
        {"one before each", {168, 108, 138}, {180, 180, 180}},
        {"a line without", {108, 168}, {180, 200, 180}},
        {"one between lines", {108, 123, 168}, {200, 200, 200}},
        {"two before one line", {102, 112, 168}, {200, 200, 200}},
    };
    // The dots are taken all together or not at all. One between two lines, or a second one before
    // the same line, keeps even the other dots out. A line without a dot does no harm and simply
    // begins at 200.
    for (const auto& [what, dotTops, lineLefts] : cases) {
        SCOPED_TRACE(what);
        CExtractorPage page;
        for (const int top : {100, 130, 160})
            page.AddLine(top);
        const Vtl::CPtr<CRasterComponents> dots = new CRasterComponents;
        // The tops are deliberately not sorted in the first case, so the match can't depend on the
        // order of the dots.
        for (const int top : dotTops)
            dots->Add(CExtractorPage::SolidInk({180, top, 185, top + 5})->Components[0]);
        const Vtl::CPtr<CDottedSeparator> column = new CDottedSeparator(GetBoundingRect(*dots), true, CQuality(1024));
        column->Dots = dots;
        page.Content->DottedSeparators[1]->Add(column);

        std::vector<int> lefts;
        for (const auto& line : page.Extract().Lines)
            lefts.push_back(line->GetRect().left);
        EXPECT_EQ(lefts, lineLefts);
    }
}

TEST(LinesExtractor, AttachesALoneDrawnBullet)
{
    CExtractorPage page;
    page.Language->TextType = Corvaine::TT_Source;
    page.AddLine(100);
    const auto bullet = page.Add({130, 105, 140, 115}, 0);
    bullet->XInfo = sourceOf(new CXVectorImageObjectInfo);
    EXPECT_EQ(findLineOf(page.Extract(), bullet), 0);
    // A second fragment between the bullet and the line means that the bullet is no longer alone.
    // The same page is extracted again, so this must come after the first check.
    page.Add({145, 105, 155, 115}, 0);
    EXPECT_EQ(findLineOf(page.Extract(), bullet), noLine);
}

TEST(LinesExtractor, MakesLinesOfCjkNumerals)
{
    const struct {
        const char* what;
        CRects strokes;
        int numeralLines;
        const char* language = "zh";
    } cases[] = {
        {"two", {{200, 152, 218, 155}, {200, 163, 218, 166}}, 1},
        {"not in English", {{200, 152, 218, 155}, {200, 163, 218, 166}}, 0, "en"},
        {"a dash", {{200, 158, 218, 161}}, 0},
        {"one, one", {{200, 158, 218, 161}, {222, 157, 240, 163}}, 1},
        {"dashes far apart", {{200, 158, 218, 161}, {260, 157, 278, 163}}, 0},
    };
    // One stroke alone could be a dash and makes no line. Two strokes do if they lie one above the
    // other or side by side with 4 pixels between them, but not with 42.
    for (const auto& [what, strokes, numeralLines, language] : cases) {
        SCOPED_TRACE(what);
        CExtractorPage page;
        page.Language->Languages = {language};
        page.AddLine(100);
        for (const CSRect& stroke : strokes)
            page.AddSolid(stroke, 0, 0);
        const CExtractedLines found = page.Extract();
        // Stops the case here if the number is wrong, since the next check reads the last line.
        // Without numerals that is the ordinary line at 100.
        ASSERT_EQ(found.Lines.Size(), 1 + numeralLines);
        EXPECT_EQ(found.Lines.back()->IsNumeralLine(), numeralLines > 0);
        EXPECT_EQ(found.LeftoverFragments.empty(), numeralLines > 0);
    }
}

TEST(LinesExtractor, ExtractsASingleLine)
{
    CExtractorPage page;
    page.AddLine(100);
    page.Add({700, 300, 750, 350}, 0);
    const CExtractedLines one = CLinesExtractor(*page.Region, *page.Create()).ExtractSingleLine();
    EXPECT_EQ(RectsOfAll(one.Lines), (CRects{{200, 100, 400, 120}}));
    EXPECT_EQ(one.LeftoverFragments.Size(), 1);

    // A second line makes the question ambiguous, and the answer is then no line at all rather
    // than one of the two.
    page.AddLine(150);
    EXPECT_TRUE(CLinesExtractor(*page.Region, *page.Create()).ExtractSingleLine().Lines.empty());
}

TEST(LinesExtractor, DissolvesNestedLines)
{
    const struct {
        const char* what;
        CIntervals rows, kept; // the ranges are the last rows of each
    } cases[] = {
        {"overlapping", {{0, 30}, {20, 50}}, {{0, 30}, {20, 50}}},
        {"the upper one inside", {{10, 30}, {10, 50}}, {{10, 50}}},
        {"two inside the last", {{10, 20}, {30, 40}, {0, 50}}, {{0, 50}}},
    };
    // Being inside includes a shared edge, as with 10 to 30 in 10 to 50, while 0 to 30 and 20 to
    // 50 merely overlap and both stay.
    for (const auto& [what, rows, kept] : cases) {
        SCOPED_TRACE(what);
        CExtractorPage page;
        const auto objects = page.Create();
        CExtractedLines extracted;
        for (const CSInterval extent : rows) {
            const auto line = CLineDocumentModelObject::Create(objects);
            // The word from 0 to 30 gets the range 25 to 30. The ranges within a case never
            // overlap, so only the rectangles tell that a line is nested.
            line->SetVertRange(extent.end - 5, extent.end);
            line->AddFragment(page.AddWord({0, extent.start, 50, extent.end}));
            line->Calculate();
            extracted.Lines.Add(line);
        }
        RemoveNestedLines(extracted);
        CIntervals left;
        for (const auto& line : extracted.Lines)
            left.Add(GetRows(line->GetRect()));
        EXPECT_EQ(left, kept);
        // The words of a dissolved line must not disappear with it.
        ExpectEachWordOnce(*page.Content->WordFragments, extracted);
    }
}

TEST(LinesExtractor, ReadsPrintWithADropCap)
{
    ::Test::CCanvas canvas(300, 150, 300);
    // The letter stands on the base line at 54 points. That is also the third line of the short
    // column, with base lines at 30, 42 and 54. The five full lines follow from 66 on, which makes
    // 8.
    canvas.DrawText(14, 54, "H", {.Size = 44});
    canvas.DrawColumn(50, 280, 30, 3, 12);
    canvas.DrawColumn(20, 280, 66, 5, 12);
    const CExtractedLines found = extractPage(*Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite)));
    EXPECT_EQ(found.Lines.Size(), 8);
    EXPECT_EQ(found.DropCaps.Size(), 1);
    EXPECT_EQ(RectsOfAll(found.LeftoverFragments), CRects{});
}

TEST(LinesExtractor, LosesNothingOfBlottedPrint)
{
    // A fixed seed, so that a page that fails can be drawn again. The trace gives its number.
    std::mt19937 random(1);
    int splitCount = 0;
    for (int i = 0; i < 20; ++i) {
        SCOPED_TRACE(i);
        ::Test::CCanvas canvas(220, 150, 200);
        canvas.DrawText(14, 50, "H", {.Size = 40});
        canvas.DrawColumn(48, 200, 28, 10, 10 + i % 3);
        for (int blot = 0; blot < 3 * i; ++blot) {
            const double x = 20 + random() % 180, y = 20 + random() % 110;
            canvas.Fill(x, y, x + 0.5 + random() % 2, y + 1 + random() % 14);
        }
        const auto page = Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite));
        splitCount += ExpectEachWordOnce(*page->GetContent()->WordFragments, extractPage(*page));
    }
    // Proves that the pages really make the extractor split words. Without enough splits the loop
    // would pass but say little.
    EXPECT_GT(splitCount, 20);
}

TEST(LinesExtractor, LosesNothingOfAnyHeapOfFragments)
{
    std::mt19937 random(2);
    // From 0 to limit - 1. The limit must not be 0.
    const auto upTo = [&](int limit) { return static_cast<int>(random() % limit); };
    for (int i = 0; i < 300; ++i) {
        SCOPED_TRACE(i);
        CExtractorPage page({0, 0, 600, 600});
        // The languages change with a period of 3 and the text type with one of 5, so each
        // language meets both types.
        page.Language->Languages = {std::array{"en", "zh", "ar"}[i % 3]};
        page.Language->TextType = i % 5 == 0 ? Corvaine::TT_Source : Corvaine::TT_Image;
        // The lines are 20 rows high and at least 22 apart, so they don't overlap one another. The
        // fragments below may overlap anything.
        for (int top = 20; top < 500; top += 22 + upTo(40))
            page.AddLine(top);
        for (int j = upTo(120); j > 0; --j) {
            const int left = upTo(500), top = upTo(500), size = std::array{6, 22, 90}[upTo(3)];
            // Half of the fragments are at most 6 rows high whatever their width, which gives
            // strokes and specks besides blocks.
            const CSRect rect(left, top, left + 1 + upTo(size), top + 1 + upTo(upTo(2) ? size : 6));
            upTo(12) == 0 ? page.AddWord(rect) : page.AddSolid(rect, upTo(2) * upTo(300), upTo(2) * 1024);
        }
        const CExtractedLines found = page.Extract();
        // No word may be split here, so each must come out whole and just once.
        EXPECT_EQ(ExpectEachWordOnce(*page.Content->WordFragments, found), 0);
        // Callers can rely on these orders: lines by their bottom, strips by their start, drop
        // caps and leftovers by top and then left.
        EXPECT_TRUE(std::ranges::is_sorted(found.Lines, {}, &CLineDocumentModelObject::GetBottom));
        EXPECT_TRUE(std::ranges::is_sorted(found.DropCaps, ByTopThenLeft));
        EXPECT_TRUE(std::ranges::is_sorted(found.RejectedStrips, {}, &CSInterval::start));
        EXPECT_TRUE(std::ranges::is_sorted(found.LeftoverFragments, ByTopThenLeft));
    }
}

TEST(LinesExtractor, TakesThousandsOfLinesDownToTheLastRow)
{
    // The height is the largest signed 16-bit number, and the first word ends exactly there, so a
    // row computed beyond the end would overflow in that type.
    CExtractorPage page({0, 0, 200, 32767});
    // The words are added from the bottom up, 4 rows high with 2 blank rows between them, so the
    // order of the input can't stand in for sorting.
    for (int i = 0; i < 5000; ++i)
        page.AddWord({10, 32763 - 6 * i, 100, 32767 - 6 * i});
    EXPECT_EQ(page.Extract().Lines.Size(), 5000);
}
