#pragma once

#include "FoundLayout/FoundBlock.h"
#include "Separators/SplitPoint.h"
#include "Toolset/Src/Geometry/Sides.h"

#include <array>

namespace Velmora {

// The lines that cut a table into rows and columns. Those of one direction are numbered from the top or the left: 0 is
// the near border, then come the inner split points (line i is split point i - 1), and last the far border.
struct CFoundTableGrid {
    std::array<Vtl::CPtr<CSplitPoint>, 4> Borders = {}; // by TSide; null where a side has no split point of its own
    CSplitPoints Horizontal = {};                       // the inner ones, by strictly rising position
    CSplitPoints Vertical = {};

    const CSplitPoints& GetSplitPoints(bool isVertical) const { return isVertical ? Vertical : Horizontal; }
    CSplitPoints& GetSplitPoints(bool isVertical) { return isVertical ? Vertical : Horizontal; }
    int GetRowsCount() const { return Horizontal.Size() + 1; }
    int GetColumnsCount() const { return Vertical.Size() + 1; }
    int GetBorderLine(TSide side) const;
};

struct CFoundTableCell {
    CSRect TextRect;               // around its text, or empty; its place in the grid is GetCellRect
    std::array<int, 4> Lines = {}; // by TSide, the grid lines around it: {0, 0, 1, 1} in the top left corner

    // Both count from 0, the end is exclusive.
    CSInterval GetColumns() const { return {Lines[S_Left], Lines[S_Right]}; }
    CSInterval GetRows() const { return {Lines[S_Top], Lines[S_Bottom]}; }
    bool operator==(const CFoundTableCell&) const = default;
};
using CFoundTableCells = Vtl::CArray<CFoundTableCell>;

// A table: a rectangle, its grid, and cells that span one or more of its rows and columns.
class CFoundTableBlock final : public CFoundBlock {
public:
    // The split points are shared. An empty rectangle, inner split points out of order, and a cell that spans nothing
    // or leaves the grid are internal errors.
    CFoundTableBlock(const CSRect& rect, CFoundTableGrid grid, CFoundTableCells cells, bool needsTableAnalysis = false);

    TFoundBlockType GetType() const override { return FBT_Table; }
    Vtl::CPtr<CFoundBlock> Copy() const override; // with split points of its own

    const CFoundTableGrid& GetGrid() const { return grid; }
    const CFoundTableCells& GetCells() const { return cells; } // in the order given
    // The grid is a first guess: the host gets what a table analysis of the region finds, if it finds anything.
    bool NeedsTableAnalysis() const { return needsTableAnalysis; }

    // These take a cell of this table.
    bool IsAtBorder(const CFoundTableCell& cell, TSide side) const;
    const CSplitPoint* GetSplitPoint(const CFoundTableCell& cell, TSide side) const; // null at a border without one
    // From split point to split point. At a border it ends with the block, wherever the border's split point lies.
    CSRect GetCellRect(const CFoundTableCell& cell) const;
    // The cells that share a stretch of that side, from top to bottom or from left to right.
    Vtl::CArray<const CFoundTableCell*> GetNeighbours(const CFoundTableCell& cell, TSide side) const;

private:
    void checkGridAndCells() const;
    void buildCellsIndex();

    CFoundTableGrid grid;
    CFoundTableCells cells;
    bool needsTableAnalysis;
    // By TSide: the cells' numbers, sorted by the line on that side and then along it.
    std::array<Vtl::CArray<int>, 4> cellsBySide;
};
using CFoundTables = Vtl::CArray<Vtl::CPtr<CFoundTableBlock>>;

}
