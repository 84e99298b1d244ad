/*
 * Checks what a table head knows about the split points that its cells cover, and when two sets of
 * parameters for analysing a head are equal. One head is described by cell ranges and split
 * points, once at the top and once turned to the left, and has to give matching answers. The
 * parameters are rebuilt from a changing table and compared with a set made earlier.
 */
#include "TableGrid/Structure/TableHeaderStructure.h"

#include "TableGrid/Test/DrawnTable.h"
#include "Toolset/Test/PlacedPage.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CPlacedPage;
using Test::CreateSplitPoints;

TEST(TableHeaderStructure, HiddenLevels)
{
    // Two levels over four columns: a cell over the first three, and below it one over the first two.
    const CTableHeaderCells cells = {{{}, {0, 0, 0, 2}}, {{}, {0, 1, 3, 3}}, {{}, {1, 1, 0, 1}}, {{}, {1, 1, 2, 2}}};
    const CSplitPoints splitPoints = CreateSplitPoints(true, {100, 200, 300});
    const CTableHeaderStructure top(THM_Explicit, S_Top, 2, cells, splitPoints);
    // The boundary at 100 is covered in both levels and therefore hidden, the one at 200 only by
    // the wide cell of the first level, the one at 300 by none.
    EXPECT_TRUE(top.IsSplitPointHidden(*splitPoints[0]));
    EXPECT_EQ(top.GetHiddenLevelsCount(*splitPoints[1]), 1);
    EXPECT_EQ(top.GetHiddenLevelsCount(*splitPoints[2]), 0);
    // One that was made anew is as good; another isn't known.
    EXPECT_EQ(top.GetHiddenLevelsCount(*CreateSplitPoints(true, {200})[0]), 1);
    EXPECT_EQ(top.GetHiddenLevelsCount(*CreateSplitPoints(true, {201})[0]), -1);
    EXPECT_EQ(ThrownError([&] { top.GetHiddenLevelsCount(*CreateSplitPoints(false, {200})[0]); }), "InternalError");

    EXPECT_TRUE(top.HasCellEndingAt({0, 0, 0, 0}, 2));
    EXPECT_FALSE(top.HasCellEndingAt({1, 1, 0, 0}, 0));
    // For a head at the top the rows of the range choose the levels, and the second argument is
    // the column. One level is enough: the cell of the second level ends at column 1, that of the
    // first doesn't.
    EXPECT_TRUE(top.HasCellEndingAt({0, 1, 0, 0}, 1));

    // The same at the left, turned.
    CTableHeaderCells turned;
    for (const auto& [rect, range] : cells)
        turned.Add({rect, {range.FirstColumn, range.LastColumn, range.FirstRow, range.LastRow}});
    const CSplitPoints horizontal = CreateSplitPoints(false, {100, 200, 300});
    const CTableHeaderStructure left(THM_Explicit, S_Left, 2, turned, horizontal);
    EXPECT_TRUE(left.IsSplitPointHidden(*horizontal[0]));
    EXPECT_EQ(left.GetHiddenLevelsCount(*horizontal[1]), 1);
    EXPECT_TRUE(left.HasCellEndingAt({0, 0, 0, 0}, 2));
    EXPECT_FALSE(left.HasCellEndingAt({0, 0, 1, 1}, 0));
}

TEST(TableHeaderStructure, ParamsAreComparedByValue)
{
    const CPlacedPage page;
    CTableStructuresComparatorCommonParams table;
    table.Page = page.Create();
    table.Lines = new CLineFragments;
    table.AverageLineHeight = 10;
    const auto createParams = [&](const std::vector<int>& positions) {
        return CTableHeaderAnalysisCommonParams(table, {}, CreateSplitPoints(true, positions));
    };
    const CTableHeaderAnalysisCommonParams params = createParams({100, 200});
    EXPECT_TRUE(params.IsEqualTo(createParams({200, 100}))); // they are sorted
    EXPECT_FALSE(params.IsEqualTo(createParams({100, 201})));
    table.KernelHeight = 7;
    // The table is read anew at each call. KernelHeight doesn't count in the comparison, whereas a
    // different Lines object does, even though both are empty.
    EXPECT_TRUE(params.IsEqualTo(createParams({100, 200})));
    table.Lines = new CLineFragments;
    EXPECT_FALSE(params.IsEqualTo(createParams({100, 200})));
}
