#pragma once

#include "Separators/SplitPoint.h"
#include "Toolset/Src/Geometry/Sides.h"

#include <array>

namespace Velmora {

class CTableCell;
class CTableCellsStructure;
using CTableCells = Vtl::CArray<const CTableCell*>;

// A split point in the grid of one table, with the cells around it. These are as they were when the grid was last
// updated, each array by the cells' start along the split point; cells that were merged away since then are gone.
class CTableSplitPoint {
public:
    explicit CTableSplitPoint(const Vtl::CPtr<CSplitPoint>& splitPoint);

    const Vtl::CPtr<CSplitPoint> SplitPoint; // never null
    int Index = -1;                          // among the grid's inner split points of its direction; -1: a border
    CTableCells CellsBefore, CellsAfter;     // that end, or start, at it
    CTableCells CrossingCells;               // merged cells that span across it

    int GetPosition() const { return SplitPoint->GetPosition(); }
    // The part of an interval along it in which it really parts cells.
    int GetGapLength(CSInterval interval) const;
};

// The boundaries of a table's rows and columns, found for a whole table area.
struct CTableSplitPoints {
    std::array<Vtl::CPtr<CSplitPoint>, 4> Borders = {}; // by TSide; null where the table's side has no split point
    CSplitPoints Horizontal = {}, Vertical = {};        // the inner ones, by position

    const CSplitPoints& Get(bool isVertical) const { return isVertical ? Vertical : Horizontal; }
    CSplitPoints& Get(bool isVertical) { return isVertical ? Vertical : Horizontal; }
};

// The grid of one table. n inner split points of a direction make n + 1 rows or columns.
class CTableGridStructure {
public:
    using CSplitPointRecords = Vtl::CPointerArray<CTableSplitPoint>;

    // The split points are shared. Unsorted ones are an internal error.
    explicit CTableGridStructure(const CTableSplitPoints& splitPoints = {});

    // Null: there is none.
    const CTableSplitPoint* GetBorder(TSide side) const { return borders[side]; }
    // The inner ones, by position; never null.
    const CSplitPointRecords& GetHorizontal() const { return inner[false]; }
    const CSplitPointRecords& GetVertical() const { return inner[true]; }
    const CSplitPointRecords& GetInner(bool isVertical) const { return inner[isVertical]; }
    // Inner ones and those borders that there are, in ascending order.
    Vtl::CArray<const CTableSplitPoint*> GetWithBorders(bool isVertical) const;
    CTableSplitPoints GetSplitPoints() const;

    bool HasRuledBorders(CSplitPointTypes types = SPT_Explicit) const; // on all four sides

    // Behind those of equal position.
    const CTableSplitPoint& InsertVertSplitPoint(const Vtl::CPtr<CSplitPoint>& splitPoint);
    void RemoveSplitPoint(bool isVertical, int index);
    // Enters the cells into the split points.
    void UpdateFromCells(const CTableCellsStructure& cells);

private:
    void updateIndices(bool isVertical);

    std::array<Vtl::CPtrOwner<CTableSplitPoint>, 4> borders;
    CSplitPointRecords inner[2]; // by isVertical
};

}
