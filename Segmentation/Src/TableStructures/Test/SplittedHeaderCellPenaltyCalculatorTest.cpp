/*
 * Tests the two penalties for splitting a header cell: one for cutting through vertical lines of
 * text, one for leaving empty parts. The page holds two vertical words for the first, and a drawn
 * cell with a short text serves the second. The calculator is given the table parameters and both
 * extractors, all made from the same page.
 */
#include "TableStructures/Scoring/SplittedHeaderCellPenaltyCalculator.h"

#include "TableGrid/Test/DrawnTable.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

TEST(SplittedHeaderCellPenaltyCalculator, Penalties)
{
    CPlacedPage page;
    // Two upright words, 20 pixels wide, that both run from 10 to 110.
    for (const int x : {5, 35}) {
        const Vtl::CPtr<CWordFragment> word = new CWordFragment({x, 10, x + 20, 110});
        word->IsVertical = true;
        word->TextQuality = CQuality::BestQuality;
        page.Content->VertWordFragments->Add(word);
    }
    CTableStructuresComparatorCommonParams table;
    table.Page = page.Create();
    table.AverageLineHeight = 20;
    const CTableCellLinesExtractor cellLines(table.Page, 20, true);
    const CTableCellPicturesExtractor cellPictures(table.Page);
    const CSplittedHeaderCellPenaltyCalculator calculator(table, cellLines, cellPictures);

    // A cell of 60 x 120 with text from 40 to 60.
    std::vector<std::string> rows(12, "      ");
    rows[4] = rows[5] = "AAA   ";
    const auto drawn = DrawTable(rows).Structure;
    const CTableCell& cell = *drawn->GetCells().begin();
    const auto at = [](int y, CSplitPointTypes type = SPT_WhiteGap) {
        return Vtl::CPtr<CSplitPoint>(new CSplitPoint(false, {0, y - 1, 60, y + 1}, type));
    };

    // At 60 the split goes through the middle of both words. At 10 it just meets their upper ends
    // and costs half as much.
    EXPECT_EQ(calculator.CalculateCutLinesPenalty(cell, {at(60)}), 10);
    EXPECT_EQ(calculator.CalculateCutLinesPenalty(cell, {at(10)}), 5);
    EXPECT_EQ(calculator.CalculateCutLinesPenalty(cell, {}), 0);

    // The empty parts are 0 to 20, 20 to 30, 70 to 90 and 90 to 120, together 80 pixels. On the
    // way from 30 to 120 that is 50 of 90, or 5.6 of 10, which agrees with the 6.
    EXPECT_EQ(calculator.CalculateEmptyPartsPenalty(cell, {at(20), at(30), at(70), at(90)}), 6) << "80 of 30 to 120";
    // The split at 50 goes through the text, so the parts on both sides of it hold some. What is
    // left empty is the 20 pixels above the drawn split, and they cost nothing.
    EXPECT_EQ(calculator.CalculateEmptyPartsPenalty(cell, {at(20, SPT_BlackSeparator), at(50)}), 0);
}
