/*
 * Carries the cells of another structure or a header over to this table: neighbours are joined as
 * long as their common rectangle fits into one existing cell. The constructors copy the existing
 * rectangles and index them in a map, which doMerge then queries for each possible join, first to
 * the right and then downwards.
 */
#include "TableGrid/Cells/TableCellsMerger.h"

namespace Velmora {

CTableCellsMergerByExistingStructure::CTableCellsMergerByExistingStructure(
    CTableStructure& table, const CTableCellsStructure& existingCells)
    : CTableCellsMerger(table)
{
    Vtl::CheckInternal(&existingCells != &cells);
    setExistingCells(existingCells);
}

CTableCellsMergerByExistingStructure::CTableCellsMergerByExistingStructure(
    CTableStructure& table, const CTableHeaderStructure& header)
    : CTableCellsMerger(table)
{
    Vtl::CheckInternal(header.GetSide() != S_Top || header.GetLevelsCount() == table.GetHeaderExtents().TopRows);
    setExistingCells(header.GetCells());
}

template<class TCells>
void CTableCellsMergerByExistingStructure::setExistingCells(const TCells& existingCells)
{
    for (const auto& cell : existingCells)
        existingRects.Add(CRectangularArea(cell.GetRect()));
    map.SetEstimatedObjectsCount(existingRects.Size());
    // FindOverlapping gives indices that are used on existingRects, so the map has to be filled in
    // the order of the array.
    for (const CRectangularArea& area : existingRects)
        map.AddObject(&area);
}

void CTableCellsMergerByExistingStructure::doMerge()
{
    for (const TSide side : {S_Right, S_Bottom}) {
        mergeAcross(side, [&](const CTableCell& cell) {
            return isInExistingCell(cell.GetRect() | cell.GetSingleNeighbour(side).GetRect());
        });
    }
}

bool CTableCellsMergerByExistingStructure::isInExistingCell(const CSRect& rect) const
{
    // A cell that contains the whole rectangle also contains its top left pixel, so this small
    // query misses none and keeps the candidates few.
    const auto near = map.FindOverlapping({rect.left, rect.top, rect.left + 1, rect.top + 1});
    return std::ranges::any_of(near, [&](int index) { return Contains(existingRects[index].GetRect(), rect); });
}

}
