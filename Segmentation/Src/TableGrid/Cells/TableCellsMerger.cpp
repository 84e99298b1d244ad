/*
 * Frames the joins of a merger with the upkeep of the grid, and answers whether a side of a cell
 * is free of separators.
 */
#include "TableGrid/Cells/TableCellsMerger.h"

#include "TableGrid/SplitPoints/SplitPointMeasures.h"

namespace Velmora {

void CTableCellsMerger::MergeCells()
{
    doMerge();
    // Only after the joins is it known which split points are unused.
    table.RemoveUnusedSplitPoints();
    table.UpdateGridFromCells();
}

bool CTableCellsMerger::isSideOpen(const CTableCell& cell, TSide side, bool considerInverted, bool isStrict) const
{
    if (cell.GetSplitPoint(side) == nullptr)
        return true;
    const CSplitPoint& splitPoint = *cell.GetSplitPoint(side)->SplitPoint;
    if (considerInverted && !isStrict && cell.HasInvertedText())
        return !splitPoint.HasType(SPT_Drawn);
    return HasNoSeparatorAlongCell(splitPoint, cell.GetRect(), table.GetTextHeight(), isStrict);
}

}
