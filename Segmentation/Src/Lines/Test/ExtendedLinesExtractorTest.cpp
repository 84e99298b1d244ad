/*
 * Checks that lines which run across a corridor of white between two columns are split when the
 * sides don't share a level, and left whole otherwise. The first tests take the steps one by one:
 * corridors are found in extracted lines, the join of two sides is rated, and a range of rows to
 * split is chosen. The later ones run the whole extractor and compare it with the plain one on the
 * same page, because a split may move words to the leftovers but must not lose or double them.
 */
#include "Lines/ExtendedLinesExtractor.h"

#include "Lines/Extended/LineShapes.h"
#include "Lines/Extended/SplitEvaluation.h"
#include "Lines/Extended/TrialSplit.h"
#include "Lines/Test/ExtractorPage.h"
#include "Lines/Test/PlacedLines.h"
#include "Toolset/Test/Canvas.h"
#include "Toolset/Test/DrawnPage.h"

#include <gtest/gtest.h>
#include <map>

using namespace Test;
using namespace Velmora;
using Corvaine::IPageObjects;
using Vtl::CArray;
using Vtl::CPtr;

namespace {

// The words of each row of a drawing as a line, 10 pixels high; what is no word is left over.
CExtractedLines takeRowsForLines(const IPageObjects& page)
{
    // Words belong together if their tops are equal, and the map hands the rows out from top to
    // bottom, so the lines come in page order.
    CExtractedLines extracted;
    std::map<int, CLineDocumentModelObject::CFragments> rows;
    for (const auto& word : *page.GetContent()->WordFragments)
        (word->HasKernel() ? rows[word->GetRect().top] : extracted.LeftoverFragments).Add(word);
    for (const auto& [top, words] : rows)
        extracted.Lines.Add(PlaceLine(page, words));
    return extracted;
}

// Lines of one word each, from their rectangles.
CExtractedLines placeLines(const IPageObjects& page, const CArray<CSRect>& rects)
{
    CExtractedLines extracted;
    for (const CSRect& rect : rects)
        extracted.Lines.Add(PlaceLine(page, {PlaceWord(rect)}));
    return extracted;
}

// Those of lines, of drop caps and the leftovers, in no order.
CArray<const CWordFragment*> getAllWords(const CExtractedLines& extracted)
{
    auto words = extracted.LeftoverFragments;
    for (const auto& line : extracted.Lines)
        words.AppendArray(line->GetFragments());
    for (const auto& dropCap : extracted.DropCaps)
        words.AppendArray(dropCap->GetComponents());
    // Addresses are compared, so two results agree if they hold the very same fragments and not
    // mere copies. A word held twice is listed twice and shows up as a difference.
    CArray<const CWordFragment*> addresses;
    for (const auto& word : words)
        addresses.Add(&*word);
    std::ranges::sort(addresses);
    return addresses;
}

CArray<CSRect> getLineRects(const CExtractedLines& extracted)
{
    CArray<CSRect> rects;
    for (const auto& line : extracted.Lines)
        rects.Add(line->GetRect());
    return rects;
}

// Ten lines up to x = 600 pixels, and three beside them from x = 700 on, so many points lower.
CCanvas printTextWithNote(double noteShift)
{
    // A point is 200 / 72 pixels, so the text ends at 216 * 200 / 72 = 600. The note starts level
    // with the third row of the text, 30 + 2 * 18 = 66, and a shift of 3 points lowers it by 8
    // pixels.
    CCanvas canvas(320, 220, 200);
    canvas.DrawColumn(20, 216, 30, 10, 18);
    canvas.DrawColumn(252, 310, 66 + noteShift, 3, 18);
    return canvas;
}

CPtr<IPageObjects> scan(const CCanvas& canvas, const char* language = "en")
{
    const CPtr<Corvaine::ILanguageInfo> languages = new Corvaine::ILanguageInfo;
    languages->Languages = {language};
    return IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite), {.LanguageInfo = languages});
}

}

TEST(ExtendedLinesExtractor, Corridors)
{
    // A cell is 10 pixels, as high as a line. In the first case the 40 pixels after AA are enough
    // for a single line, the 30 after BB are not. The leftover at 40 to 50 leaves 30 pixels on its
    // left and 10 on its right, so the left side is the corridor. In the last two, the same gap of
    // 40 pixels counts once an empty row follows it.
    const struct {
        const char* what;
        std::vector<std::string> page;
        CArray<CSRect> corridors;
    } cases[] = {
        {"one line needs four heights", {"AA    BB   CC"}, {{20, 0, 60, 10}}},
        {"two lines need less", {"AA  BB", "CC  DD"}, {{20, 0, 40, 20}}},
        {"but more than a space", {"AA BB", "CC DD"}, {}},
        {"four lines don't", {"AA BB", "CC DD", "EE FF", "GG HH"}, {{20, 0, 30, 40}}},
        {"gaps that only touch", {"AA  BBBB", "CCCC  DD"}, {}},
        {"a stretch of a longer one", {"A     BB", "CCC   DD"}, {{30, 0, 60, 20}}},
        {"a line blocks", {"AA  BB", "CCCCCC", "DD  EE"}, {}},
        {"a line narrows", {"AA   BB", "CCC", "DD   EE"}, {{30, 0, 50, 30}}},
        {"a leftover leaves its wider side", {"A     BB", "    #", "D     EE"}, {{10, 0, 40, 30}}},
        {"a speck doesn't count", {"AA   BB", "   .", "DD   EE"}, {{20, 0, 50, 30}}},
        {"a hole in running text", {"AAAAAAAA", "BB    CC", "DDDDDDDD"}, {}},
        {"the same with room below", {"AAAAAAAA", "BB    CC", "", "DDDDDDDD"}, {{20, 10, 60, 20}}},
    };
    for (const auto& [what, drawing, corridors] : cases) {
        SCOPED_TRACE(what);
        CArray<CSRect> found;
        for (const CCorridorChain& chain :
            FindCorridorChains(takeRowsForLines(*IPageObjects::Create(DrawPage(drawing)))))
            found.Add(chain.Rect);
        EXPECT_EQ(found, corridors);
    }
}

TEST(ExtendedLinesExtractor, AShapeBlocksOnlyWhereItIs)
{
    CExtractedLines extracted = takeRowsForLines(*IPageObjects::Create(DrawPage({"AA   BB", "", "CC   DD"})));
    const auto hook = PlaceWord({0, 10, 70, 40});
    // The rectangle of the hook would close the gap from 20 to 50 entirely. Its region doesn't:
    // the stem narrows the gap to 30, and the foot starts at 35, below the second line's bottom at
    // 30.
    hook->OwnRegion = Image::CreateRegionFromRects({{0, 10, 30, 40}, {0, 35, 70, 40}});
    extracted.LeftoverFragments.Add(hook);
    const auto chains = FindCorridorChains(extracted);
    ASSERT_EQ(chains.Size(), 1);
    EXPECT_EQ(chains[0].Rect, CSRect(30, 0, 50, 30));
}

TEST(ExtendedLinesExtractor, JoinQualityFallsWithTheCommonBody)
{
    const auto page = CreateBlankPage();
    const auto lines =
        placeLines(*page, {{0, 0, 99, 20}, {0, 1, 99, 21}, {0, 8, 99, 28}, {0, 12, 99, 32}, {0, 20, 99, 40}}).Lines;
    const CLineShapeStatistics fewLines({}, 100), manyLines(lines, 100);
    EXPECT_EQ(manyLines.GetStrictJoinQuality(*lines[0], *lines[1]), 1024);
    // Overhangs of 7/12: normal in print, but these lines have none.
    EXPECT_EQ(manyLines.GetLooseJoinQuality(*lines[0], *lines[2]), 1024);
    EXPECT_LT(manyLines.GetStrictJoinQuality(*lines[0], *lines[2]), 512);
    EXPECT_GT(fewLines.GetStrictJoinQuality(*lines[0], *lines[2]), 990);
    // 11/8 on both sides: 588 each.
    EXPECT_EQ(manyLines.GetLooseJoinQuality(*lines[0], *lines[3]), 337);
    // One ends at 20 where the other starts, so there is no common body at all.
    EXPECT_EQ(manyLines.GetLooseJoinQuality(*lines[0], *lines[4]), 0);
}

TEST(ExtendedLinesExtractor, Evaluation)
{
    // Each old line has a word of 20 rows on the left, and on the right one that is so much lower and starts there.
    struct CRow {
        int Shift, RightStart = 200;
    };
    // The range names the first and the last row to split, both included; an empty one keeps the
    // lines whole. A shift of 8 leaves 12 of 20 rows in common and is a doubt, a shift of 12
    // leaves 8. The gaps start at 100, so a right start of 190 is a gap of 90 against 100 and
    // draws its level row into the range, while 180 leaves it out.
    const struct {
        const char* what;
        CArray<CRow> rows;
        std::optional<CLinesRange> range;
    } cases[] = {
        {"on one level", {{0}, {0}, {0}}, {}},
        {"on two levels", {{12}}, {{0, 0}}},
        {"one against one", {{0}, {8}}, {}},
        {"two against one", {{8}, {8}, {0, 180}}, {{0, 1}}},
        {"a neighbour with nine tenths of the gap", {{0, 190}, {8}, {8}}, {{0, 2}}},
        {"doubts don't split four lines", {{8}, {8}, {8}, {8}}, {}},
        {"lines without a partner do", {{0, 150}, {12}, {0, 150}}, {{1, 1}}},
    };
    const auto page = CreateBlankPage();
    for (const auto& [what, rows, range] : cases) {
        SCOPED_TRACE(what);
        CArray<CSRect> left, right;
        CExtractedLines old;
        CCorridorChain chain;
        for (int i = 0; i < rows.Size(); ++i) {
            left.Add({0, 50 * i, 100, 50 * i + 20});
            right.Add({rows[i].RightStart, 50 * i + rows[i].Shift, 300, 50 * i + rows[i].Shift + 20});
            // The old line joins both words; the trial lines below get one word each.
            old.Lines.Add(PlaceLine(*page, {PlaceWord(left[i]), PlaceWord(right[i])}));
            chain.Gaps.Add({{100, rows[i].RightStart}, &*old.Lines[i], i});
        }
        EXPECT_EQ(EvaluateSplit(chain, placeLines(*page, left), placeLines(*page, right), 100), range);
    }
}

TEST(ExtendedLinesExtractor, ANoteOnAnotherLevelIsLeftOver)
{
    const auto page = scan(printTextWithNote(3));
    const auto region = page->GetIntermediateRegion();
    const CExtractedLines plain = CLinesExtractor(*region, *page).Extract();
    // The plain extractor must have joined the note to the text, or there would be nothing to
    // split and the checks below would prove little.
    ASSERT_GT(GetBoundingRect(plain.Lines).right, 700);

    const CExtractedLines extended = CExtendedLinesExtractor(*region, *page).Extract();
    EXPECT_EQ(extended.Lines.Size(), 10);
    EXPECT_LT(GetBoundingRect(extended.Lines).right, 610);
    EXPECT_TRUE(std::ranges::is_sorted(extended.Lines, {}, [](const auto& line) { return line->GetBottom(); }));
    // The lines now end at the text's edge, so equal words in both results mean that the note went
    // to the leftovers.
    EXPECT_EQ(getAllWords(extended), getAllWords(plain));
}

TEST(ExtendedLinesExtractor, TheSideThatContinuesTheTextStaysThoughItIsNarrower)
{
    CCanvas canvas(320, 220, 200);
    // These three lines are 160 points wide and end at 500 pixels; the ten beside them are 94 wide
    // and start at 600. A left edge beyond 590 therefore means that the ten were kept.
    canvas.DrawColumn(20, 180, 69, 3, 18);
    canvas.DrawColumn(216, 310, 30, 10, 18);
    const auto page = scan(canvas);
    const CExtractedLines extended = CExtendedLinesExtractor(*page->GetIntermediateRegion(), *page).Extract();
    EXPECT_EQ(extended.Lines.Size(), 10);
    EXPECT_GT(GetBoundingRect(extended.Lines).left, 590);
}

TEST(ExtendedLinesExtractor, AnUnderlineIsAbsorbedOnce)
{
    CCanvas canvas = printTextWithNote(3);
    canvas.Fill(60, 86.5, 140, 87.2);
    const auto page = scan(canvas);
    ASSERT_EQ(page->GetContent()->BlackSeparators[0]->Size(), 1);
    const auto region = page->GetIntermediateRegion();
    const CExtractedLines plain = CLinesExtractor(*region, *page).Extract();
    // The one more is the fragment made of the underline, which is not among the page's words. A
    // split that takes the underline in again would raise the count below.
    ASSERT_EQ(getAllWords(plain).Size(), page->GetContent()->WordFragments->Size() + 1);

    const CExtractedLines extended = CExtendedLinesExtractor(*region, *page).Extract();
    EXPECT_LT(GetBoundingRect(extended.Lines).right, 610);
    EXPECT_EQ(getAllWords(extended).Size(), getAllWords(plain).Size());
}

TEST(ExtendedLinesExtractor, BulletsOfADottedColumnStayInTheirLines)
{
    CExtractorPage page;
    const CPtr<CRasterComponents> dots = new CRasterComponents;
    for (const int top : {100, 130, 160, 190}) {
        page.AddLine(top);
        // The bullets sit within the rows of their lines but reach the extractor as one vertical
        // separator. Lines that start at 170, the left edge of the dots, show that each got its
        // bullet back.
        dots->Add(CExtractorPage::SolidInk({170, top + 8, 175, top + 13})->Components[0]);
    }
    const CPtr<CDottedSeparator> column = new CDottedSeparator(GetBoundingRect(*dots), true, CQuality::BestQuality);
    column->Dots = dots;
    page.Content->DottedSeparators[1]->Add(column);

    EXPECT_EQ(getLineRects(CExtendedLinesExtractor(*page.Region, *page.Create()).Extract()),
        (CArray<CSRect>{{170, 100, 400, 120}, {170, 130, 400, 150}, {170, 160, 400, 180}, {170, 190, 400, 210}}));
}

TEST(ExtendedLinesExtractor, ShortBlanksStayInTheirLinesAndLongOnesAreLeftOver)
{
    for (const int right : {600, 900}) {
        SCOPED_TRACE(right);
        CExtractorPage page;
        for (const int top : {100, 130}) {
            page.AddLine(top);
            // The blank lies in the last two rows of its line and starts 40 pixels after the
            // line's end at 400. At 160 pixels long it extends the line to 600; at 460 the line
            // still ends at 400 and both blanks are left over.
            const CPtr<CBlackSeparator> blank =
                new CBlackSeparator({440, top + 18, right, top + 20}, false, CQuality::BestQuality);
            blank->RasterInfo = CExtractorPage::SolidInk(blank->GetRect());
            page.Content->BlackSeparators[0]->Add(blank);
        }
        const CExtractedLines found = CExtendedLinesExtractor(*page.Region, *page.Create()).Extract();
        EXPECT_EQ(GetBoundingRect(found.Lines).right, right == 600 ? 600 : 400);
        EXPECT_EQ(found.LeftoverFragments.Size(), right == 600 ? 0 : 2);
    }
}

TEST(ExtendedLinesExtractor, TextOnOneLevelAndHieroglyphicTextStay)
{
    // The second page has the shift that splits the English text, so its language alone keeps it
    // whole.
    for (const auto& page : {scan(printTextWithNote(0)), scan(printTextWithNote(3), "zh")}) {
        const auto region = page->GetIntermediateRegion();
        EXPECT_EQ(getLineRects(CExtendedLinesExtractor(*region, *page).Extract()),
            getLineRects(CLinesExtractor(*region, *page).Extract()));
    }
}

TEST(ExtendedLinesExtractor, WordsInTheCorridorAreNotLost)
{
    // Rows that don't belong together were taken for one line; a line in between has a word in the corridor.
    const auto page = IPageObjects::Create(DrawPage({
        "AAAAAAAA",
        "                    BBBB",
        "CCCCCCCC",
        "              X",
        "DDDDDDDD",
        "                    EEEE",
        "FFFFFFFF",
    }));
    const CWordFragments& words = *page->GetContent()->WordFragments;
    CExtractedLines extracted;
    // The ranges given are those of the rows of A and F, though the words of each line lie on
    // three rows. After the split, the four words on the left make a line each, and B, X and E
    // must turn up among the leftovers.
    extracted.Lines = {PlaceLine(*page, {words[0], words[1], words[2]}, {0, 10}), PlaceLine(*page, {words[3]}),
        PlaceLine(*page, {words[4], words[5], words[6]}, {60, 70})};
    // The split changes the result in place, so its words are listed beforehand.
    const auto allWords = getAllWords(extracted);
    const auto chains = FindCorridorChains(extracted);
    ASSERT_EQ(chains.Size(), 1);

    const auto region = page->GetIntermediateRegion();
    ASSERT_TRUE(CTrialSplit(*region, *page, {}).TrySplitAlongChain(chains[0], extracted));
    EXPECT_EQ(
        getLineRects(extracted), (CArray<CSRect>{{0, 0, 80, 10}, {0, 20, 80, 30}, {0, 40, 80, 50}, {0, 60, 80, 70}}));
    EXPECT_EQ(getAllWords(extracted), allWords);
}
