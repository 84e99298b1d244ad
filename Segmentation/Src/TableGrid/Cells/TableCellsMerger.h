#pragma once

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
    // Whether no drawn line parts the cell from what is beyond the side. For light text a split point that is drawn anywhere
    // does, if that is considered; strictly, gradients and dashes don't count.
    bool isSideOpen(const CTableCell& cell, TSide side, bool considerInverted, bool isStrict) const;

    CTableStructure& table;
    CTableCellsStructure& cells;
};

// Joins cells that a line of text runs through.
class CCommonTextTableCellsMerger final : public CTableCellsMerger {
public:
    CCommonTextTableCellsMerger(CTableStructure& table, bool useRoughKernelRects);
    bool MergeAboveBody = false; // heads, too

private:
    void doMerge() override;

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
};

// Joins cells that lie in one cell of another structure, or of a head.
class CTableCellsMergerByExistingStructure final : public CTableCellsMerger {
public:
    CTableCellsMergerByExistingStructure(CTableStructure& table, const CTableCellsStructure& existingCells);
    CTableCellsMergerByExistingStructure(CTableStructure& table, const CTableHeaderStructure& header);

private:
    void doMerge() override;
};

// Joins cells that are empty because of a line that isn't the table's, such as a ruled block with a single text.
class CEmptyTableCellsMerger final : public CTableCellsMerger {
public:
    explicit CEmptyTableCellsMerger(CTableStructure& table) : CTableCellsMerger(table) {}

private:
    void doMerge() override;
};

}
