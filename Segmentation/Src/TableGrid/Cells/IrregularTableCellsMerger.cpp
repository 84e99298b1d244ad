/*
 * Joins a cell with its right or lower neighbour while little or nothing drawn lies on the side
 * between them. There is one pass per direction, and mergeAcross asks canMerge again after each
 * join, so a grown cell is judged by its new extent. Joins of the first pass decide which
 * neighbours still fit in the second.
 */
#include "TableGrid/Cells/TableCellsMerger.h"

#include "TableGrid/SplitPoints/SplitPointMeasures.h"

namespace Velmora {

void CIrregularTableCellsMerger::doMerge()
{
    for (const TSide side : {BottomFirst ? S_Bottom : S_Right, BottomFirst ? S_Right : S_Bottom})
        mergeAcross(side, [&](const CTableCell& cell) { return canMerge(cell, side); });
}

bool CIrregularTableCellsMerger::canMerge(const CTableCell& cell, TSide side) const
{
    // The neighbour can be read here because mergeAcross checks HasFittingNeighbour first.
    const auto isClosedLikeNeighbour = [&](TSide otherSide) {
        return isSideOpenInCell(cell, otherSide) == isSideOpenInCell(cell.GetSingleNeighbour(side), otherSide);
    };
    return isSideOpenInCell(cell, side) && !isInBodyAlongSide(cell, side) &&
           (SkipPerpendicularSidesCheck ||
               (isClosedLikeNeighbour(GetPreviousSide(side)) && isClosedLikeNeighbour(GetNextSide(side))));
}

// Drawn pieces that together are shorter than a quarter of the text height don't close a side.
bool CIrregularTableCellsMerger::isSideOpenInCell(const CTableCell& cell, TSide side) const
{
    if (cell.GetSplitPoint(side) == nullptr || !cell.GetSplitPoint(side)->SplitPoint->HasType(SPT_Drawn))
        return true;
    const CSplitPoint& splitPoint = *cell.GetSplitPoint(side)->SplitPoint;
    if (cell.HasInvertedText() || (CloseOnGradientSeparator && splitPoint.GetTypeMask() == SPT_GradientSeparator))
        return false;

    const bool isVertical = splitPoint.IsVertical();
    // Half of the side is the limit for small cells: at a text height of 24, a side of 8 pixels
    // tolerates 4, one of 40 tolerates 6.
    const int tolerance = std::min(GetExtentAlong(cell.GetRect(), isVertical).Length() / 2, table.GetTextHeight() / 4);
    const CSRect interior = cell.GetInteriorRect();
    int drawnLength = 0;
    for (const CSplitPointPiece& piece : splitPoint.GetPieces()) {
        if (piece.Type.HasAny(SPT_Drawn) && !interior.IsEmpty())
            drawnLength += GetOverlap(GetExtentAlong(piece.Rect, isVertical), GetExtentAlong(interior, isVertical));
    }
    return drawnLength <= tolerance;
}

bool CIrregularTableCellsMerger::isInBodyAlongSide(const CTableCell& cell, TSide side) const
{
    // Only the extent across the side counts: for a bottom side, the height range. One cell in the
    // body is enough to forbid the join.
    const auto isInBody = [&](const CTableCell& any) {
        return Contains(GetExtentAcross(table.GetBodyRect(), IsVerticalSide(side)),
            GetExtentAcross(any.GetRect(), IsVerticalSide(side)));
    };
    return LineByLineTableModels.Has(table.GetModel()) && (isInBody(cell) || isInBody(cell.GetSingleNeighbour(side)));
}

}
