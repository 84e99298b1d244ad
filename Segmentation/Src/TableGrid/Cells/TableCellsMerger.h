#pragma once

#include "Platform/Objects/RectangularAreasMap.h"
#include "TableGrid/Structure/TableHeaderStructure.h"

namespace Velmora {

// A grid has a cell for each of its boxes; real cells are often larger. Each merger joins cells for one reason:
//     CCommonTextTableCellsMerger(table, useRoughKernelRects).MergeCells();
class CTableCellsMerger {
public:
    virtual ~CTableCellsMerger() = default;

    // Afterwards the grid knows the new cells, and has no split point that none of them ends at.
    void MergeCells();

protected:
    explicit CTableCellsMerger(CTableStructure& table) : table(table), cells(table.GetCellsForChange()) {}

    virtual void doMerge() = 0;
    // Whether no drawn line parts the cell from what is beyond the side. For light text a split point that is drawn
    // anywhere does, if that is considered; strictly, gradients and dashes don't count.
    bool isSideOpen(const CTableCell& cell, TSide side, bool considerInverted, bool isStrict) const;
    // Lets each cell in turn grow across the side, neighbour by neighbour, as long as canMerge(cell) holds.
    template<class TCanMerge>
    void mergeAcross(TSide side, const TCanMerge& canMerge);

    CTableStructure& table;
    CTableCellsStructure& cells;
};

// Joins cells that a line of text runs through.
class CCommonTextTableCellsMerger final : public CTableCellsMerger {
public:
    CCommonTextTableCellsMerger(CTableStructure& table, bool useRoughKernelRects)
        : CTableCellsMerger(table), useRoughKernelRects(useRoughKernelRects)
    {
    }
    bool MergeAboveBody = false; // heads, too

private:
    void doMerge() override;
    bool tryMergeCell(const CTableCell& cell);
    bool isTextCrossingSide(const CTableCell& cell, TSide side) const;
    int getTolerance(const CTableCell& cell, TSide side) const;
    int getProtrusion(const CLineFragment& line, const CTableCell& cell, TSide side) const;

    const bool useRoughKernelRects;
};

// Joins cells that nothing parts and that are closed alike on the other sides.
class CIrregularTableCellsMerger final : public CTableCellsMerger {
public:
    explicit CIrregularTableCellsMerger(CTableStructure& table) : CTableCellsMerger(table) {}
    bool BottomFirst = false; // downwards before sideways
    bool SkipPerpendicularSidesCheck = false;
    bool CloseOnGradientSeparator = true; // wherever it runs along the side

private:
    void doMerge() override;
    bool canMerge(const CTableCell& cell, TSide side) const;
    bool isSideOpenInCell(const CTableCell& cell, TSide side) const;
    bool isInBodyAlongSide(const CTableCell& cell, TSide side) const;
};

// Joins cells that lie in one cell of another structure, or of a head.
class CTableCellsMergerByExistingStructure final : public CTableCellsMerger {
public:
    CTableCellsMergerByExistingStructure(CTableStructure& table, const CTableCellsStructure& existingCells);
    // The table must know how many rows a head at the top has.
    CTableCellsMergerByExistingStructure(CTableStructure& table, const CTableHeaderStructure& header);

private:
    template<class TCells>
    void setExistingCells(const TCells& existingCells);
    void doMerge() override;
    bool isInExistingCell(const CSRect& rect) const;

    Vtl::CArray<CRectangularArea> existingRects;
    CRectangularAreasMapBody map; // of them
};

// Joins cells that are empty because of a line that isn't the table's, such as a ruled block with a single text.
class CEmptyTableCellsMerger final : public CTableCellsMerger {
public:
    explicit CEmptyTableCellsMerger(CTableStructure& table) : CTableCellsMerger(table) {}

private:
    using CBlock = Vtl::CArray<CTableCell*>;

    void doMerge() override;

    void mergeRuledBlocks();
    CTableCell& walkAlong(CTableCell& start, TSide direction, TSide keptSide) const;
    CBlock findRuledBlock(CTableCell& first, const CSRect& rect) const;

    void mergeEmptyColumns();
    bool mergeEmptyColumn(const CTableSplitPoint* left, const CTableSplitPoint* right);

    void removeUndrawnSplitPoints();

    bool isOpen(const CTableCell& cell, TSide side) const
    {
        return isSideOpen(cell, side, /*considerInverted*/ false, /*isStrict*/ false);
    }
    bool canMergeAcross(const CTableCell& cell, TSide side) const;
    bool hasGapInHeader(const CTableSplitPoint* splitPoint) const;
};

template<class TCanMerge>
void CTableCellsMerger::mergeAcross(TSide side, const TCanMerge& canMerge)
{
    for (CTableCell& cell : cells) {
        while (cell.HasFittingNeighbour(side) && canMerge(cell))
            cells.MergeWithNeighbour(cell, side);
    }
}

}
