/*
 * Checks which text lines and pictures of a page are counted as contents of a cell. Words and
 * pictures are placed around a fixed cell, an extractor is made over the page, and the rectangles
 * that it returns are compared. The page must be filled before the extractor is created from it.
 */
#include "TableGrid/Cells/TableCellExtractors.h"

#include "Toolset/Test/SourcePicture.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CPlacedPage;
using Test::RectsOfAll;

namespace {

const CSRect cell(100, 100, 300, 200);

std::vector<CSRect> getCellLines(const CPlacedPage& page, const CSRect& rect = cell, bool allowVerticalText = false)
{
    // The extractor is a temporary; the rectangles are copied out before it is destroyed at the
    // end of the statement.
    return RectsOfAll(*CTableCellLinesExtractor(page.Create(), 20, allowVerticalText).GetCellLines(rect));
}

}

TEST(TableCellLinesExtractor, HorizontalText)
{
    CPlacedPage page;
    page.AddWord({110, 110, 200, 130});
    page.AddWord({210, 110, 290, 130});
    EXPECT_EQ(getCellLines(page), std::vector<CSRect>()); // a single line could be anything
    page.AddWord({110, 150, 200, 170});
    page.AddWord({270, 150, 330, 170}); // half of it
    page.AddWord({110, 191, 200, 211}); // less than half
    // The word at the right has 30 of its 60 pixels inside and counts, the one at the bottom 9 of
    // 20 and doesn't. The first two words are 10 pixels apart and make one line.
    EXPECT_EQ(getCellLines(page).size(), 3u);
    EXPECT_EQ(getCellLines(page)[0], CSRect(110, 110, 290, 130));
}

TEST(TableCellLinesExtractor, VerticalText)
{
    CPlacedPage page;
    for (const int x : {110, 140}) {
        const Vtl::CPtr<CWordFragment> word = new CWordFragment({x, 110, x + 20, 290});
        word->IsVertical = true;
        word->TextQuality = CQuality::BestQuality;
        page.Content->VertWordFragments->Add(word);
    }
    // Vertical text needs both the permission and a cell that is higher than wide: 70 x 200 will
    // do, 210 x 200 won't.
    const CSRect tall(100, 100, 170, 300), wide(100, 100, 310, 300);
    EXPECT_EQ(getCellLines(page, tall, true).size(), 2u);
    EXPECT_EQ(getCellLines(page, tall, false).size(), 0u);
    EXPECT_EQ(getCellLines(page, wide, true).size(), 0u);
}

TEST(TableCellLinesExtractor, AnswersAreKept)
{
    const CPlacedPage page;
    const CTableCellLinesExtractor extractor(page.Create(), 20, false);
    const CLineFragments* const lines = extractor.GetCellLines(cell);
    extractor.GetCellLines({0, 0, 10, 10});
    // The pointers are compared, so the first answer has to survive a question about another cell.
    EXPECT_EQ(extractor.GetCellLines(cell), lines);
}

TEST(TableCellPicturesExtractor, PicturesInsideCell)
{
    CPlacedPage page;
    for (const CSRect& rect : {CSRect(110, 110, 150, 130), CSRect(110, 131, 150, 150), CSRect(200, 160, 220, 180),
             CSRect(280, 110, 310, 130)})
        ::Test::AddSourcePicture(page, rect, rect);
    // The strips lie one pixel apart, and each result is a pixel larger on every side than what
    // was placed.
    const CTableCellPicturesExtractor extractor(page.Create());
    // The first two are one picture in strips, the last one reaches out of the cell.
    EXPECT_EQ(extractor.GetCellPictures(cell), (Vtl::CArray<CSRect>{{199, 159, 221, 181}, {109, 109, 151, 151}}));
    EXPECT_TRUE(extractor.GetCellPictures({0, 0, 100, 100}).empty());
}
