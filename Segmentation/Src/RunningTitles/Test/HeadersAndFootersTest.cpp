/*
 * Checks how headers and footers are found, on small made-up pages, and the parts of that search
 * by themselves. Pages are either drawn as text, where a character stands for 10 by 10 pixels, or
 * put together from rectangles where single pixels matter. Both kinds go through makeArea, which
 * builds the lines, and the rectangles found are compared with the expected ones. The last tests
 * skip the search and try out the dropping of frames, the growth of one title line by line, and
 * the bounds for object sizes.
 */
#include "Platform/Vantle/Registry.h"
#include "RunningTitles/Hypotheses/ObjectSizeQuality.h"
#include "RunningTitles/Hypotheses/RunningTitleHypothesesFinder.h"
#include "RunningTitles/Hypotheses/TitleGrower.h"
#include "Toolset/Test/DrawnPage.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;
using CRects = std::vector<CSRect>;

namespace {

// With lines of all words on the page; none crosses a rule.
CRunningTitlesArea makeArea(const CPagePtr& page, const CSeparatorsBoxes& boxes = {})
{
    // The region is the whole page, so the edges of the page are those where titles are looked
    // for.
    CDocumentModelContext context;
    context.PageObjects = page;
    context.SetRegion(page->GetAreaRegion());
    CWords words;
    for (const auto& word : *page->GetContent()->WordFragments) {
        if (word->TextQuality > 0)
            words.Add(&*word);
    }
    // Only vertical rules can part words of a horizontal line, so the horizontal ones aren't
    // handed over.
    CObstacles rules;
    for (const auto& rule : *page->GetContent()->BlackSeparators[true])
        rules.Add(&*rule);
    return {
        context, Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")->BuildLines(words, rules), boxes};
}

// A page whose body goes on like its last two rows.
std::vector<std::string> fill(std::vector<std::string> page)
{
    // Repeating the row before the last makes the last two rows alternate. The page needs two rows
    // to begin with and ends up 20 rows, or 200 pixels, high.
    while (page.size() < 20)
        page.push_back(page[page.size() - 2]);
    return page;
}

CHeadersAndFooters find(const std::vector<std::string>& page)
{
    return FindHeadersAndFooters(makeArea(Corvaine::IPageObjects::Create(DrawPage(page))));
}

}

TEST(HeadersAndFooters, Find)
{
    // Columns and rows times 10 give the rectangles: "AAAAA BBBB" after four blanks is {40, 0,
    // 140, 10}. A gap of two columns joins the pieces of one title into {0, 0, 110, 10}. The same
    // gap with a rule in it leaves two titles, and so does the gap of twelve columns before the
    // page number.
    const struct {
        const char* What;
        std::vector<std::string> Top;
        CRects Titles;
    } cases[] = {
        {"a line apart from the body",
            {"    AAAAA BBBB          ",    //
                "                        ", //
                "CCCCC DDDD EEEEE FFFF GG", //
                "HHHH IIIII JJJJ KKKKK LL"},
            {{40, 0, 140, 10}}},
        {"the first line of the body",
            {"    AAAAA BBBB          ",    //
                "CCCCC DDDD EEEEE FFFF GG", //
                "HHHH IIIII JJJJ KKKKK LL"},
            {}},
        {"two lines",
            {"AAAAA BBBB              ",    //
                "EEEE FFFFF              ", //
                "                        ", //
                "                        ", //
                "CCCCC DDDD EEEEE FFFF GG", //
                "HHHH IIIII JJJJ KKKKK LL"},
            {{0, 0, 100, 20}}},
        {"a title and a page number",
            {"AAAAA BBBB            11",    //
                "                        ", //
                "CCCCC DDDD EEEEE FFFF GG", //
                "HHHH IIIII JJJJ KKKKK LL"},
            {{0, 0, 100, 10}, {220, 0, 240, 10}}},
        {"two pieces of one title",
            {"AAAAA  BBBB             ",    //
                "                        ", //
                "CCCCC DDDD EEEEE FFFF GG", //
                "HHHH IIIII JJJJ KKKKK LL"},
            {{0, 0, 110, 10}}},
        {"two titles with a rule between them",
            {"AAAAA |BBBB             ",    //
                "                        ", //
                "CCCCC DDDD EEEEE FFFF GG", //
                "HHHH IIIII JJJJ KKKKK LL"},
            {{0, 0, 50, 10}, {70, 0, 110, 10}}},
        {"heads of columns",
            {"AAAAA BBBB     EEEE FFFF",    //
                "                        ", //
                "CCCCC DDDD     FFFF GGGG", //
                "HHHHH IIII     KKKKK LLL"},
            {}},
        {"beside the first lines of the body",
            {"              CCCC DDDDD",    //
                "              EEEE FFFFF", //
                "AAAA          GGGG HHHHH", //
                "              IIII JJJJJ", //
                "              CCCC DDDDD"},
            {}},
        {"a label between drawings",
            {"     ####               ",    //
                "#####AAAA####           ", //
                "                        ", //
                "CCCCC DDDD EEEEE FFFF GG", //
                "HHHH IIIII JJJJ KKKKK LL"},
            {}},
    };
    for (const auto& [what, top, titles] : cases) {
        SCOPED_TRACE(what);
        // Filled before it is turned over, so the added rows lie on the side of the body away from
        // the titles in both passes.
        std::vector<std::string> page = fill(top);
        const CHeadersAndFooters found = find(page);
        EXPECT_EQ(RectsOfAll(found.Headers), titles);
        EXPECT_EQ(RectsOfAll(found.Footers), CRects());

        // Upside down, the same page must give the same titles as footers and no headers. With 200
        // rows of pixels, {40, 0, 140, 10} becomes {40, 190, 140, 200}; top and bottom change
        // places, and the order from left to right stays.
        std::ranges::reverse(page);
        const int height = 10 * static_cast<int>(page.size());
        CRects reversed;
        for (const CSRect& rect : titles)
            reversed.emplace_back(rect.left, height - rect.bottom, rect.right, height - rect.top);
        const CHeadersAndFooters foundInReversed = find(page);
        EXPECT_EQ(RectsOfAll(foundInReversed.Headers), CRects());
        EXPECT_EQ(RectsOfAll(foundInReversed.Footers), reversed);
    }
}

// What depends on single pixels. The body begins in row 120.
TEST(HeadersAndFooters, FindAmongRules)
{
    // One free column lies between the word, which ends before 499, and the rule at 500. The first
    // two cases share both, so only the other rules of the table make the difference.
    const CSRect word(300, 28, 499, 48), beside(500, 20, 502, 80);
    const struct {
        const char* What;
        CRects Words, Titles;
        CRects Rules = {};
    } cases[] = {
        {"a rule at its side", {word}, {word}, {beside}},
        {"a cell of a table", {word}, {},
            {beside, {100, 20, 900, 22}, {100, 50, 900, 52}, {100, 78, 900, 80}, {100, 20, 102, 80},
                {898, 20, 900, 80}}},
        {"of two close to each other the upper one", {{100, 0, 300, 20}, {320, 25, 420, 45}}, {{100, 0, 300, 20}}},
    };
    // The table is given by its rules alone, as makeArea gets no boxes here. In the last case 5
    // rows separate the two words, and the lower one is lost although nothing else speaks against
    // it.
    for (const auto& [what, words, titles, rules] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page;
        for (const CSRect& rect : words)
            page.AddWord(rect);
        for (const CSRect& rule : rules)
            page.AddRule(rule);
        for (int top = 120; top < 560; top += 25)
            page.AddLine(top);
        EXPECT_EQ(RectsOfAll(FindHeadersAndFooters(makeArea(page.Create())).Headers), titles);
    }
}

// A rule to write on begins where its label ends.
TEST(HeadersAndFooters, IgnoreFormFields)
{
    // The label ends at 50. The first rule starts at 60, close enough to belong to it, so the
    // label is no title. The second starts at 120, and the label remains one.
    const auto findAbove = [](const std::string& rule) {
        return RectsOfAll(
            find(fill({"AAAAA", rule, "", "CCCCC DDDD EEEEE FFFF GG", "HHHH IIIII JJJJ KKKKK LL"})).Headers);
    };
    EXPECT_EQ(findAbove("      ----------"), CRects());
    EXPECT_EQ(findAbove("            ----------"), (CRects{{0, 0, 50, 10}}));
}

// A title fills the dark bar that it stands in, but not a dark page.
TEST(HeadersAndFooters, AttachInvertedZone)
{
    // The word is 20 rows high. A bar of 25 rows, a quarter more, is still taken as the title's
    // own and gives it the full width; with 26 the title keeps the place of its word.
    const struct {
        int ZoneBottom;
        CSRect Title;
    } cases[] = {{25, {0, 0, 1000, 25}}, {26, {400, 0, 500, 20}}};
    for (const auto& [zoneBottom, title] : cases) {
        SCOPED_TRACE(zoneBottom);
        CPlacedPage page;
        page.AddWord({400, 0, 500, 20})->IsInverted = true;
        page.Content->InvertedZones->Add(new CInvertedZone({0, 0, 1000, zoneBottom}));
        for (int top = 100; top < 560; top += 25)
            page.AddLine(top);
        const auto headers = FindHeadersAndFooters(makeArea(page.Create())).Headers;
        EXPECT_EQ(RectsOfAll(headers), CRects{title});
    }
}

// Where the source document has its own text, that of the title itself says nothing against it, but other text beside
// it does.
TEST(HeadersAndFooters, FindAmongSourceText)
{
    const CSRect title(400, 0, 500, 20);
    // The other fragment is put only into the text layer, not among the words of the page. It
    // can't become a title or part of a line itself, so the loss of the title is due to the text
    // layer alone.
    for (const bool hasOtherText : {false, true}) {
        CPlacedPage page;
        page.AddWord(title);
        for (int top = 100; top < 560; top += 25)
            page.AddLine(top);
        page.Content->TextLayerFragments[false]->Add(new CWordFragment(title));
        if (hasOtherText)
            page.Content->TextLayerFragments[false]->Add(new CWordFragment({700, 0, 800, 21}));
        const auto headers = FindHeadersAndFooters(makeArea(page.Create())).Headers;
        EXPECT_EQ(RectsOfAll(headers), hasOtherText ? CRects() : CRects{title});
    }
}

// A frame around a single line says nothing of tables.
TEST(RunningTitlesArea, DropFramesOfSingleLines)
{
    // White beside the line may be as wide as the line is high: 20 columns are accepted, 21 are
    // not. In the last case the margins are just 5, but the character is only 6 columns wide and
    // 20 rows high, and its frame stays.
    const struct {
        const char* What;
        CRects Words;
        CSRect Frame;
        bool IsKept;
    } cases[] = {
        {"a line", {{100, 100, 200, 120}, {210, 100, 300, 120}}, {80, 80, 320, 140}, false},
        {"too much white beside it", {{100, 100, 200, 120}}, {79, 80, 220, 140}, true},
        {"two lines", {{100, 100, 200, 120}, {100, 125, 200, 145}}, {90, 90, 210, 155}, true},
        {"a narrow character in a tight frame", {{100, 100, 106, 120}}, {95, 95, 111, 125}, true},
    };
    for (const auto& [what, words, frame, isKept] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page;
        for (const CSRect& word : words)
            page.AddWord(word);
        // The only box handed over is the frame, so the number left tells whether it was dropped.
        EXPECT_EQ(makeArea(page.Create(), {{frame, {}}}).SeparatorsBoxes.Size(), isKept ? 1 : 0);
    }
}

// Which lines join the first one, if they are offered one after the other. Words of one line overlap in height.
TEST(TitleGrower, TryAddLine)
{
    // In the first case the second line shares only the left edge, so the third, which has just
    // the right edge in common with the title, is refused. In the next, a line from 150 to 250
    // keeps only the centre at 200, and one from 100 to 200, centred at 150, no longer fits
    // although its left edge does.
    const struct {
        const char* What;
        // The first is the title to begin with. The others follow from the edge of the page
        // inwards: downwards for a header, upwards for a footer.
        std::vector<CRects> Lines;
        // Indices into Lines, so 0 doesn't occur. The limit of five lines counts the first one,
        // which leaves 1 to 4.
        std::vector<int> Added;
        // The vertical rule in the last case but one starts at 124, below the title's bottom at
        // 120 but beside the line offered. Horizontal rules lie between the title and the line
        // next to it.
        CRects Rules = {};
        TSide Side = S_Top;
    } cases[] = {
        {"once aligned at the left, always", {{{100, 100, 300, 120}}, {{100, 125, 250, 145}}, {{150, 150, 300, 170}}},
            {1}},
        {"both edges in common, then the centre only",
            {{{100, 100, 300, 120}}, {{100, 125, 300, 145}}, {{150, 150, 250, 170}}, {{100, 175, 200, 195}}}, {1, 2}},
        {"five lines at most",
            {{{100, 100, 300, 120}}, {{100, 125, 300, 145}}, {{100, 150, 300, 170}}, {{100, 175, 300, 195}},
                {{100, 200, 300, 220}}, {{100, 225, 300, 245}}},
            {1, 2, 3, 4}},
        {"nearer to the next line than to the title",
            {{{100, 100, 300, 120}}, {{100, 130, 300, 150}}, {{100, 154, 300, 174}}}, {}},
        {"much higher letters", {{{100, 100, 300, 120}}, {{100, 125, 300, 155}}}, {}},
        {"a rule under a header lets one more line in",
            {{{100, 100, 300, 120}}, {{150, 130, 250, 150}}, {{100, 160, 300, 180}}}, {1}, {{100, 124, 300, 126}}},
        {"a rule over a footer lets none in", {{{100, 500, 300, 520}}, {{100, 470, 300, 490}}}, {},
            {{100, 494, 300, 496}}, S_Bottom},
        {"the number of a footnote stands out, and no other line may",
            {{{160, 500, 400, 520}}, {{100, 475, 115, 495}, {160, 475, 400, 495}}, {{160, 450, 400, 470}}}, {1}, {},
            S_Bottom},
        {"a rule beside the line, but not beside the title", {{{100, 100, 300, 120}}, {{100, 125, 250, 145}}}, {},
            {{270, 124, 272, 170}}},
        {"inside the title, whatever its height", {{{100, 100, 300, 120}}, {{150, 105, 160, 113}}}, {1}},
    };
    for (const auto& [what, lineRects, added, rules, side] : cases) {
        SCOPED_TRACE(what);
        const CPlacedPage page;
        for (const CSRect& rule : rules)
            page.AddRule(rule);
        Vtl::CArray<Vtl::CPtr<CLineFragment>> lines;
        for (const CRects& words : lineRects) {
            // The words come from pages of their own. The page under test has nothing but rules,
            // so makeArea finds no lines there that could interfere.
            lines.Add(new CLineFragment(/*isInverted*/ false, /*isVertical*/ false));
            for (const CSRect& word : words)
                lines.back()->AddWordFragment(CPlacedPage().AddWord(word));
        }
        const CRunningTitlesArea area = makeArea(page.Create());
        CRunningTitleHypothesis title(side, lines[0]->GetRect(), /*isVertical*/ false, /*isInverted*/ false);
        title.Lines.Add(&*lines[0]);
        CTitleGrower grower(area, title);
        std::vector<int> joined;
        // A refused line doesn't end the loop; those after it are offered as well and must be
        // refused on their own account. The grower also gets the line that follows, for one 10
        // rows from the title but 4 from the next line belongs to the latter. The last line has
        // none after it.
        for (int i = 1; i < lines.Size(); ++i) {
            if (grower.TryAddLine(*lines[i], i + 1 < lines.Size() ? &*lines[i + 1] : nullptr))
                joined.push_back(i);
        }
        EXPECT_EQ(joined, added);
    }
}

TEST(ObjectSizeQuality, Bounds)
{
    // The third argument moves the upper bound, but not in proportion: 60 gives 30, and 20 still
    // gives 15.
    const auto bounds = CObjectSizeBounds::FromLineHeights(16, 20, 60);
    EXPECT_EQ(bounds.Lower, 10);
    EXPECT_EQ(bounds.Upper, 30);
    // Being only 5 high costs nothing at a width of 10, while being only 5 wide costs 128 at a
    // height of 20. One column over the upper bound, with a height beyond it as well, costs 256.
    EXPECT_EQ(CalculateObjectSizeQuality({0, 0, 10, 5}, bounds), 1024);
    EXPECT_EQ(CalculateObjectSizeQuality({0, 0, 5, 20}, bounds), 896);
    EXPECT_EQ(CalculateObjectSizeQuality({0, 0, 31, 40}, bounds), 768);
    EXPECT_EQ(CObjectSizeBounds::FromLineHeights(16, 20, 20).Upper, 15);
}
