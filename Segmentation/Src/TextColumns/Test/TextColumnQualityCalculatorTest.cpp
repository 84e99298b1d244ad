/*
 * Checks the ratings of a text column one by one: its members, the gaps between and within lines,
 * lost words, empty boxes, cuts of the page and incuts. Small helpers build paragraphs and
 * pictures at given pixels and put them into a filled column, which the calculator rates together
 * with the page it was made for. Qualities run up to 1024 for the best, and many expected values
 * are exact products or combinations of fractions of it. A change to a weight or to the spacing of
 * the helper's lines therefore shows up in several tests.
 */
#include "TextColumns/Quality/TextColumnQualityCalculator.h"

#include "Pictures/PictureDocumentModelObject.h"
#include "Rxyc/RxycPage.h"
#include "Text/Test/TextLines.h"
#include "Toolset/Test/Canvas.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using ::Test::CCanvas;
using ::Test::CPlacedPage;

namespace {

using CColumnPtr = Vtl::CPtr<CTextColumnDocumentModelObject>;

constexpr int lineHeight = 20;

// Body text with lines 40 pixels apart from left to right, none of them with a gap between words.
Vtl::CPtr<CParagraphDocumentModelObject> makeText(const CPagePtr& page, int left, int right, int top, int linesCount)
{
    Vtl::CArray<CSRect> lines;
    // The white between two lines is as high as a line, so n lines take 40 * n - 20 rows: 5 lines
    // from 600 end at 780. The tests count on this for their gaps.
    for (int i = 0; i < linesCount; ++i)
        lines.Add({left, top + 2 * lineHeight * i, right, top + 2 * lineHeight * i + lineHeight});
    const auto paragraph = ::Test::MakeParagraph(::Test::MakeLines(*page, lines), TA_LeftAndRight);
    // Body is the default here; a test that needs another origin sets it afterwards.
    paragraph->SetOrigin(TParagraphOrigin::Body);
    return paragraph;
}

Vtl::CPtr<CPictureDocumentModelObject> makePicture(const CPagePtr& page, const CSRect& rect, int quality = 1024)
{
    const auto picture = CPictureDocumentModelObject::Create(Image::CreateRegion(rect), page);
    // 1024 stands for a perfect picture. The test of the members reads the result back with
    // GetQuality() rather than relying on the number passed in.
    picture->SetBaseQuality(CQuality(quality));
    picture->Update();
    return picture;
}

template<class... TObjects>
CColumnPtr makeColumn(const CPagePtr& page, const TObjects&... objects)
{
    // Objects are added in the order given, and none at all make an empty column. Fill() has to
    // come last, since adding an object makes the measured values stale.
    const auto column = CTextColumnDocumentModelObject::Create(page);
    (column->AddObject(objects), ...);
    column->Fill();
    return column;
}

}

TEST(TextColumnQuality, OfTheMembers)
{
    const CPagePtr page = ::Test::CreateBlankPage();
    const CTextColumnQualityCalculator calculator(page);
    // With no members there is nothing to speak for the column, so it gets the worst quality.
    EXPECT_EQ(calculator.CalculateColumnQuality(*makeColumn(page)), CQuality::WorstQuality);
    const auto picture = makePicture(page, {100, 100, 600, 300}, 700);
    EXPECT_EQ(calculator.CalculateColumnQuality(*makeColumn(page, picture)), picture->GetQuality());
    const auto otherPicture = makePicture(page, {100, 400, 600, 500}, 700);
    const auto text = makeText(page, 100, 600, 600, 5); // 180 rows
    // Text and pictures are weighted by their rows: 180 for the text, and 400 for the pictures
    // from 100 to 500, made up of 200 + 100 and the gap of 100.
    EXPECT_EQ(calculator.CalculateColumnQuality(*makeColumn(page, picture, otherPicture, text)),
        CQuality::CombineGeometricQualities(
            calculator.CalculateColumnQuality(*makeColumn(page, text)), 180, picture->GetQuality(), 400))
        << "the gap between both pictures counts with them";

    // Text that is set off from the column, or lies upon other text, spoils it.
    const auto rateWith = [&](int left, int right, int top, TParagraphOrigin origin) {
        const auto last = makeText(page, left, right, top, 3);
        last->SetOrigin(origin);
        // The ten lines above end at 480. From 500 the last paragraph continues with the usual gap
        // of 20, while from 420 its first two lines lie exactly on the last two.
        return calculator.CalculateColumnQuality(*makeColumn(page, makeText(page, 100, 600, 100, 10), last));
    };
    // The reference for the cases below, each of which changes one argument.
    const CQuality good = rateWith(100, 600, 500, TParagraphOrigin::Body);
    EXPECT_GT(good, CQuality(900));
    EXPECT_LT(rateWith(100, 600, 420, TParagraphOrigin::Body), CQuality(512)) << "upon the last lines";
    EXPECT_LT(rateWith(0, 600, 500, TParagraphOrigin::Body), good) << "further out on the left";
    EXPECT_LT(rateWith(100, 600, 500, TParagraphOrigin::Block), good) << "a heading with nothing below it";
}

TEST(TextColumnQuality, GapsBetweenMembers)
{
    const CPagePtr page = ::Test::CreateBlankPage();
    const CTextColumnQualityCalculator calculator(page);
    const auto text = makeText(page, 100, 600, 100, 2); // to row 160, with a gap of 20 between its lines
    const auto rateGap = [&](int gap) {
        return calculator.RateGapsBetweenMembers(*makeColumn(page, text, makeText(page, 100, 600, 160 + gap, 2)));
    };
    EXPECT_EQ(rateGap(80), CQuality::BestQuality);
    EXPECT_EQ(rateGap(100), CQuality(896)); // half the way from 80 to 120: 1/2 or 3/4
    // Half the way leaves 1/2, and combined with 3/4 that is 1 - 1/2 * 1/4 = 7/8, or 896. Beyond
    // 120 the first part is 0 and only the 3/4 remain, 768.
    EXPECT_EQ(rateGap(300), CQuality(768));

    const auto ratePicture = [&](int top) {
        return calculator.RatePicturesOverlap(*makeColumn(page, text, makePicture(page, {100, top, 600, 400})));
    };
    // The picture starts in the row where the text ends, without any overlap, and this costs 1/16.
    // The rating doesn't simply fall with the overlap, as the next case shows.
    EXPECT_EQ(ratePicture(160), CQuality(960));
    EXPECT_EQ(ratePicture(129), CQuality::BestQuality); // 31 rows: more than one and a half gaps between lines
}

TEST(TextColumnQuality, WideSpacesInLines)
{
    CPlacedPage page;
    const CPagePtr objects = page.Create();
    const auto column = makeColumn(objects, makeText(objects, 100, 600, 100, 3));
    // The words are 600 pixels apart, more than the whole width of the column, 500; in the other
    // line they are 10 apart.
    const auto brokenLine = ::Test::MakeLineOfWords(*objects, {{0, 10, 100, 30}, {700, 10, 800, 30}});
    const auto line = ::Test::MakeLineOfWords(*objects, {{0, 10, 100, 30}, {110, 10, 200, 30}});
    const auto rate = [&](const CLineObjects& lines) {
        // The page is made again for each rating, so that the change of language below takes
        // effect.
        return CTextColumnQualityCalculator(page.Create()).RateGapsInLines(lines, *column);
    };
    EXPECT_EQ(rate({brokenLine}), CQuality(972));
    EXPECT_EQ(rate({brokenLine, line, brokenLine}), CQuality(922)); // 972 * 972
    // The second of two broken lines in a row counts 768 instead of 972. A sound line between
    // them, as above, breaks the run, and both count 972.
    EXPECT_EQ(rate({brokenLine, brokenLine}), CQuality(729));       // 972 * 768
    page.Language->Languages = {"ar"};
    EXPECT_EQ(rate({brokenLine, brokenLine}), CQuality(988)) << "such languages stretch their lines";
}

TEST(TextColumnQuality, LostWords)
{
    const struct {
        const char* what;
        CSRect word;
        int expected;
    } cases[] = {
        {"none: the word is covered", {110, 110, 200, 130}, 1024},
        {"none: it reaches out of the area", {900, 300, 1000, 320}, 1024}, {"only a speck", {300, 300, 400, 305}, 1024},
        {"a word, and nothing else is there", {300, 300, 400, 320}, 341}, // 0 for sure text, 512 twice for its height
    };
    for (const auto& [what, rect, expected] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page;
        page.AddSolid(rect, 1024, 0);
        const CTextColumnQualityCalculator calculator(page.Create());
        // The area ends at 950, inside the second word, and the covered part encloses only the
        // first one.
        const auto area = Image::CreateRegion({0, 0, 950, 600}), covered = Image::CreateRegion({100, 100, 210, 140});
        EXPECT_EQ(calculator.RateCoverage(*area, *covered, lineHeight, false), CQuality(expected));
        if (expected < 1024) {
            // The same word rated by itself comes out better, because the rating of the coverage
            // also asks how much of the text is lost.
            EXPECT_GT(calculator.RateLostWords(*area, {page.Content->WordFragments->begin()[0]}, lineHeight),
                CQuality(expected))
                << "as much as may be lost anywhere";
        }
    }
}

TEST(TextColumnQuality, TallSignsAreCoveredWithTheirLine)
{
    // The line takes the columns 300 to 500 and the rows 100 to 120. The first sign is 10 pixels
    // away and juts out by 10 rows above and below. The others fail by one property each: 50
    // pixels away, 130 rows high, or 30 of 42 rows above the line.
    const struct {
        const char* what;
        CSRect sign;
        bool isCovered;
    } cases[] = {
        {"an integral before a formula", {270, 90, 290, 130}, true},
        {"too far away", {230, 90, 250, 130}, false},
        {"a drawing", {270, 40, 290, 170}, false},
        {"half above the line", {270, 70, 290, 112}, false},
    };
    for (const auto& [what, sign, isCovered] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page;
        page.AddSolid(sign, 1024, 0);
        const auto content = page.Create();
        const auto lines = ::Test::MakeLines(*content, {{300, 100, 500, 120}});
        // No sign touches the line itself, so the region can meet it only if the calculator has
        // added it.
        EXPECT_EQ(
            CTextColumnQualityCalculator(content).CreateCoveredRegion(lines, {})->IntersectsRect(sign), isCovered);
    }
}

// The line of the formula ends at 400 and lies in the rows 300 to 320.
TEST(TextColumnQuality, NumbersOfFormulasAreCoveredWithTheirColumn)
{
    // The body text reaches from 100 to 600. The number of the first case ends at 600 and shares
    // only the rows 300 to 305 with the formula, which is set in by 150 pixels. Each further case
    // changes one of these conditions.
    const struct {
        const char* what;
        int formulaStart;
        Vtl::CArray<CSRect> words; // the first one is the number
        bool isCovered;
    } cases[] = {
        {"a little higher than the line", 250, {{560, 285, 600, 305}}, true},
        {"a short line of text isn't set in", 100, {{560, 285, 600, 305}}, false},
        {"a text goes on to the edge", 250, {{560, 285, 600, 305}, {510, 285, 550, 305}}, false},
        {"not at the edge", 250, {{500, 285, 540, 305}}, false},
        {"no line beside it", 250, {{560, 360, 600, 380}}, false},
    };
    for (const auto& [what, formulaStart, words, isCovered] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page;
        for (const CSRect& word : words)
            page.AddSolid(word, 1024, 0);
        const auto content = page.Create();
        const auto column =
            makeColumn(content, makeText(content, 100, 600, 100, 4), makeText(content, formulaStart, 400, 300, 1));
        // The column is passed along with its lines, unlike in the test of the tall signs: its
        // edges tell whether a line is set in and a number stands at the margin.
        const auto covered =
            CTextColumnQualityCalculator(content).CreateCoveredRegion(column->CollectLines().Lines, {column});
        // The number stands right of the formula and below the body text, so no line covers it by
        // itself.
        EXPECT_EQ(covered->IntersectsRect(words[0]), isCovered);
    }
}

TEST(TextColumnQuality, EmptyBoxesWithContents)
{
    const CTextColumnQualityCalculator calculator(::Test::CreateBlankPage());
    const auto area = Image::CreateRegion({0, 0, 1000, 1000});
    CSeparatorsBoxes boxes(1);
    boxes[0].Rect = {100, 100, 200, 200};
    const auto rate = [&](const CSRect& covered, int textHeight) {
        return calculator.RateEmptyBoxes(*area, *Image::CreateRegion(covered), textHeight, boxes);
    };
    EXPECT_EQ(rate({300, 300, 400, 400}, 20), CQuality(409));
    // 13 of the 100 columns of the box are covered, 13 % against the 12.5 % of an eighth; 12
    // columns would be too few.
    EXPECT_EQ(rate({100, 100, 113, 200}, 20), CQuality::BestQuality); // more than an eighth
    EXPECT_EQ(rate({300, 300, 400, 400}, 100), CQuality::BestQuality) << "too small for a letter";
}

TEST(TextColumnQuality, CutsOfThePage)
{
    // At 144 dpi a point has two pixels: the columns of text reach from 100 to 400 and from 440 to
    // 740.
    CCanvas canvas(420, 300, 144);
    canvas.DrawColumn(50, 200, 50, 15, 12);
    canvas.DrawColumn(220, 370, 50, 15, 12);
    const CPagePtr page = Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite));
    CRxycPage cut(*page->GetIntermediateRegion(), page);
    // The threshold lies above the best quality of 1024, so no split passes and the page stays in
    // one piece.
    const CRxycCoverage wholePage = cut.CreateCoverage(CQuality(1025)); // no split is as good as that
    const auto rate = [&](int right) {
        // Nine lines from 80 end at 420. With 400 as their right end they stay in the left column,
        // with 740 they cross the white between both.
        const auto column = makeColumn(page, makeText(page, 100, right, 80, 9));
        return CTextColumnQualityCalculator(page).RateBlockCuts(wholePage, *column);
    };
    EXPECT_EQ(rate(400), CQuality::BestQuality);
    EXPECT_EQ(rate(740), CQuality::WorstQuality) << "lines over both columns";
}

TEST(TextColumnQuality, IncutThatAColumnFills)
{
    CPlacedPage page;
    // Six words, in the same rows as the six lines of the text rated first; they end at 320, so
    // 220 rows are to be filled.
    for (int top = 100; top < 340; top += 40)
        page.AddWord({100, top, 400, top + 20});
    const CPagePtr objects = page.Create();
    const CTextColumnQualityCalculator calculator(objects);
    const auto area = Image::CreateRegion({90, 90, 410, 350});
    const auto rate = [&](const CColumnPtr& column, const Vtl::CArray<CSRect>& others = {}) {
        return calculator.RateIncutFilling(*column, {.IsSingleObject = true}, *area, others);
    };
    EXPECT_EQ(rate(makeColumn(objects, makeText(objects, 100, 400, 100, 6))), CQuality::BestQuality);
    // The column doesn't meet the area of the incut at all, so the incut says nothing against it.
    EXPECT_EQ(rate(makeColumn(objects, makeText(objects, 500, 800, 100, 6))), CQuality::BestQuality) << "beside it";
    EXPECT_EQ(rate(makeColumn(objects, makePicture(objects, {100, 100, 400, 320}))), CQuality::WorstQuality);
    // 100 of 220 rows are a hole, unless another incut lies there.
    const auto withHole = makeColumn(objects, makeText(objects, 100, 400, 100, 2), makeText(objects, 100, 400, 260, 2));
    // The hole from 160 to 260 is 10 rows short of half the height, 110, which gives 1/11.
    // Combined with 1/2 that is 1 - 10/11 * 1/2 = 6/11, about 559.
    EXPECT_EQ(rate(withHole), CQuality(559)); // 10 / 110 or 1/2
    // The other incut fills exactly the rows of the hole, though only a third of its width.
    EXPECT_EQ(rate(withHole, {{200, 160, 300, 260}}), CQuality::BestQuality);
}
