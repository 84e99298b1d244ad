/*
 * Makes a table block from a rectangle and the positions of its inner boundaries. The positions
 * are used twice, for the split points of the grid and for cutting the rectangle into cells, so
 * that both describe the same table.
 */
#pragma once

#include "FoundLayout/FoundTableBlock.h"

namespace Test {

// Boundaries at the given rows (y) and columns (x). Each runs from side to side and is 2 pixels thick.
struct CTableBoundaries {
    // Page coordinates inside the rectangle, in ascending order, because a cell runs from one
    // position to the next.
    std::vector<int> Rows = {}, Columns = {};
    Velmora::TSplitPointType RowsType = Velmora::SPT_WhiteGap, ColumnsType = Velmora::SPT_WhiteGap;
    bool IsFramed = false; // by rules around the rectangle
};

// A found table without merged cells. All cells may have contents.
inline Vtl::CPtr<Velmora::CFoundTableBlock> MakeTable(const CSRect& rect, const CTableBoundaries& boundaries = {})
{
    using namespace Velmora;
    // Only the extent across the line is replaced: a column at x = 250 becomes a strip from 249 to
    // 251 over the full height.
    const auto place = [&](bool isVertical, int position, TSplitPointType type) {
        return Vtl::CPtr(
            new CSplitPoint(isVertical, ReplaceAcross(rect, isVertical, position - 1, position + 1), type));
    };
    CFoundTableGrid grid;
    for (const int y : boundaries.Rows)
        grid.Horizontal.Add(place(false, y, boundaries.RowsType));
    for (const int x : boundaries.Columns)
        grid.Vertical.Add(place(true, x, boundaries.ColumnsType));
    if (boundaries.IsFramed) {
        for (const TSide side : AllSides) {
            const int position = GetSideCoordinate(rect, side);
            grid.Borders[side] = place(IsVerticalSide(side), position, SPT_BlackSeparator);
        }
    }

    const auto at = [](const std::vector<int>& inner, int line, int start, int end) {
        const int count = static_cast<int>(inner.size());
        return line == 0 ? start : line > count ? end : inner[line - 1];
    };
    CFoundTableCells cells;
    for (int row = 0; row < grid.GetRowsCount(); ++row) {
        const int top = at(boundaries.Rows, row, rect.top, rect.bottom);
        const int bottom = at(boundaries.Rows, row + 1, rect.top, rect.bottom);
        for (int column = 0; column < grid.GetColumnsCount(); ++column) {
            const int left = at(boundaries.Columns, column, rect.left, rect.right);
            const int right = at(boundaries.Columns, column + 1, rect.left, rect.right);
            // The second rectangle counts columns and rows, with exclusive ends. Neighbouring
            // cells meet in the middle of the boundary between them.
            cells.Add({{left, top, right, bottom}, {column, row, column + 1, row + 1}});
        }
    }
    return new CFoundTableBlock(rect, grid, cells);
}

}
