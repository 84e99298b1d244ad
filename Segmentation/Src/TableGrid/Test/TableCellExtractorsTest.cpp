#include "TableGrid/Cells/TableCellExtractors.h"

#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CPlacedPage;
using Test::RectsOfAll;

namespace {

const CSRect cell(100, 100, 300, 200);

std::vector<CSRect> getCellLines(const CPlacedPage& page, const CSRect& rect = cell, bool allowVerticalText = false)
{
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
    EXPECT_EQ(extractor.GetCellLines(cell), lines);
}
