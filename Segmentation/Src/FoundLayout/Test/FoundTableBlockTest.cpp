/*
 * Tries the table block on the sample table of seven cells: the rectangles of its cells, their
 * neighbours on a given side, and a copy that must not follow changes to the original. The last
 * test builds one-cell tables instead, to see which grids and cells the constructor refuses. Cells
 * go by their index in the table, which is the number drawn in the sample's picture.
 */
#include "FoundLayout/FoundTableBlock.h"

#include "FoundLayout/Test/FoundTables.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

using namespace Velmora;
using ::Test::CreateSampleFoundTable;

namespace {

// Pointer subtraction turns a neighbour into its index, which works only while GetNeighbours
// points into the table's own cell array. The order of the result is kept, so the tests check that
// too.
std::vector<int> getNeighbourNumbers(const CFoundTableBlock& table, int cell, TSide side)
{
    std::vector<int> numbers;
    for (const CFoundTableCell* neighbour : table.GetNeighbours(table.GetCells()[cell], side))
        numbers.push_back(static_cast<int>(neighbour - table.GetCells().data()));
    return numbers;
}

}

TEST(FoundTableBlock, CellRectsEndAtSplitPointsButNotAtThoseOfBorders)
{
    const auto table = CreateSampleFoundTable();
    const CFoundTableCells& cells = table->GetCells();
    EXPECT_EQ(table->GetCellRect(cells[0]), CSRect(100, 100, 300, 150));
    EXPECT_EQ(table->GetCellRect(cells[3]), CSRect(160, 150, 300, 200));
    // The right border stands at 398, yet the cell runs on to the table's edge at 400.
    EXPECT_EQ(table->GetCellRect(cells[6]), CSRect(100, 240, 400, 300));
    EXPECT_EQ(table->GetSplitPoint(cells[6], S_Right)->GetPosition(), 398);
    EXPECT_EQ(table->GetSplitPoint(cells[6], S_Bottom), nullptr);
}

TEST(FoundTableBlock, Neighbours)
{
    const struct {
        const char* What;
        int Cell;
        TSide Side;
        std::vector<int> Neighbours;
    } cases[] = {
        {"none at the near border", 0, S_Left, {}},
        {"none at the far border", 5, S_Right, {}},
        {"two below a wide cell", 0, S_Bottom, {2, 3}},
        {"two beside a tall cell", 1, S_Left, {0, 3}},
        {"one that starts earlier", 3, S_Right, {1}},
        {"from left to right, not in the order given", 5, S_Top, {3, 1}},
        {"a common corner is not enough", 4, S_Top, {2}},
    };
    const auto table = CreateSampleFoundTable();
    for (const auto& [what, cell, side, neighbours] : cases)
        EXPECT_EQ(getNeighbourNumbers(*table, cell, side), neighbours) << what;
}

TEST(FoundTableBlock, CopyHasSplitPointsAndCellsOfItsOwn)
{
    const auto table = CreateSampleFoundTable();
    const Vtl::CPtr<CFoundBlock> block = table->Copy();
    const auto& copy = dynamic_cast<const CFoundTableBlock&>(*block);
    const CFoundTableGrid& grid = table->GetGrid();
    for (CSplitPoint* splitPoint : {grid.Borders[S_Top], grid.Horizontal[0], grid.Vertical[0]})
        splitPoint->Offset(5, 5);

    // If the copy shared its split points with the original, this corner would now be at (165,
    // 155).
    EXPECT_EQ(copy.GetCellRect(copy.GetCells()[3]), CSRect(160, 150, 300, 200));
    EXPECT_EQ(copy.GetGrid().Borders[S_Top]->GetPosition(), 101);
    EXPECT_EQ(getNeighbourNumbers(copy, 1, S_Left), std::vector({0, 3}));
    EXPECT_TRUE(copy.NeedsTableAnalysis());
}

TEST(FoundTableBlock, RefusesWhatIsNoTable)
{
    const CSRect rect(0, 0, 100, 100);
    const Vtl::CPtr<CSplitPoint> rule = new CSplitPoint(true, {49, 0, 52, 100}, SPT_BlackSeparator);
    const auto getError = [](const CSRect& rect, const CSplitPoints& vertical, const std::array<int, 4>& lines) {
        return ThrownError([&] { CFoundTableBlock(rect, {.Vertical = vertical}, {{CSRect(), lines}}); });
    };
    EXPECT_EQ(getError(rect, {}, {0, 0, 1, 1}), "");
    EXPECT_EQ(getError({}, {}, {0, 0, 1, 1}), "InternalError");
    EXPECT_EQ(getError(rect, {rule, rule}, {0, 0, 3, 1}), "InternalError");
    EXPECT_EQ(getError(rect, {rule}, {1, 0, 1, 1}), "InternalError");
    // Without horizontal rules the last line across is 1, so a bottom of 2 lies outside the grid.
    EXPECT_EQ(getError(rect, {rule}, {0, 0, 2, 2}), "InternalError");
}
