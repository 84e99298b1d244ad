#include "MultiColumn/StructureFinder/TextPieces.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

namespace Velmora {

namespace {

using CRects = std::vector<CSRect>;

struct CMark {
    CSRect Rect;
    int PunctuationQuality;
};

}

TEST(TextPieces, Find)
{
    const CSRect line(100, 100, 400, 110);
    const struct {
        const char* what;
        CRects words;
        std::vector<CMark> marks;
        int textType;
        Vtl::CRect region;
        CRects pieces; // none: there is no text
        CRects foundMarks;
    } cases[] = {
        {"words of a line", {{100, 100, 240, 110}, {250, 100, 400, 110}}, {}, 0, {0, 0, 1000, 600}, {line}, {}},
        {"two columns", {line, {440, 100, 700, 110}}, {}, 0, {0, 0, 1000, 600}, {line, {440, 100, 700, 110}}, {}},
        {"only short words", {{100, 100, 130, 110}}, {}, 0, {0, 0, 1000, 600}, {}, {}},
        {"tiny print", {{100, 100, 400, 103}}, {}, 0, {0, 0, 1000, 600}, {}, {}},
        {"a lone mark, and a speck", {line}, {{{700, 300, 704, 304}, 1024}, {{800, 300, 804, 304}, 512}}, 0,
            {0, 0, 1000, 600}, {line}, {{700, 300, 704, 304}}},
        {"at the end of the region", {line, {100, 200, 400, 210}}, {}, 0, {0, 0, 1000, 206},
            {line, {100, 200, 400, 206}}, {}},
        {"mostly beyond it", {line, {100, 200, 400, 210}}, {}, 0, {0, 0, 1000, 204}, {line}, {}},
        {"lines of a source document overlap", {{100, 100, 400, 120}, {100, 115, 400, 135}, {100, 130, 400, 150}}, {},
            Corvaine::TT_Source, {0, 0, 1000, 600}, {{100, 103, 400, 117}, {100, 118, 400, 132}, {100, 133, 400, 147}},
            {}},
    };
    for (const auto& [what, words, marks, textType, region, pieces, foundMarks] : cases) {
        SCOPED_TRACE(what);
        ::Test::CPlacedPage page;
        page.Language->TextType = textType;
        for (const CSRect& word : words)
            page.AddWord(word);
        for (const auto& [rect, punctuationQuality] : marks)
            page.Add(rect, 64, punctuationQuality);
        const auto found = FindTextPieces(*page.Create(), *Image::CreateRegion(region));
        EXPECT_EQ(found ? ::Test::RectsOfAll(found->Words) : CRects(), pieces);
        EXPECT_EQ(found ? CRects(found->Marks.begin(), found->Marks.end()) : CRects(), foundMarks);
    }
}

// A drawing whose rectangle holds text keeps to its ink, and swallows what stands on it.
TEST(TextPieces, Drawings)
{
    ::Test::CPlacedPage page;
    page.AddWord({100, 100, 400, 110});
    page.AddWord({150, 300, 400, 310}); // beside the strokes
    page.AddWord({105, 400, 130, 410}); // on one
    const auto drawing = page.Add({100, 200, 500, 500}, 0);
    const auto shape = Image::CreateRegionFromRects({{100, 200, 500, 210}, {100, 200, 110, 500}});
    drawing->OwnRegion = shape;
    const auto found = FindTextPieces(*page.Create(), *page.Region);
    ASSERT_TRUE(found);
    EXPECT_EQ(
        ::Test::RectsOfAll(found->Words), (CRects{{100, 100, 400, 110}, {100, 200, 500, 500}, {150, 300, 400, 310}}));
    EXPECT_TRUE(found->Words[1]->OwnRegion->IsEqualTo(*shape));
}

}
