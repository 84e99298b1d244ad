/*
 * Checks which lines within a picture are returned as texts of their own, and how they are grouped
 * to blocks. Lines with their text qualities go in together with the picture's region and the
 * page, and the rectangles of the resulting texts are compared. Drawings, rules and the border of
 * the region decide what is dropped or kept apart.
 */
#include "Pictures/PictureTextFetcher.h"

#include "Text/Test/LooseLines.h"
#include "Toolset/Test/PlacedPage.h"

namespace Velmora {

using ::Test::CLooseLine;
using ::Test::CPlacedPage;

// The picture is the left half of the page, at 100 dpi: large drawings are 16 pixels or more each way.
static std::vector<CSRect> fetch(
    const std::vector<CLooseLine>& lines, const CSRect& drawing = {}, const CSRect& verticalRule = {})
{
    CPlacedPage page;
    if (!verticalRule.IsEmpty())
        page.Content->BlackSeparators[true]->Add(new CBlackSeparator(verticalRule, true, CQuality::BestQuality));
    ::Test::CLooseLines found(lines);
    // The drawing goes in among the lines, with a text quality of 0, and not as part of the page.
    if (!drawing.IsEmpty())
        found.Add({drawing, 0});
    const auto region = Image::CreateRegion({0, 0, 500, 600});
    const CUnconstrainedTexts texts = CPictureTextFetcher(*region, page.Create()).Fetch(found.Get(), true);
    // Holds for an empty result too, so cases without texts pass it.
    EXPECT_TRUE(std::ranges::all_of(texts, [](const auto& text) { return text->IsAdditional(); }));
    return ::Test::RectsOfAll(texts);
}

TEST(PictureTextFetcher, Fetch)
{
    const CLooseLine upper{{100, 100, 300, 120}}, lower{{100, 130, 300, 150}};
    const struct {
        const char* what;
        std::vector<CLooseLine> lines;
        CSRect drawing;
        std::vector<CSRect> texts;
    } cases[] = {
        {"no lines", {}, {}, {}},
        {"two lines of one block", {upper, lower}, {}, {{100, 100, 300, 150}}},
        {"a line outside the picture, one at its border",
            {upper, lower, {{450, 100, 600, 120}}, {{600, 100, 800, 120}}}, {}, {{100, 100, 300, 150}}},
        {"a row of strokes", {upper, lower, {{100, 160, 300, 180}, 300}}, {}, {{100, 100, 300, 150}}},
        {"a drawing that cuts a line", {upper, lower}, {280, 125, 350, 200}, {{100, 100, 300, 120}}},
        {"a drawing under all lines", {upper, lower}, {50, 50, 400, 300}, {{100, 100, 300, 150}}},
        {"vertical lines stay alone",
            {{{100, 100, 120, 300}, 1024, false, true}, {{130, 100, 150, 300}, 1024, false, true}}, {},
            {{100, 100, 120, 300}, {130, 100, 150, 300}}},
    };
    for (const auto& [what, lines, drawing, texts] : cases) {
        SCOPED_TRACE(what);
        EXPECT_EQ(fetch(lines, drawing), texts);
    }
}

TEST(PictureTextFetcher, WordsOfTextKeepToTheirLine)
{
    // At 100 the second word stands level with the first, and the line is returned. At 130 it lies
    // wholly below the first, which ends at 120, and the line gives no text at all.
    for (const int top : {100, 130}) {
        CPlacedPage page;
        const Vtl::CPtr<CLineFragment> line = new CLineFragment(page.AddWord({100, 100, 200, 120}));
        line->AddWordFragment(page.AddWord({210, top, 310, top + 20}));
        EXPECT_EQ(CPictureTextFetcher(*page.Region, page.Create()).Fetch({&*line}, true).Size(), top == 100 ? 1 : 0);
    }
}

TEST(PictureTextFetcher, RulesPartBlocks)
{
    // Two columns of two lines with a gap from 200 to 210. The rule stands within it and runs past
    // both lines at the top and bottom, so each column becomes a block.
    const std::vector<CLooseLine> lines = {
        {{50, 100, 200, 120}}, {{50, 130, 200, 150}}, {{210, 100, 360, 120}}, {{210, 130, 360, 150}}};
    EXPECT_EQ(fetch(lines, {}, {204, 90, 206, 160}), (std::vector<CSRect>{{50, 100, 200, 150}, {210, 100, 360, 150}}));
}

}
