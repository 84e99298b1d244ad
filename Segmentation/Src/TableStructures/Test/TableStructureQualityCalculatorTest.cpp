/*
 * Pins the numbers that CTableStructureQualityCalculator gives for single aspects of a table, on a
 * scale where 1024 means that nothing speaks against it. Most tables are drawn as text, 10 pixels
 * to a character; the one with bullets is put together from placed letters and words. The tests go
 * through judge, which makes a new calculator for each question, so an answer can outlast a call
 * only through the static cache that the last test creates and destroys.
 */
#include "TableStructures/Quality/TableStructureQualityCalculator.h"

#include "TableGrid/Test/DrawnTable.h"
#include "Toolset/Test/PlacedWords.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

namespace {

using CDrawing = std::vector<std::string>;

// Takes the table by reference and returns a plain quality, so a structure from a temporary
// drawing may be passed: it lives until the end of the calling expression.
CQuality judge(
    const CTableStructure& table, TTableStructureQualityType type, const CTableQualityCalculatorParams& params)
{
    return CTableStructureQualityCalculator(table, -1, params).CalculateQuality(type);
}

}

TEST(TableStructureQualityCalculator, JudgesEachAspect)
{
    // The table has 50 x 30 pixels, with boundaries at x = 25 and y = 15. The merged rectangles of
    // the cases follow from that: {0, 15, 50, 30} is the lower row, {0, 0, 25, 30} the left
    // column.
    const CDrawing fourCells = {"AA:BB", "..:..", "CC:DD"};
    // AA and CC share a cell and start 20 pixels apart, and so do CC and EE, which a row boundary
    // parts. The spacing thus gives no hint where a row ends.
    const CDrawing twoLinesAbove = {"AA:BB", "  :  ", "CC:DD", "..:..", "EE:FF"};
    const struct {
        const char* what;
        TTableStructureQualityType type;
        CDrawing drawing;
        // The members after this one have defaults, and just the two merged cases go beyond it.
        // All cases are therefore judged under TM_General, those about explicit tables too.
        int quality;
        TTableModel model = TM_General;
        CSRect merged = {};
    } cases[] = {
        {"nothing merged", TSQ_Grid, fourCells, 1024},
        {"a merged row", TSQ_Grid, fourCells, 768, TM_General, {0, 15, 50, 30}},
        {"a merged column", TSQ_Grid, fourCells, 384, TM_General, {0, 0, 25, 30}},
        {"an empty column", TSQ_RareRowsAndColumns, {"AA:  :CC", "..:..:..", "DD:  :FF"}, 512},
        {"an empty column between lines", TSQ_RareRowsAndColumns, {"AA|  |CC", "--+--+--", "DD|  |FF"}, 1024},
        {"three empty cells at the left", TSQ_EmptyBounds,
            {"AA:BB", "..:..", "  :CC", "..:..", "  :DD", "..:..", "  :EE", "..:..", "FF:GG"}, 930},
        {"the same beside a line", TSQ_EmptyBounds,
            {"|AA:BB", "|..:..", "|  :CC", "|..:..", "|  :DD", "|..:..", "|  :EE", "|..:..", "|FF:GG"}, 1024},
        {"half of the cells are empty", TSQ_EmptyCells, {"AA:  ", "..:..", "CC:  "}, 910},
        {"four cells", TSQ_CellsCount, fourCells, 614},
        {"one cell", TSQ_CellsCount, {"AA"}, 0},

        {"text over a boundary", TSQ_CellsText, {"AA:BB", "..:..", "CCCCC"}, 41},
        {"text in its cells", TSQ_CellsText, fourCells, 1024},
        {"a cell 12 times as wide as high", TSQ_TooWideText, {"AAAAAAAAAAAA:BB", "............:..", "CC          :DD"},
            950},
        {"short entries", TSQ_TextCovering, fourCells, 677},
        {"long lines", TSQ_TextCovering, {"AAAAAAAAAA:BBBBBBBBBB", "..........:..........", "CCCCCCCCCC:DDDDDDDDDD"},
            0},
        {"no text", TSQ_TextCovering, {"  :  "}, 1024},

        {"words 60 apart in a cell", TSQ_CellsWordSpace, {"AA      BB:CC", "..........:..", "DD        :EE"}, 817},
        {"lines over both columns", TSQ_CellsWordSpace, {"AAAAA", "  :BB", "..:..", "CCCCC", "  :DD"}, 18},
        {"lines 20 apart in both cells", TSQ_InCellsInterline, {"AA:BB", "  :  ", "  :  ", "CC:DD"}, 875},
        {"rows as close as lines", TSQ_InterCellsInterline, twoLinesAbove, 455},
        {"wide lines", TSQ_InterCellsLargeInterlines, twoLinesAbove, 455},
        {"staggered rows", TSQ_SplitBySplitInterline,
            {"AA:  ", "  :BB", "  :  ", "CC:  ", "  :DD", "..:..", "EE:  ", "  :FF"}, 781},
        {"level rows", TSQ_SplitBySplitInterline, twoLinesAbove, 1024},

        {"no borders", TSQ_WhiteBordersForExplicitTable, {"AA|BB"}, 600},
        {"all borders", TSQ_WhiteBordersForExplicitTable, {"+--+", "|AA|", "+--+"}, 1024},
        {"a line between columns, none at the right", TSQ_RightWhiteBordersForNonExplicitTable,
            {"AA|BB:CC", "..|..:..", "DD|EE:FF"}, 614},
        {"rules that reach the right", TSQ_RightWhiteBordersForNonExplicitTable, {"AA|BB:CC", "--+-----", "DD|EE:FF"},
            1024},
        {"a line that ends too early", TSQ_IntercellWhiteBordersForExplicitTable,
            {"AA|BB", "--+--", "CC DD", "     ", "     "}, 784},
    };
    const CTableQualityCalculatorParams params{.Page = CreateBlankPage()};
    for (const auto& [what, type, drawing, quality, model, merged] : cases)
        EXPECT_EQ(judge(*DrawTable(drawing, model, merged).Structure, type, params), quality)
            << GetTableStructureQualityTypeName(type) << ": " << what;
}

TEST(TableStructureQualityCalculator, TextWithColumnsInACell)
{
    // Two dense columns, 20 pixels apart, in the table's only cell.
    const auto table = DrawTable({"AAA  BBB", "CCC  DDD", "EEE  FFF", "GGG  HHH"}).Structure;
    const CTableQualityCalculatorParams params{.Page = CreateBlankPage(), .IsAggressive = true};
    EXPECT_EQ(judge(*table, TSQ_CellsText, params), 672);
}

TEST(TableStructureQualityCalculator, MissingValuesBelowAHead)
{
    // The right column has a text at the top and two empty cells below it, so two of the six cells
    // are empty.
    const auto table = DrawTable({"AA:BB", "..:..", "CC:  ", "..:..", "DD:  "}).Structure;
    const CTableQualityCalculatorParams params{.Page = CreateBlankPage()};
    EXPECT_EQ(judge(*table, TSQ_EmptyCells, params), 950);
    // Once the top row is a header, the same empty cells cost nothing: the quality rises from 950
    // to 1024. No cache exists here, so the second call sees the change.
    table->SetHeader(THM_Explicit, {.TopRows = 1});
    EXPECT_EQ(judge(*table, TSQ_EmptyCells, params), 1024);
}

TEST(TableStructureQualityCalculator, ColumnsOfBullets)
{
    // Three rows, 20 pixels apart: at the left a single box of 10 x 10, at the right a word 30
    // wide.
    const Vtl::CPtr<CLineFragments> lines = new CLineFragments;
    for (const int top : {0, 20, 40}) {
        lines->Add(new CLineFragment(PlaceLetters({{0, top, 10, top + 10}})));
        lines->Add(new CLineFragment(PlaceWord({30, top, 60, top + 10})));
    }
    CTableStructure table({0, 0, 60, 50}, TM_General, 10, 100, lines);
    const auto createWhite = [](bool isVertical, const CSRect& rect) {
        return Vtl::CPtr<CSplitPoint>(new CSplitPoint(isVertical, rect, SPT_WhiteGap));
    };
    // The white gaps fill exactly the space between the texts: 10 to 20 and 30 to 40 between the
    // lines, 10 to 30 between the columns.
    table.SetGrid({.Horizontal = {createWhite(false, {0, 10, 60, 20}), createWhite(false, {0, 30, 60, 40})},
        .Vertical = {createWhite(true, {10, 0, 30, 50})}});
    const CTableQualityCalculatorParams params{.Page = CreateBlankPage()};
    EXPECT_EQ(judge(table, TSQ_ColumnsOfBullets, params), 682);
}

TEST(TableStructureQualityCalculator, KeepsAnswersWhileCached)
{
    const auto table = DrawTable({"AA:BB", "..:..", "CC:DD"}).Structure;
    CTableQualityCalculatorParams params{.Page = CreateBlankPage()};
    // The cache is reached through static functions and isn't tied to one calculator. The checks
    // below are EXPECT, not ASSERT, so that a mismatch still lets the test get to DestroyCache.
    CTableStructureQualityCalculator::CreateCache();
    EXPECT_EQ(judge(*table, TSQ_Grid, params), 1024);
    table->GetCellsForChange().MergeCellsInRect({0, 15, 50, 30});
    // The lower row is merged by now, but the answer from before the change comes back. Whoever
    // changes a structure while the cache exists must reckon with old answers.
    EXPECT_EQ(judge(*table, TSQ_Grid, params), 1024);
    // Other parameters make another question, which is answered from the merged cells.
    params.IsAggressive = true;
    EXPECT_EQ(judge(*table, TSQ_Grid, params), 768);
    CTableStructureQualityCalculator::DestroyCache();
    // Back to the first question, which gave 1024 while cached and gives 768 without the cache.
    params.IsAggressive = false;
    EXPECT_EQ(judge(*table, TSQ_Grid, params), 768);
}
