/*
 * Builds text lines from pages of placed words and compares their rectangles, to show which words
 * may form lines and where a line has to end. Most thresholds are pinned by neighbouring cases
 * that differ by one step in quality, ink or size. Other cases cover the choice of words by region
 * and the vertical words of source documents. A new page is made for each table entry, because
 * separators, zones and words pile up on it.
 */
#include "Tables/LinesForTableAnalysis.h"

#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Test/PlacedPage.h"

namespace Velmora {

using Test::CPlacedPage;
using Test::RectsOfAll;
using CRects = std::vector<CSRect>;

// Page objects are created at the call, so a test can change the page or its region between two
// calls and see the effect. The rectangles are compared in order.
static CRects buildLines(const CPlacedPage& page)
{
    return RectsOfAll(*BuildLinesForTableAnalysis(*page.Region, page.Create()));
}

TEST(LinesForTableAnalysis, NoLineRunsAcrossWhatMayPartColumns)
{
    // The parts leave 300 to 320 open. The rule at 309 to 311, the white gap and the left border
    // of the dark zone at 310 all fall into that opening, so none of them touches the text.
    const CRects whole{{200, 100, 400, 120}}, parts{{200, 100, 300, 120}, {320, 100, 400, 120}};
    // The rectangle stays upright, 2 by 150 pixels, whichever direction is passed. Filed as
    // horizontal it must not part the line: the direction of the separator counts, not its shape.
    const auto rule = [](bool isVertical) {
        return new CBlackSeparator({309, 50, 311, 200}, isVertical, CQuality::BestQuality);
    };
    const struct {
        const char* what;
        std::function<void(CPageContent&)> place;
        const CRects& lines;
    } cases[] = {
        {"nothing", [](auto&) {}, whole},
        {"a rule", [&](auto& content) { content.BlackSeparators[true]->Add(rule(true)); }, parts},
        {"a thick horizontal rule", [&](auto& content) { content.BlackSeparators[false]->Add(rule(false)); }, whole},
        {"a white gap",
            [](auto& content) {
                content.WhiteSeparators[true]->Add(
                    new CWhiteSeparator({300, 50, 320, 200}, true, CQuality::BestQuality));
            },
            parts},
        {"the border of a dark zone",
            [](auto& content) {
                content.InvertedZones->Add(new CInvertedZone({310, 50, 600, 200}));
            },
            parts},
    };
    for (const auto& [what, place, lines] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page;
        page.AddLine(100);
        place(*page.Content);
        EXPECT_EQ(buildLines(page), lines);
    }
}

TEST(LinesForTableAnalysis, DoubtfulWordsNeedTheShapeOfText)
{
    const CSRect compact(100, 100, 120, 120), flat(100, 100, 200, 120), upright(100, 100, 105, 120);
    // The limit for text is 522 in a compact word but 319 in a strip five times as wide as high; a
    // mark needs a punctuation quality of 128. With known ink, 521 can be enough: the compact blot
    // passes with 20 runs in 20 rows, while the upright shape needs 23 runs, as 22 are still too
    // close to one stroke per row.
    const struct {
        const char* what;
        CSRect rect;
        int textQuality, punctuationQuality;
        int rowRuns; // of its ink; 0: unknown ink
        bool makesLine;
    } cases[] = {
        {"likely text", compact, 522, 0, 0, true},
        {"doubtful text", compact, 521, 0, 0, false},
        {"doubtful text in a long strip", flat, 319, 0, 0, true},
        {"hardly text in a long strip", flat, 318, 0, 0, false},
        {"a mark", compact, 0, 128, 0, true},
        {"hardly a mark", compact, 0, 127, 0, false},
        {"an upright stroke", upright, 521, 0, 22, false},
        {"upright letters", upright, 521, 0, 23, true},
        {"a compact blot of one stroke", compact, 521, 0, 20, true},
    };
    for (const auto& [what, rect, textQuality, punctuationQuality, rowRuns, makesLine] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page;
        const auto word = page.Add(rect, textQuality, punctuationQuality);
        // Without this step the ink stays as the page made it, which is what the cases with 0 runs
        // test.
        if (rowRuns > 0) {
            const auto ink = CPlacedPage::SolidInk(rect);
            ink->HorzRuns = rowRuns;
            word->RasterInfo = ink;
        }
        EXPECT_EQ(buildLines(page), makesLine ? CRects{rect} : CRects{});
    }
}

TEST(LinesForTableAnalysis, LinesOfMisleadingShapeAreDropped)
{
    // Heights are measured against text of 20 pixels: 60 is three lines and stays, 61 goes unless
    // the quality is 1024. At a height of 31 one pixel of width decides, 20 against 21. Hairs are
    // dropped in spite of full quality, alone or as three in a row, but two are kept.
    const struct {
        const char* what;
        CRects words;
        int textQuality;
        bool stays;
    } cases[] = {
        {"as thick as three lines", {{100, 300, 200, 360}}, 600, true},
        {"thicker", {{100, 300, 200, 361}}, 600, false},
        {"thicker, but clean letters", {{100, 300, 200, 361}}, 1024, true},
        {"thick and narrow", {{100, 300, 120, 331}}, 600, false},
        {"thick and a little wider", {{100, 300, 121, 331}}, 600, true},
        {"a hair", {{100, 300, 101, 320}}, 1024, false},
        {"three hairs as one word each", {{100, 300, 103, 320}, {105, 300, 108, 320}, {110, 300, 114, 320}}, 1024,
            false},
        {"two hairs", {{100, 300, 103, 320}, {105, 300, 108, 320}}, 1024, true},
    };
    for (const auto& [what, words, textQuality, stays] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page;
        for (const int top : {100, 140, 180})
            page.AddLine(top); // so the text is 20 pixels high
        for (const CSRect& rect : words)
            page.AddWord(rect)->TextQuality = CQuality(textQuality);
        // Three lines come from the page's own text, the fourth is the one under test.
        EXPECT_EQ(buildLines(page).size(), stays ? 4 : 3);
    }
}

TEST(LinesForTableAnalysis, RegionIsFittedToWordsWhoseKernelsItHolds)
{
    CPlacedPage page;
    page.AddLine(100);
    // The word sticks out of the region at the top, 90 against 95, but its kernel rows, 100 to
    // 120, lie inside. The plain builder leaves such a word out, the fitting one takes it.
    const auto tall = page.AddWord({500, 90, 600, 130});
    tall->KernelStart = 100;
    tall->KernelEnd = 120;
    page.Region = Image::CreateRegion({0, 95, 1000, 300});
    EXPECT_EQ(buildLines(page), (CRects{{200, 100, 400, 120}}));
    EXPECT_EQ(RectsOfAll(*BuildLinesAndFitRegion(*page.Region, page.Create())),
        (CRects{{500, 90, 600, 130}, {200, 100, 400, 120}}));
    // The region is changed in place. It shrinks to the words at the left, right and bottom, but
    // its top stays at 95 and doesn't grow to the 90 of the tall word.
    EXPECT_EQ(GetRegionRect(*page.Region), CSRect(200, 95, 600, 130));

    // A region without words has nothing to be fitted to and must keep its size, or it would
    // collapse.
    const CRegionPtr empty = Image::CreateRegion({0, 300, 1000, 600});
    EXPECT_TRUE(BuildLinesAndFitRegion(*empty, page.Create())->IsEmpty());
    EXPECT_EQ(GetRegionRect(*empty), CSRect(0, 300, 1000, 600));
    EXPECT_TRUE(BuildLinesForTableAnalysis(*CreateEmptyRegion(), page.Create())->IsEmpty());
}

TEST(LinesForTableAnalysis, VerticalTextOfASourceDocumentReplacesItsLetters)
{
    CPlacedPage page;
    page.Language->TextType = Corvaine::TT_Source;
    page.AddLine(100);
    // The letters are entered twice, as words of the page and as fragments of the text layer. The
    // last ends at 240 + 15 = 255, so the vertical word below covers exactly the three of them.
    for (const int top : {200, 220, 240}) {
        const CSRect letter(500, top, 515, top + 15);
        page.AddWord(letter);
        page.Content->TextLayerFragments[true]->Add(new CWordFragment(letter));
    }
    const CPlacedPage::CWord vertical = new CWordFragment(CSRect(500, 200, 515, 255));
    vertical->IsVertical = true;
    vertical->TextQuality = CQuality::BestQuality;
    vertical->PunctuationQuality = CQuality::WorstQuality;
    page.Content->VertWordFragments->Add(vertical);
    // One rectangle stands for the column of letters; three more beside it would mean that their
    // text was counted twice.
    EXPECT_EQ(buildLines(page), (CRects{{200, 100, 400, 120}, {500, 200, 515, 255}}));
}

}
