/*
 * Tests the aspects by which a table's quality is judged, mostly one at a time, so that an
 * expected number can be traced to one cause. Tables are drawn as text at 10 x 10 pixels a sign.
 * The add helpers then put words, drawings or rules into the page content, and judge makes a new
 * page from that content and runs the calculator with the given options. Additions stay in the
 * table, so within a test the order of the steps matters. The last test asks for all aspects
 * together on tables with little or no text.
 */
#include "TableStructures/Quality/TableQualityCalculator.h"

#include "TableGrid/Test/DrawnTable.h"
#include "Toolset/Test/LanguageSettings.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

namespace {

using CDrawing = std::vector<std::string>;

CQuality judge(const CDrawnTable& table, CTableQualityOptions options, CTableQualityCalculatorParams params = {})
{
    // Made on each call, so that whatever was added to the content since the last one is seen.
    // Page and lines are overwritten here; other parameters of the caller are kept.
    params.Page = Corvaine::IPageObjects::Create(table.Content);
    params.Lines = table.Structure->GetLines();
    return CTableQualityCalculator(*table.Structure, params).CalculateQuality(options);
}

void addDrawing(const CDrawnTable& table, const CSRect& rect, const Vtl::CPtr<CRasterObjectInfo>& ink = nullptr)
{
    const Vtl::CPtr<CWordFragment> word = new CWordFragment(rect);
    word->RasterInfo = ink;
    // The worst text and punctuation quality makes the word count as a drawing and not as text.
    // Its ink may be left out where the size alone decides.
    word->TextQuality = word->PunctuationQuality = CQuality::WorstQuality;
    table.Content->WordFragments->Add(word);
}
void addWord(const CDrawnTable& table, const CSRect& rect)
{
    const Vtl::CPtr<CWordFragment> word = new CWordFragment(rect);
    word->TextQuality = CQuality::BestQuality;
    // Good as text but not as punctuation, so it isn't taken for a stray mark.
    word->PunctuationQuality = CQuality::WorstQuality;
    table.Content->WordFragments->Add(word);
}
void addRule(const CDrawnTable& table, const CSRect& rect)
{
    // The longer side gives the direction, and a square counts as horizontal.
    const bool isVertical = rect.Height() > rect.Width();
    table.Content->BlackSeparators[isVertical]->Add(new CBlackSeparator(rect, isVertical, CQuality::BestQuality));
}

// 50 x 30 pixels. Cell boundaries run through the middle of the gaps, at x = 25 and y = 15, and
// the merged rectangles below have to end there.
const CDrawing fourCells = {"AA:BB", "..:..", "CC:DD"};
// Cells of 45 x 25 pixels with their text at the top.
const CDrawing fourLargeCells = {"AAAA:BBBB", "    :    ", "....:....", "CCCC:DDDD", "    :    "};

}

TEST(TableQualityCalculator, JudgesTheGrid)
{
    // Every case asks for one option, so no other aspect can lower its number. The same drawing is
    // used for the unsplit top and bottom row: the first has text in one of five columns and gets
    // half of 1024, the last has text in all of them and loses nothing.
    const struct {
        const char* what;
        TTableQualityOption option;
        CDrawing drawing;
        int quality;
        // The cells inside this rectangle become one; by default nothing is merged. A border at
        // the top moves the merged row down: it takes 0 to 55 without the border and 5 to 65 with
        // it.
        CSRect merged = {};
    } cases[] = {
        {"even columns", TQO_Grid, fourCells, 1024},
        {"a column that takes nearly all of the table", TQO_Grid, {"AAAAAAAAA:B", ".........:.", "CCCCCCCCC:D"}, 293},
        {"a merged row", TQO_ColumnsThroughCells, fourCells, 554, {0, 15, 50, 30}},
        {"a merged column", TQO_RowsThroughCells, fourCells, 494, {0, 0, 25, 30}},
        {"three lines above the table", TQO_MergedFirstRow,
            {"AAAAA", "     ", "BBBBB", "     ", "CCCCC", "..:..", "DD:EE"}, 512, {0, 0, 50, 55}},
        {"the same below a border", TQO_MergedFirstRow,
            {"-----", "AAAAA", "     ", "BBBBB", "     ", "CCCCC", "..:..", "DD:EE"}, 1024, {0, 5, 50, 65}},
        {"three lines in the first row, nothing beside them", TQO_LoneCellFirstRow,
            {"AA:  ", "  :  ", "BB:  ", "  :  ", "CC:  ", "..:..", "DD:EE"}, 768},
        {"two empty columns above the last row", TQO_EmptyTopBlock,
            {"  :  :CC", "..:..:..", "  :  :DD", "..:..:..", "  :  :EE", "..:..:..", "AA:BB:FF"}, 853},
        {"a first row with text in one column", TQO_UnsplitTopRow,
            {"AA:  :  :  :  ", "..:..:..:..:..", "BB:CC:DD:EE:FF"}, 512},
        {"a last row with text in all columns", TQO_UnsplitBottomRow,
            {"AA:  :  :  :  ", "..:..:..:..:..", "BB:CC:DD:EE:FF"}, 1024},
        {"nothing between two lines", TQO_EmptyRuledColumn, {"AA|  |BB", "CC|  |DD"}, 716},
        {"a grid that keeps away from the frame", TQO_RuledTableWithWhiteMargins,
            {
                "+------------------+",
                "|                  |",
                "|                  |",
                "|    ----------    |",
                "|    |AAA|BBBB|    |",
                "|    ----------    |",
                "|                  |",
                "|                  |",
                "+------------------+",
                "| DDDDDDDDDDDDDDDD |",
                "+------------------+",
            },
            512},
        {"a grid that fills it", TQO_RuledTableWithWhiteMargins,
            {"+---+---+", "|AAA|BBB|", "+---+---+", "|CCC|DDD|", "+---+---+"}, 1024},
    };
    for (const auto& [what, option, drawing, quality, merged] : cases)
        EXPECT_EQ(judge(DrawTable(drawing, TM_General, merged), option), quality) << what;
}

TEST(TableQualityCalculator, WordsOfThePage)
{
    CDrawnTable table = DrawTable(fourCells);
    EXPECT_EQ(judge(table, {TQO_WordsCutByBorder, TQO_GarbageInBody}), 1024);
    // The word is 50 pixels wide, but the table ends at x = 50, so 20 x 10 pixels of it lie inside
    // and the rest sticks out.
    addWord(table, {30, 0, 80, 10}); // 200 of the table's 1500 pixels
    EXPECT_EQ(judge(table, TQO_WordsCutByBorder), 537);
    // The word that was cut still reads as good text, so it is no garbage.
    EXPECT_EQ(judge(table, TQO_GarbageInBody), 1024);

    // Two drawings of the text's size; a third one is too large for a table of 1500 pixels.
    addDrawing(table, {5, 2, 15, 12});
    addDrawing(table, {30, 2, 40, 12});
    EXPECT_EQ(judge(table, TQO_GarbageInBody), 930);
    // At 20 x 20 pixels this one alone covers 400 of the 1500, and the quality drops to 0 at once.
    addDrawing(table, {5, 5, 25, 25});
    EXPECT_EQ(judge(table, TQO_GarbageInBody), 0);

    // Text over the right border.
    EXPECT_EQ(judge(DrawTable({"AA:BB|", "..:..|", "CC:DDD"}), TQO_TextOutsideBorderCells), 205);
}

// It may divide the head of the columns from that of the rows.
TEST(TableQualityCalculator, StrokeInTheTopLeftCell)
{
    // The empty cell at the top left reaches over two lines, about 30 x 25 pixels, which leaves
    // room for a stroke that runs from corner to corner.
    const CDrawnTable table = DrawTable({"|  :BB", "|  :  ", "|..:..", "|AA:CC"});
    const Vtl::CPtr<CRasterObjectInfo> stroke = new CRasterObjectInfo;
    // 70 black pixels in a box of 25 x 25 are about a ninth of it, as sparse as a thin line. With
    // this ink the drawing isn't judged as garbage.
    stroke->BlackPixels = 70;
    stroke->HorzRuns = stroke->VertRuns = 40;
    addDrawing(table, {6, 0, 31, 25}, stroke);
    EXPECT_EQ(judge(table, TQO_GarbageInBody), 1024);

    // The cell below absorbs the empty one.
    CTableCellsStructure& cells = table.Structure->GetCellsForChange();
    // The first cell is the empty one with the stroke, so its bottom neighbour is the cell with
    // AA. After the merge the stroke shares a cell with text, and it must still be accepted.
    cells.MergeWithNeighbour(cells.begin()->GetSingleNeighbour(S_Bottom), S_Top);
    // The merge changed the cells alone; the grid has to be brought in line with them before the
    // table is judged again.
    table.Structure->UpdateGridFromCells();
    EXPECT_EQ(judge(table, TQO_GarbageInBody), 1024);
}

TEST(TableQualityCalculator, InvertedZones)
{
    const CDrawnTable table = DrawTable(fourLargeCells);
    // The zone ends exactly on the borders of the second row, so it crosses no cell.
    table.Content->InvertedZones->Add(new CInvertedZone(CSRect(0, 25, 90, 50))); // a whole row
    EXPECT_EQ(judge(table, TQO_InvertedZonesCrossingCells), 1024);
    // It covers 12 of the cell's 25 pixels in height and ends inside it. The first zone is still
    // there but costs nothing, so the loss comes from this one.
    table.Content->InvertedZones->Add(new CInvertedZone(CSRect(0, 0, 45, 12))); // half a cell
    EXPECT_EQ(judge(table, TQO_InvertedZonesCrossingCells), 615);
}

TEST(TableQualityCalculator, Separators)
{
    CDrawnTable table = DrawTable(fourLargeCells);
    // At 12 to 14 it is off the grid, whose rows meet at 25, but it lies right below text that
    // ends at 10 and is accepted as an underline.
    addRule(table, {0, 12, 90, 14}); // underlines the first row
    EXPECT_EQ(judge(table, {TQO_SeparatorsOffGrid, TQO_SeparatorsLeavingTable}), 1024);
    // The text of the second row ends at 40, so this rule is too far down to underline it and
    // counts as off the grid.
    addRule(table, {0, 46, 90, 48});
    EXPECT_EQ(judge(table, TQO_SeparatorsOffGrid), 945);
    // The table ends at 50, so three quarters of this rule are outside.
    addRule(table, {20, 0, 22, 200});
    EXPECT_EQ(judge(table, TQO_SeparatorsLeavingTable), 910);

    // Three lines to write on.
    table = DrawTable({"AA       ", "         ", "BB       ", "         ", "CC       "});
    // The rules begin at 25, to the right of texts that end at 20, and lie at the foot of each
    // line. The table was drawn anew, so the earlier rules are gone.
    for (const int top : {9, 29, 49})
        addRule(table, {25, top, 90, top + 2});
    EXPECT_EQ(judge(table, TQO_FillInRules), 512);
}

TEST(TableQualityCalculator, StripsEmptiness)
{
    // All columns are alike, each with two filled cells and an empty one, while the last row
    // differs from the other two by being empty. So the rows lose quality and the columns don't.
    const CDrawnTable table = DrawTable({"A:B:C:D:E:F", ".:.:.:.:.:.", "G:H:I:J:K:L", ".:.:.:.:.:.", " : : : : : "});
    const CTableQualityCalculatorParams params{
        .Page = Corvaine::IPageObjects::Create(table.Content), .Lines = table.Structure->GetLines()};
    const auto [rows, columns] = CTableQualityCalculator(*table.Structure, params).CalculateStripsEmptinessQualities();
    EXPECT_EQ(rows, 256); // the last row is half as good as the others, twice
    EXPECT_EQ(columns, 1024);
}

// What real pages hold: no aspect may raise an error on any of it.
TEST(TableQualityCalculator, TablesWithoutText)
{
    // Drawings without any text stand beside ones with a single word, with and without a full set
    // of rules.
    const CDrawing drawings[] = {{" "}, {"   ", "   "}, {"+--+", "|  |", "+--+"},
        {"+--+--+", "|  |  |", "+--+--+", "|  |  |", "+--+--+"}, {"AA"}, {"###|A", "---+-", "B  |C"},
        {"#:A", ".:.", " : "}};
    for (const CDrawing& drawing : drawings) {
        const CDrawnTable table = DrawTable(drawing);
        const CTableStructure& drawn = *table.Structure;
        // -1 stands for a table whose text height isn't known.
        for (const int textHeight : {10, -1}) {
            if (textHeight == -1 && !drawn.IsFullyRuled())
                continue; // white boundaries are found by text
            // The structure is built again on the grid of the drawing, because the text height is
            // given when it is constructed.
            CTableStructure structure(drawn.GetRect(), TM_ExplicitSeparators, textHeight, 100, drawn.GetLines());
            structure.SetGrid(drawn.GetGrid().GetSplitPoints());
            for (const int textType : {Corvaine::TT_Image, Corvaine::TT_Source}) {
                const CTableQualityCalculatorParams params{
                    .Page = Corvaine::IPageObjects::Create(table.Content, InLanguage("en", textType)),
                    .Lines = drawn.GetLines(),
                    .UseFramedWordTest = true,
                    .CheckInvertedZones = true};
                const CTableQualityCalculator calculator(structure, params);
                // Sets all bits from 0 up to that of the named option: for an option with the
                // value 3 it would be 16 - 1 = 15, bits 0 to 3. Options placed after it in the
                // enumeration would not be covered.
                const auto allOptions = CTableQualityOptions::FromBits((2u << TQO_LoneCellFirstRow) - 1);
                // The numbers themselves don't matter here; what counts is that the calls come
                // back with a quality that isn't negative. The first line of the drawing tells
                // which table failed.
                EXPECT_GE(calculator.CalculateQuality(allOptions), 0) << drawing[0];
                EXPECT_GE(calculator.CalculateStructureQuality(AllTableStructureQualityTypes), 0) << drawing[0];
                EXPECT_GE(calculator.CalculateStripsEmptinessQualities().Rows, 0) << drawing[0];
            }
        }
    }
}
