/*
 * Checks two changes to finished tables: rows that only continue the row above are merged with it,
 * and columns are split where white gaps lie below each other. Tables are drawn as text, one
 * function is run on them, and the cells are compared with a picture of letters.
 */
#include "TableGrid/Cells/TableRowsMerger.h"

#include "TableGrid/Cells/ByWhiteGapTableCellsSplitter.h"
#include "TableGrid/Test/ChangedCells.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

TEST(TableRowsMerger, Merge)
{
    // A row joins the one above if its text goes on in the first column and its other cell is
    // empty. A drawn line, a second text, a narrow column or a start 20 pixels further right keeps
    // it apart. Empty rows join even under TM_SingleLine, but not under TM_FilledLines.
    const CChangedCells cases[] = {
        {"the text goes on", {"AAAAA:BB", "     :  ", "CCCCC:  ", ".....:..", "DDDDD:  "}, {"ab"}},
        {"a line between", {"AAAAA:BB", "     :  ", "CCCCC:  ", "-----+--", "DDDDD:  "}, {"ab", "cd"}},
        {"two texts", {"AAAAA:BB", "     :  ", "CCCCC:  ", ".....:..", "DDDDD:EE"}, {"ab", "cd"}},
        {"too narrow for lines", {"AA:BBBBB", "  :     ", "CC:     ", "..:.....", "DD:     "}, {"ab", "cd"}},
        {"further right", {"AAAAA   :BB", "        :  ", "CCCCC   :  ", "........:..", "  DDDDD :  "}, {"ab", "cd"}},
        {"the first column is empty above", {"  :AAAAA", "..:.....", "BB:     "}, {"ab", "cd"}},
        {"an empty row", {"AA:BB", "..:..", "  :  "}, {"ab"}},
        {"an empty row below a row of its own", {"AA:BB", "..:..", "  :  "}, {"ab"}, TM_SingleLine},
        {"rows of their own", {"AAAAA:BB", "     :  ", "CCCCC:  ", ".....:..", "DDDDD:  "}, {"ab", "cd"},
            TM_SingleLine},
        {"filled lines", {"AA:BB", "..:..", "  :  "}, {"ab", "cd"}, TM_FilledLines},
        {"three rows", {"AA:BB", "..:..", "  :  ", "..:..", "  :  ", "..:..", "CC:DD"}, {"ab", "cd"}},
    };
    ExpectCells(cases, [](CTableStructure& table) { MergeTableRows(table, false); });
}

// A cell that spans the second and the third row is one of theirs as soon as both are one.
TEST(TableRowsMerger, CellsOverSeveralRows)
{
    const Vtl::CPtr<CTableStructure> table =
        DrawTable({"AA:BB", "..:..", "CC:DD", "..:..", "  :  ", "..:..", "  :  "}).Structure;
    // The second column gets one cell from 15 to 55, over the second and third rows. The grid is
    // then brought into line with the cells before the rows are merged.
    table->GetCellsForChange().MergeCellsInRect({25, 15, 50, 55});
    table->UpdateGridFromCells();
    EXPECT_EQ(GetCellsPicture(*table), (CPicture{"ab", "cd", "ed", "fg"}));
    MergeTableRows(*table, false);
    EXPECT_EQ(GetCellsPicture(*table), (CPicture{"ab", "cd"}));
}

TEST(ByWhiteGapTableCellsSplitter, Split)
{
    // The gap has to be at the same place in the rows: from 20 to 40 above and from 60 to 80 below
    // gives no column. A title across the gap is kept as one cell if two rows below it show the
    // gap; one such row isn't enough.
    const CChangedCells cases[] = {
        {"two texts in each cell", {"AA  BB:CC", "......:..", "DD  EE:FF"}, {"abc", "def"}},
        {"a title over both", {" AAAA :CC", "......:..", "DD  EE:FF", "......:..", "GG  HH:II"}, {"aab", "cde", "fgh"}},
        {"a text at one side", {"AA    :CC", "......:..", "DD  EE:FF", "......:..", "GG  HH:II"}, {"ab", "cd", "ef"}},
        {"a single cell", {" AAAA :CC", "......:..", "DD  EE:FF"}, {"ab", "cd"}},
        {"gaps at different places", {"AA  BBBBBB:CC", "..........:..", "DDDDDD  EE:FF"}, {"ab", "cd"}},
        {"texts at different heights", {"AA    :CC", "    BB:  ", "......:..", "DD  EE:FF"}, {"ab", "cd"}},
    };
    ExpectCells(cases, SplitTableCellsByWhiteGaps);
}
