/*
 * Checks how blocks are rated as text, which of them are removed as garbage, and how a rectangle
 * is fitted to the words in it. CPageOfWords starts from a blank drawing, so its words are just
 * those that a test adds. RateBlock builds the page, so the language and the words must be set
 * before it is called.
 */
#include "Rxyc/GarbageRxycBlocksRemover.h"

#include "Rxyc/Test/DrawnCut.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

namespace {

struct CWord {
    CSRect Rect;
    int Quality = 1024;
};

// 400 pixels square; a point is one pixel.
struct CPageOfWords : CDrawnCut {
    explicit CPageOfWords(const std::vector<CWord>& words) : CDrawnCut(CRows(40, std::string(40, ' ')))
    {
        for (const CWord& word : words)
            AddWord(word.Rect, word.Quality);
    }

    // Of the block {100, 100, 200, 200}, given all words, in an area that ends at x = 205.
    CQuality RateBlock()
    {
        // Stands outside the page's tree and gets even the words that lie partly or wholly outside
        // it, so the rating has to sort these out itself.
        CRxycBlock block(Page(), {100, 100, 200, 200});
        for (const auto& word : *Content->WordFragments)
            block.AddWordFragment(word);
        return CGarbageRxycBlocksRemover(*Image::CreateRegion({0, 0, 205, 400}), *Content, false)
            .CalculateTextQuality(block);
    }
};

}

// Heights count from 4 to 8, areas from 6 to 100, numbers from 1 to 16.
TEST(GarbageRxycBlocksRemover, CalculatesTextQuality)
{
    // Each measure grows evenly over its range, and for words that aren't weak the best one
    // counts. A height of 6 gives (6 - 4) / (8 - 4), a half, or 512; an area of 53 gives (53 - 6)
    // / (100 - 6), also a half; four dots give (4 - 1) / (16 - 1), a fifth, or 204.
    const struct {
        const char* what;
        std::vector<CWord> words;
        int quality;
    } cases[] = {
        {"a letter", {{{110, 110, 112, 118}}}, 1024},
        {"a picture", {{{110, 110, 190, 190}, 255}}, 0},
        {"half high", {{{110, 110, 111, 116}}}, 512},
        {"flat, but half the area", {{{110, 110, 163, 111}}}, 512},
        {"weak: half the height, a quarter of the area", {{{110, 110, 113, 118}, 511}}, 512},
        {"a weak speck", {{{110, 110, 111, 122}, 511}}, 0},
        {"four dots", {{{110, 110, 111, 111}}, {{120, 110, 121, 111}}, {{130, 110, 131, 111}}, {{140, 110, 141, 111}}},
            204},
        {"two points inside", {{{50, 110, 102, 120}}}, 0},
        {"three points inside", {{{50, 110, 103, 120}}}, 1024},
        {"leaving the area", {{{150, 110, 206, 120}}}, 0},
    };
    for (const auto& [what, words, quality] : cases) {
        SCOPED_TRACE(what);
        EXPECT_EQ(CPageOfWords(words).RateBlock(), quality);
    }
}

TEST(GarbageRxycBlocksRemover, TrustsSourceDocument)
{
    CPageOfWords page({});
    // One pixel of the worst quality would count for nothing as a drawn word; the XInfo alone
    // lifts the rating to the top.
    page.AddWord({110, 110, 111, 111}, 0).XInfo = new CXObjectInfo;
    EXPECT_EQ(page.RateBlock(), 1024);
}

TEST(GarbageRxycBlocksRemover, CountsCjkNumeralsButNotDashes)
{
    for (const auto& [language, strokes, quality] : {std::tuple("zh", 2, 1024), {"zh", 1, 0}, {"en", 2, 0}}) {
        CPageOfWords page({});
        page.Language->Languages = {language};
        page.AddWord({190, 100, 300, 130}); // gives the text height, but leaves the area
        // Draws solid bars of 26 x 4 pixels, one below the other: each row is one horizontal run
        // and each column one vertical run. Two of them can be a numeral in Chinese, while a
        // single one may be a dash.
        for (int i = 0; i < strokes; ++i) {
            const Vtl::CPtr<CRasterComponent> ink = new CRasterComponent({110, 150 + 14 * i, 136, 154 + 14 * i});
            ink->BlackPixels = 26 * 4;
            ink->HorzRuns = 4;
            ink->VertRuns = 26;
            const Vtl::CPtr<CRasterObjectInfo> info = new CRasterObjectInfo;
            info->Add(ink);
            page.AddWord(ink->GetRect(), 64).RasterInfo = info;
        }
        EXPECT_EQ(page.RateBlock(), quality) << language << strokes;
    }
}

// The blocks rate 0, 512, 1024 and 0. The first survives since it touches the area's left edge,
// the third since it reaches 768. The others are listed from the worst up.
TEST(GarbageRxycBlocksRemover, SparesTextTheEdgeAndTheLastBlock)
{
    CPageOfWords page({{{0, 10, 50, 20}, 0}, {{100, 10, 101, 16}}, {{200, 10, 250, 20}}, {{300, 10, 350, 20}, 0}});
    for (const auto& word : *page.Content->WordFragments) {
        const CSRect rect(word->GetRect().left, 10, word->GetRect().left + 50, 20);
        page.Root().AddLast(Vtl::CPtrOwner<CRxycBlock>(new CRxycBlock(page.Page(), rect)))->AddWordFragment(word);
    }
    const CRxycCoverage all(page.Page(), CQuality::WorstQuality);

    CRxycCoverage coverage = all;
    const auto result =
        CGarbageRxycBlocksRemover(*page.Area, *page.Content, false).RemoveGarbage(CQuality(768), coverage);
    EXPECT_EQ(coverage.GetBlocks(), (CRxycBlocks{&all[0], &all[2]}));
    EXPECT_EQ(result.Removed, (CRxycBlocks{&all[3], &all[1]}));
    EXPECT_EQ(result.Quality, 1024 - 512 / 4);

    // With the good block gone and the area drawn out to -5, nothing protects the first block by
    // its place any more. All three left rate below 768, yet one has to stay.
    coverage = all;
    coverage.RemoveAt(2);
    const auto widerArea = Image::CreateRegion({-5, 0, 400, 400});
    CGarbageRxycBlocksRemover(*widerArea, *page.Content, false).RemoveGarbage(CQuality(768), coverage);
    EXPECT_EQ(coverage.GetBlocks(), CRxycBlocks{&all[0]});
}

// The rectangle shrinks to its words and then grows over those that its side cuts. The word up to
// 220 is cut at 200, and only after taking it in does the rectangle reach the next one, which
// starts at 210 and ends at 260.
TEST(GarbageRxycBlocksRemover, ExpandsRect)
{
    const CSRect text(100, 100, 180, 130);
    const struct {
        const char* what;
        std::vector<CWord> words;
        CSRect result;
    } cases[] = {
        {"too little mass is trimmed", {{{60, 60, 70, 70}, 200}}, text},
        {"enough stays", {{{60, 60, 70, 70}, 300}}, {60, 60, 180, 130}},
        {"cut words, one after the other", {{{170, 110, 220, 120}}, {{210, 125, 260, 135}}}, {100, 100, 260, 135}},
        {"a word that only grazes it", {{{170, 128, 220, 138}}}, text},
        {"a doubtful one", {{{170, 110, 220, 120}, 256}}, text},
        {"one that leaves the area", {{{170, 110, 301, 120}}}, text},
    };
    const auto area = Image::CreateRegion({0, 0, 300, 300});
    for (const auto& [what, words, result] : cases) {
        SCOPED_TRACE(what);
        CPageOfWords page(words);
        page.AddWord(text);
        const CGarbageRxycBlocksRemover remover(*area, *page.Content, false);
        EXPECT_EQ(remover.ExpandRect({50, 50, 200, 200}, 6, 1, 1), result);
        // No word lies here, so nothing is left of the rectangle.
        EXPECT_EQ(remover.ExpandRect({0, 0, 50, 50}, 6, 1, 1), CSRect());
    }
}
