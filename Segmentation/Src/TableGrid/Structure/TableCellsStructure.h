#pragma once

#include "TableGrid/Structure/TableCell.h"

namespace Velmora {

// The cells of one table; together they fill its rectangle. Cells can be merged and split while they are walked: the
// one that absorbs others stays in its place.
//
//     for (CTableCell& cell : cells) {
//         while (canMerge(cell, S_Right))
//             cells.MergeWithNeighbour(cell, S_Right);
//     }
//
// The grid doesn't notice; see CTableStructure::UpdateGridFromCells.
class CTableCellsStructure {
public:
    // One cell for each box of the grid, row by row, with the lines that reach into it. The lines are lent.
    CTableCellsStructure(const CSRect& tableRect, const CLineFragments& lines, const CTableGridStructure& grid);

    template<class TCell>
    class CIterator {
    public:
        using value_type = TCell;
        using difference_type = std::ptrdiff_t;
        explicit CIterator(TCell* cell = nullptr) : cell(cell) {}
        TCell& operator*() const { return *cell; }
        TCell* operator->() const { return cell; }
        CIterator& operator++()
        {
            cell = cell->Next();
            return *this;
        }
        CIterator operator++(int)
        {
            const CIterator old = *this;
            ++*this;
            return old;
        }
        bool operator==(const CIterator&) const = default;

    private:
        TCell* cell;
    };
    CIterator<CTableCell> begin() { return CIterator(cells.First()); }
    CIterator<CTableCell> end() { return CIterator<CTableCell>(); }
    CIterator<const CTableCell> begin() const { return CIterator<const CTableCell>(cells.First()); }
    CIterator<const CTableCell> end() const { return CIterator<const CTableCell>(); }
    int GetCellsCount() const { return cells.Size(); }

    const CSRect& GetTableRect() const { return tableRect; }
    CSRect GetOccupiedRect() const; // around the occupied rectangles of all cells
    // The same cells, in any order.
    bool IsEqualTo(const CTableCellsStructure& other) const;

    // The cell absorbs the neighbour across the side, which must fit.
    void MergeWithNeighbour(const CTableCell& cell, TSide side);
    // The first cell in the rectangle absorbs the others. A cell that is only partly inside, or none at all, is an
    // internal error.
    CTableCell& MergeCellsInRect(const CSRect& rect);
    // The same for cells that are known to fill a rectangle.
    CTableCell& MergeCells(const Vtl::CArray<CTableCell*>& block);
    // At a vertical split point of the grid that lies inside the cell. The new cell is the right part and follows the
    // old one.
    CTableCell& SplitCell(CTableCell& cell, const CTableSplitPoint& splitPoint);

private:
    static void link(CTableCell& cell, TSide side, CTableCell& neighbour);
    static void unlink(CTableCell& cell, TSide side, CTableCell& neighbour);
    void absorb(CTableCell& cell, CTableCell& absorbed);

    const CSRect tableRect;
    Vtl::CList<CTableCell> cells;
};

// Whether both rectangles end at the same place on that side.
inline bool HasSameRectSide(const CSRect& a, const CSRect& b, TSide side)
{
    return GetSideCoordinate(a, side) == GetSideCoordinate(b, side);
}

// Whether no drawn line and no dash of the split point runs along the rectangle, but for a quarter of the margin at
// both ends. A margin of -1 counts as 0.
bool HasNoSeparatorAlongCell(const CSplitPoint& splitPoint, const CSRect& rect, int margin, bool withoutGradient);

}
