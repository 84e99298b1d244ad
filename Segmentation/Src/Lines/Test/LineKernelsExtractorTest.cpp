/*
 * Checks which rows the extractor takes for the kernels of text lines. Most tests describe words
 * as bands on a page of 100 by 100 pixels. drawBands turns them into word fragments and an image
 * whose runs name the component that they belong to, and findKernels collects the words of an area
 * and runs the extractor on them. The expected rows are exact, with the end excluded, so
 * neighbouring cases often differ by a single row, stroke or step of quality to pin down a limit.
 * The last two tests work on drawn text instead.
 */
#include "Lines/LineKernelsExtractor.h"

#include "Platform/Image/ImageServices.h"
#include "Platform/Image/RunList.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Test/Canvas.h"
#include "Toolset/Test/DrawnPage.h"
#include "Toolset/Test/LanguageSettings.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Corvaine::IPageObjects;
using Test::InLanguage;
using Vtl::CPtr;

namespace {

using CKernels = Vtl::CArray<CLineKernel>;

// A word at the left edge of the page. Its ink, if it has any, is strokes of its full height, 2 pixels wide.
struct CBand {
    int Top, Bottom;
    int Strokes = 0; // no two words with ink share a row
    int Quality = 1024;
    bool HasKernel = false;
    // A stroke takes 3 columns, 2 of ink and a blank one, so 20 strokes make a word 60 pixels
    // wide. The default reads Strokes, which therefore has to be declared first.
    int Width = 3 * std::max(Strokes, 4);
    int PunctuationQuality = 0;
};

// At 96 dpi, where profiles aren't smoothed and heights count up to 13 rows.
CPtr<IPageObjects> drawBands(const std::vector<CBand>& bands, const Corvaine::CPageSettings& settings = {})
{
    constexpr int size = 100, resolution = 96;
    const CPtr<CPageContent> content = new CPageContent(CSRect(0, 0, size, size), resolution);
    // For each row, the component that each run of ink belongs to, from left to right.
    std::vector<Vtl::CArray<const CRasterComponent*>> owners(size);
    for (const CBand& band : bands) {
        const CPtr<CWordFragment> word = new CWordFragment(CSRect(0, band.Top, band.Width, band.Bottom));
        word->TextQuality = CQuality(band.Quality);
        word->PunctuationQuality = CQuality(band.PunctuationQuality);
        if (band.HasKernel) {
            word->KernelStart = word->GetRect().top;
            word->KernelEnd = word->GetRect().bottom;
        }
        // The assignment replaces what a row holds. A second word with ink in the same row would
        // wipe out the strokes of the first, which is why the bands must not share rows. Words
        // without strokes may lie anywhere.
        if (band.Strokes > 0) {
            const CPtr<CRasterObjectInfo> ink = new CRasterObjectInfo;
            ink->Add(new CRasterComponent(word->GetRect()));
            word->RasterInfo = ink;
            for (int y = band.Top; y < band.Bottom; ++y)
                owners[y].assign(band.Strokes, ink->Components[0]);
        }
        content->WordFragments->Add(word);
    }

    const auto image =
        Vtl::CreateObject<Image::IImageServices>(u"Image.ImageServices")->CreateBWImage(size, size, resolution);
    const auto writer = Vtl::CheckedCast<Image::IRLEImageWriter>(image->GetWriter());
    const CPtr<CExtendedRleImageData> data = new CExtendedRleImageData;
    // Runs and owners come from the same row of the table, so their numbers agree. Rows without
    // ink are written too, with nothing but the end mark, since otherwise all rows below would
    // move up.
    for (const auto& row : owners) {
        CSInterval* end = writer->GetRowBuffer();
        for (int i = 0; i < row.Size(); ++i)
            *end++ = CSInterval(3 * i, 3 * i + 2);
        *end++ = Image::EndOfRuns;
        writer->SetRowEnd(end);
        writer->CloseRow();
        data->AddLine(row);
    }
    content->ExtendedImage = new CExtendedRleImage(image, data);
    return IPageObjects::Create(content, settings);
}

// The area begins at row 1, yet the expected kernels are rows of the page. An answer counted from
// the top of the area would be off by one.
const CSRect areaOfBands(0, 1, 100, 100);

CKernels findKernels(const IPageObjects& page, const CSRect& area, bool isInverted = false)
{
    auto words = CollectObjectsInRect(*page.GetContent()->WordFragments, area);
    std::erase_if(words, [&](const CWordFragment* word) { return word->IsInverted != isInverted; });
    return CLineKernelsExtractor(page, isInverted, area, words).GetLineKernels();
}

struct CCase {
    const char* What;
    std::vector<CBand> Bands;
    CKernels Kernels;
    Corvaine::CPageSettings Settings = {};
};

void expectKernels(const std::vector<CCase>& cases)
{
    for (const auto& [what, bands, kernels, settings] : cases)
        EXPECT_EQ(findKernels(*drawBands(bands, settings), areaOfBands), kernels) << what;
}

}

TEST(LineKernelsExtractor, CutsAndMerges)
{
    // The two halves have 5 blank rows between them. The two words without ink span both halves
    // and tie them together, which counts in Chinese but not by default.
    const std::vector<CBand> hieroglyphs{{10, 20, 4}, {25, 35, 4}, {10, 35}, {10, 35}};
    const std::vector<CBand> marksBelow{{10, 20, 20}, {21, 24, 13}};
    // Beside rows of 20 strokes, rows with 8 or 9 are cut off as ascenders and descenders, while a
    // dip to 12 stays inside. A blank gap closes at 2 rows and parts at 3, unless the script is
    // Arabic or the gap holds some ink.
    expectKernels({
        {"no words", {}, {}},
        {"neither ink nor kernels", {{10, 20}}, {}},
        {"ascenders and descenders", {{5, 10, 8}, {10, 20, 20}, {20, 25, 9}}, {{10, 20}}},
        {"a shallow dip", {{10, 20, 20}, {20, 30, 12}, {30, 40, 20}}, {{10, 40}}},
        {"a gap of 3 rows parts", {{10, 20, 20}, {23, 33, 20}}, {{10, 20}, {23, 33}}},
        {"but not in Arabic", {{10, 20, 20}, {23, 33, 20}}, {{10, 33}}, InLanguage("ar")},
        {"nor when it is dark", {{10, 20, 20}, {20, 23, 8}, {23, 33, 20}}, {{10, 33}}},
        {"a gap of 2 rows closes", {{10, 20, 20}, {22, 32, 20}}, {{10, 32}}},
        {"a merge makes the gap above small", {{10, 13, 20}, {15, 18, 20}, {20, 33, 20}}, {{10, 33}}},
        {"marks of a word join it", {{10, 14, 5, 800}, {16, 29, 20}, {10, 14, 0, 800}, {10, 29}}, {{10, 29}}},
        {"halves of a few hieroglyphs", hieroglyphs, {{10, 35}}, InLanguage("zh")},
        {"would be lines in another script", hieroglyphs, {{10, 20}, {25, 35}}},
        {"a close row of marks is merged", marksBelow, {{10, 24}}},
        {"but Burmese drops it before", marksBelow, {{10, 20}}, InLanguage("my")},
    });
}

TEST(LineKernelsExtractor, RemovesSpuriousLines)
{
    // Specks have no ink here and count as words only. Five of them beside one real word are 5/6
    // of all, more than four fifths. Four are exactly 4/5 and don't remove the line.
    const auto withSpecks = [](int quality, int count) {
        std::vector<CBand> bands(count, {10, 13, 0, 100});
        bands.push_back({10, 20, 10, quality});
        return bands;
    };
    // At 96 dpi 2 points are 2.67 rows, so a kernel of 2 rows is too thin. The weak kernel of 5
    // strokes goes at a distance of 3 rows from the strong one and stays at 11.
    expectKernels({
        {"accents", {{10, 14, 5}, {17, 30, 20}}, {{17, 30}}},
        {"tails", {{10, 23, 20}, {26, 30, 5}}, {{10, 23}}},
        {"a faint line farther away stays", {{10, 14, 5}, {25, 38, 20}}, {{10, 14}, {25, 38}}},
        {"thinner than 2 points", {{10, 12, 20}}, {}},
        {"stays on a rendered page", {{10, 12, 20}}, {{10, 12}}, {.IsSynthetic = true}},
        {"more than four fifths are specks", withSpecks(334, 5), {}},
        {"just four fifths", withSpecks(334, 4), {{10, 20}}},
        {"one fair word saves the line", withSpecks(335, 5), {{10, 20}}},
        {"Chinese wants a better one", withSpecks(335, 5), {}, InLanguage("zh")},
    });
}

TEST(LineKernelsExtractor, ArabicDotsAndTails)
{
    const auto arabic = InLanguage("ar");
    // Below the body the rows hold 5, 12 and 5 strokes. Arabic passes over the thin row 20 and
    // ends the kernel at 22, after the rise, whereas Burmese ends it at 20.
    const std::vector<CBand> riseOfOneRow{{10, 20, 20}, {20, 21, 5}, {21, 22, 12}, {22, 23, 5}};
    // The gap between these has the quality 614, which keeps them apart unless it is halved.
    const CBand faint{10, 14, 5}, line{24, 37, 20};
    const CKernels both{{10, 14}, {24, 37}}, one{{24, 37}};
    // The mark has no ink, so it can't change the profile. It acts through its qualities alone:
    // the faint line goes if the text quality is 408 and the punctuation quality 683, and a change
    // of either by one saves it.
    const auto markAbove = [](int quality, int punctuationQuality) {
        return CBand{.Top = 8, .Bottom = 14, .Quality = quality, .PunctuationQuality = punctuationQuality};
    };
    // Ends are exclusive: the word from 8 to 25 covers row 24, the first of the line, and so
    // belongs to both, while the one from 8 to 24 belongs to the faint kernel alone.
    expectKernels({
        {"a rise of one row cuts nothing off", riseOfOneRow, {{10, 22}}, arabic},
        {"as it does in Burmese", riseOfOneRow, {{10, 20}}, InLanguage("my")},
        {"and as one of two rows does", {{10, 20, 20}, {20, 21, 5}, {21, 23, 12}}, {{10, 20}}, arabic},
        {"a quarter of the strokes is a fringe", {faint, line}, one, arabic},
        {"below the line, too", {{10, 23, 20}, {33, 37, 5}}, {{10, 23}}, arabic},
        {"more is a line", {{10, 14, 6}, line}, both, arabic},
        {"a word of both lines", {faint, line, {8, 25}}, one, arabic},
        {"a word of the faint one alone", {faint, line, {8, 24}}, both, arabic},
        {"a mere mark", {faint, line, markAbove(408, 683)}, one, arabic},
        {"a mark that may be a word", {faint, line, markAbove(409, 683)}, both, arabic},
        {"a doubtful mark", {faint, line, markAbove(408, 682)}, both, arabic},
    });
}

TEST(LineKernelsExtractor, ThaiMarks)
{
    const auto thai = InLanguage("th");
    const CBand line{33, 53, 20}, farLine{75, 95, 20};
    const CKernels letters{{33, 53}, {75, 95}};
    const std::vector<CBand> twoRows{{14, 18, 5, 500}, {22, 26, 5, 500}, line, farLine};
    const CBand twoStoreys{10, 28, 4, 500};
    // Marks need poor words, at most 819 here, and a place that is wide enough. With the next line
    // at 58 the gap below the letters is 5 rows, the same as the one above them, so the two
    // storeys stay a line.
    expectKernels({
        {"two rows of marks", twoRows, letters, thai},
        {"are lines in another script", twoRows, {{14, 18}, {22, 26}, {33, 53}, {75, 95}}},
        {"a row below", {line, {60, 64, 5, 819}, farLine}, letters, thai},
        {"good words are no marks", {line, {60, 64, 5, 820}, farLine}, {{33, 53}, {60, 64}, {75, 95}}, thai},
        {"marks with room for others below", {{19, 23, 4, 500}, line, {80, 100, 20}}, {{33, 53}, {80, 100}}, thai},
        {"two storeys in one row", {twoStoreys, line, farLine}, letters, thai},
        {"not with a quarter of the ink", {{10, 28, 5, 500}, line, farLine}, {{10, 28}, {33, 53}, {75, 95}}, thai},
        {"nor at the usual gap", {twoStoreys, line, {58, 78, 20}}, {{10, 28}, {33, 53}, {58, 78}}, thai},
    });
}

TEST(LineKernelsExtractor, KernelsOfWords)
{
    // Such a word adds nothing to the ink. Without any ink on the page its width is the weight of
    // its rows.
    const auto kernel = [](int top, int bottom, int width = 20) { return CBand{top, bottom, 0, 1024, true, width}; };
    const CBand faint{10, 16, 5}, line{19, 32, 20};
    // The faint kernel would go like an accent. A word's kernel inside it brings it back with its
    // own rows, 10 to 16, not those of the word. In the cases without ink the widths add up to 100
    // in the fullest rows, so a width of 19 is less than a fifth and 20 is not.
    expectKernels({
        {"bring back a removed line", {faint, line, kernel(11, 14)}, {{10, 16}, {19, 32}}},
        {"unless they touch a kept one", {faint, line, kernel(11, 19)}, {{19, 32}}},
        {"or share a word with it", {faint, line, kernel(11, 14), {13, 25}}, {{19, 32}}},
        {"or two claim it", {faint, line, kernel(10, 12), kernel(14, 16)}, {{19, 32}}},
        {"without ink: a tenth parts", {kernel(10, 20, 90), kernel(30, 40, 50), kernel(10, 40, 10)},
            {{10, 20}, {30, 40}}},
        {"less than a fifth is margin", {kernel(10, 20, 81), kernel(5, 25, 19)}, {{10, 20}}},
        {"a fifth is not", {kernel(10, 20, 80), kernel(5, 25, 20)}, {{5, 25}}},
    });
}

// An empty optional means that no single line could be settled on. Kernels of ink and of words
// agree even if they just touch, as 10 to 20 and 20 to 30 do. One blank row between them is enough
// for a contradiction.
TEST(LineKernelsExtractor, SingleLineKernel)
{
    const auto kernel = [](int top, int bottom) { return CBand{top, bottom, 0, 1024, true}; };
    const struct {
        const char* what;
        std::vector<CBand> bands;
        std::optional<CLineKernel> kernel;
    } cases[] = {
        {"no words", {}, {}},
        {"the strongest line", {{10, 20, 10}, {30, 40, 20}}, {{30, 40}}},
        {"ink wins where both touch", {{10, 20, 20}, kernel(20, 30)}, {{10, 20}}},
        {"they disagree", {{10, 20, 20}, kernel(21, 30)}, {}},
        {"no ink", {kernel(21, 30)}, {{21, 30}}},
        {"no ink, two lines", {kernel(5, 10), kernel(21, 30)}, {}},
    };
    for (const auto& [what, bands, expected] : cases) {
        const auto page = drawBands(bands);
        const auto words = CollectObjectsInRect(*page->GetContent()->WordFragments, areaOfBands);
        EXPECT_EQ(CLineKernelsExtractor(*page, false, areaOfBands, words).GetSingleLineKernel(), expected) << what;
    }
}

TEST(LineKernelsExtractor, CountsOnlyTheInkOfItsWordsInItsArea)
{
    const auto page = IPageObjects::Create(::Test::DrawPage({
        "AAA BB  ###",
        "C       ###",
        "        DDD",
        "EEEE    FF ",
    }));
    const auto& all = *page->GetContent()->WordFragments;
    auto words = CollectObjectsInRect(all, page->GetContent()->GetPageRect());
    std::erase_if(words, [](const CWordFragment* word) { return !word->HasKernel(); });
    // Each area gets the same words, so the extractor itself has to leave out those that lie
    // elsewhere. The block of # in the right area must not yield a kernel either.
    const auto kernelsIn = [&](const CSRect& area) {
        return CLineKernelsExtractor(*page, false, area, words).GetLineKernels();
    };
    EXPECT_EQ(kernelsIn({0, 0, 70, 40}), (CKernels{{3, 10}, {13, 20}, {33, 40}}));
    EXPECT_EQ(kernelsIn({70, 0, 110, 40}), (CKernels{{23, 30}, {33, 40}}));
    EXPECT_EQ(kernelsIn({}), CKernels{});
}

TEST(LineKernelsExtractor, FindsTheSmallLettersOfPrint)
{
    constexpr int lines = 8, pixelsPerPoint = 4;
    constexpr int darkBaseLine = 20, lightBaseLine = 26; // of the first lines, in points
    ::Test::CCanvas canvas(450, 140, 72 * pixelsPerPoint);
    canvas.DrawColumn(10, 210, darkBaseLine, lines, 12);
    canvas.Fill(220, 8, 440, 125);
    // The light base lines lie 6 points, half a line, below the dark ones. Kernels of the wrong
    // ink would thus be off by 24 pixels, far beyond the tolerance.
    canvas.DrawColumn(230, 430, lightBaseLine, lines, 12, {.Darkness = 0});
    const auto page = IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite));
    for (const bool isInverted : {false, true}) {
        SCOPED_TRACE(isInverted ? "light ink" : "dark ink");
        const CKernels kernels = findKernels(*page, page->GetContent()->GetPageRect(), isInverted);
        ASSERT_EQ(kernels.Size(), lines);
        for (int i = 0; i < lines; ++i) {
            // The first dark base line is at 20 * 4 = 80 pixels, so the kernel should reach from
            // about 60 to 80.
            const int baseLine = ((isInverted ? lightBaseLine : darkBaseLine) + 12 * i) * pixelsPerPoint;
            EXPECT_NEAR(kernels[i].Bottom, baseLine, 2);
            EXPECT_NEAR(kernels[i].Top, baseLine - 5 * pixelsPerPoint, 3);
        }
    }
}
