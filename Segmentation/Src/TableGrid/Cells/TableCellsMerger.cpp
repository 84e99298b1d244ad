#include "TableGrid/Cells/TableCellsMerger.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

void CTableCellsMerger::MergeCells()
{
    doMerge();
    table.RemoveUnusedSplitPoints();
    table.UpdateGridFromCells();
}

bool CTableCellsMerger::isSideOpen(const CTableCell&, TSide, bool, bool) const
{
    return false;
}

CCommonTextTableCellsMerger::CCommonTextTableCellsMerger(CTableStructure& table, bool useRoughKernelRects)
    : CTableCellsMerger(table), useRoughKernelRects(useRoughKernelRects)
{
}

void CCommonTextTableCellsMerger::doMerge()
{
    NotBuiltYet("TableGrid");
}

void CIrregularTableCellsMerger::doMerge() {}

CTableCellsMergerByExistingStructure::CTableCellsMergerByExistingStructure(
    CTableStructure& table, const CTableCellsStructure&)
    : CTableCellsMerger(table)
{
}

CTableCellsMergerByExistingStructure::CTableCellsMergerByExistingStructure(
    CTableStructure& table, const CTableHeaderStructure&)
    : CTableCellsMerger(table)
{
}

void CTableCellsMergerByExistingStructure::doMerge() {}

void CEmptyTableCellsMerger::doMerge() {}

}
