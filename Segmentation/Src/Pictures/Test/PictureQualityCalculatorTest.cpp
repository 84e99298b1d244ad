/*
 * Checks the signs by which the calculator tells a picture from text: its size, the number of
 * words in it, and how much its lines and paragraphs look like text. The calculator is made for a
 * page and a usual height of text, against which sizes and gaps are measured. The first tests ask
 * for one sign at a time, on blank or placed pages. The test on drawn pages then asks for the
 * joint quality of an area, once by lines and once by words.
 */
#include "Pictures/PictureQualityCalculator.h"

#include "Platform/Vantle/Registry.h"
#include "Text/Test/TextLines.h"
#include "Toolset/Test/Canvas.h"
#include "Toolset/Test/LanguageSettings.h"
#include "Toolset/Test/PlacedPage.h"

namespace Velmora {

using ::Test::CCanvas;
using ::Test::CPlacedPage;

static constexpr int textHeight = 20;

TEST(PictureQualityCalculator, CalculateSizeQuality)
{
    // At 20 pixels a line, 60 is three lines and enough. A width of 40, two lines, leaves a third:
    // 1024 / 3 = 341. The same rectangle gets the full quality when the language is \"zh\", and a
    // height of -1 turns the comparison off, so that even 2 x 2 pixels pass.
    const struct {
        const char* what;
        const char* language;
        CSRect rect;
        int height, quality;
    } cases[] = {
        {"three lines each way", "en", {0, 0, 60, 60}, textHeight, 1024},
        {"two lines wide", "en", {0, 0, 40, 60}, textHeight, 341},
        {"a picture among characters may be smaller", "zh", {0, 0, 40, 60}, textHeight, 1024},
        {"no line of text to compare with", "en", {0, 0, 2, 2}, -1, 1024},
    };
    for (const auto& [what, language, rect, height, quality] : cases) {
        SCOPED_TRACE(what);
        const auto page = ::Test::CreateBlankPage(::Test::InLanguage(language));
        EXPECT_EQ(CPictureQualityCalculator(*page, height).CalculateSizeQuality(rect), CQuality(quality));
    }
}

TEST(PictureQualityCalculator, CalculateTextWordsCountQuality)
{
    CPlacedPage page;
    CWords words;
    for (int i = 0; i < 14; ++i)
        words.Add(page.AddWord({0, 30 * i, 50, 30 * i + 20}));
    // With a quality of 977 it is left out of the count, so 14 of the 15 words matter.
    words.Add(page.Add({60, 0, 110, 20}, 977)); // not sure enough
    const CPictureQualityCalculator calculator(*page.Create(), textHeight);
    // Fractions are cut off, not rounded: 1024 * 26 / 39 is 682.7 and 1024 * 15 / 25 is 614.4. The
    // same words weigh more heavily against an image.
    EXPECT_EQ(calculator.CalculateTextWordsCountQuality(words, /*isImage*/ false), CQuality(682)); // 26 / 39
    EXPECT_EQ(calculator.CalculateTextWordsCountQuality(words, /*isImage*/ true), CQuality(614));  // 15 / 25
}

// Each line is 20 pixels high.
TEST(PictureQualityCalculator, CalculateLineTextQuality)
{
    // The gap from 100 to 360 leaves 200 of 460 pixels to words: 1024 * 200 / 460 = 445. A gap of
    // 400 pixels, 20 heights, costs nothing. Words of 100 pixels that share 50 of them lose half
    // of the quality.
    const struct {
        const char* what;
        std::vector<std::pair<CSRect, int>> words; // with their text quality
        int quality;
    } cases[] = {
        {"good words", {{{0, 0, 100, 20}, 1024}, {{110, 0, 200, 20}, 1024}}, 1024},
        {"a gap of 13 heights breaks it, which takes 260 of 460 pixels",
            {{{0, 0, 100, 20}, 1024}, {{360, 0, 460, 20}, 1024}}, 445},
        {"one of 20 heights is a gap between columns", {{{0, 0, 100, 20}, 1024}, {{500, 0, 600, 20}, 1024}}, 1024},
        {"drawn pieces", {{{0, 0, 100, 20}, 0}, {{110, 0, 200, 20}, 0}}, 0},
        {"words that lie on each other", {{{0, 0, 100, 20}, 1024}, {{50, 0, 150, 20}, 1024}}, 512},
    };
    const auto page = ::Test::CreateBlankPage();
    for (const auto& [what, words, quality] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage owner;
        CLineFragment line(/*isInverted*/ false, /*isVertical*/ false);
        for (const auto& [rect, textQuality] : words)
            line.AddWordFragment(owner.Add(rect, textQuality));
        EXPECT_EQ(
            CPictureQualityCalculator(*page, textHeight).CalculateLineTextQuality(line, textHeight), CQuality(quality));
    }
}

TEST(PictureQualityCalculator, CalculateParagraphTextQuality)
{
    const auto page = ::Test::CreateBlankPage();
    const CPictureQualityCalculator calculator(*page, textHeight);
    const auto text = ::Test::MakeParagraph(::Test::MakeLines(*page, {{0, 0, 300, 20}, {0, 30, 300, 50}}));
    // Words 100 pixels wide start every 40, so each covers 60 pixels of the next, which real print
    // doesn't do.
    const auto overlapping = CParagraphDocumentModelObject::FromLine(
        ::Test::MakeLineOfWords(*page, {{0, 0, 100, 20}, {40, 0, 140, 20}, {80, 0, 180, 20}}), TA_Left);
    EXPECT_EQ(calculator.CalculateParagraphTextQuality(*text), CQuality(1024));
    EXPECT_LT(calculator.CalculateParagraphTextQuality(*overlapping), 600);
}

static void drawFrame(CCanvas& canvas)
{
    canvas.Fill(100, 100, 300, 101);
    canvas.Fill(100, 299, 300, 300);
    canvas.Fill(100, 100, 101, 300);
    canvas.Fill(299, 100, 300, 300);
}

static void drawDiagonal(CCanvas& canvas)
{
    // Squares of 1.5 points at steps of 1 point overlap, so the diagonal is one connected stroke.
    for (int i = 0; i < 200; ++i)
        canvas.Fill(100 + i, 100 + i, 101.5 + i, 101.5 + i);
}

// All is in a square of 200 points.
TEST(PictureQualityCalculator, TextMakesAnAreaNoPicture)
{
    const struct {
        const char* what;
        // A plain function pointer is enough, as the lambdas below capture nothing.
        void (*draw)(CCanvas& canvas);
        int quality;
    } cases[] = {
        {"lines from top to bottom", [](CCanvas& canvas) { canvas.DrawColumn(105, 295, 115, 15, 12); }, 0},
        {"two words in a frame",
            [](CCanvas& canvas) {
                drawFrame(canvas);
                canvas.DrawText(150, 200, "Empty frame");
            },
            0},
        {"a drawing", drawDiagonal, 1024},
        {"with labels",
            [](CCanvas& canvas) {
                drawDiagonal(canvas);
                canvas.DrawText(200, 150, "above");
                canvas.DrawText(120, 280, "below");
            },
            1024},
    };
    // The square from 100 to 300 points in pixels at 300 dpi: 100 * 300 / 72 = 416.7, cut off to
    // 416, and 300 * 300 / 72 = 1250.
    const CSRect rect(416, 416, 1250, 1250);
    for (const auto& [what, draw, quality] : cases) {
        SCOPED_TRACE(what);
        CCanvas canvas(400, 400, 300);
        draw(canvas);
        const auto page = Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite));
        const auto& found = *page->GetContent()->WordFragments;
        const CWords words(found.begin(), found.end());
        const auto lines = Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")->BuildLines(words, {});
        const CPictureQualityCalculator calculator(*page, textHeight);
        EXPECT_EQ(
            calculator.CalculateAreaQuality(rect, false, false, {lines->begin(), lines->end()}), CQuality(quality));
        // Both ways to the quality, from ready lines and from bare words, have to agree on each
        // drawing.
        EXPECT_EQ(calculator.CalculateQuality(rect, words), CQuality(quality));
    }
}

// The source document has one line of text, 300 pixels long, that ends in the rectangle.
TEST(PictureQualityCalculator, LooseWordOfSourceDocument)
{
    // The rectangle begins at 200. A word at 350 lies 50 pixels behind the end of the line, and
    // one at 250 lies on it. A text quality of 716 is the least that makes the word apart count as
    // text and brings the result down to 0.
    const struct {
        const char* what;
        int textQuality, wordLeft, quality;
    } cases[] = {
        {"a word apart from the line", 716, 350, 0},
        {"a doubtful one", 715, 350, 1024},
        {"a word of the line", 716, 250, 1024},
    };
    for (const auto& [what, textQuality, wordLeft, quality] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page;
        const Vtl::CPtr<CXObjectInfo> info = new CXObjectInfo;
        // A text run among the items marks the word as coming from the text of the source
        // document.
        info->Items.Add(new CXTextRunObjectInfo);
        page.Content->TextLayerFragments[false]->Add(new CWordFragment({0, 100, 300, 120}));
        page.Add({wordLeft, 100, wordLeft + 40, 120}, textQuality)->XInfo = info;
        EXPECT_EQ(CPictureQualityCalculator(*page.Create(), textHeight).CalculateTextLayerQuality({200, 50, 500, 300}),
            CQuality(quality));
    }
}

}
