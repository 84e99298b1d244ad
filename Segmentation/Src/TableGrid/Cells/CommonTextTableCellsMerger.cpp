/*
 * Merges neighbouring table cells when a line of text crosses the side between them. Passes over
 * the cells repeat until one merges nothing, because a merged cell has new sides to test. Whether
 * text crosses depends on how far it protrudes, measured against a tolerance taken from the text
 * height, and on how open the side is.
 */
#include "TableGrid/Cells/TableCellsMerger.h"
#include "TableGrid/GridMeasures.h"
#include "TableGrid/TableText.h"

namespace Velmora {

void CCommonTextTableCellsMerger::doMerge()
{
    for (bool hasMerged = true; hasMerged;) {
        hasMerged = false;
        for (const CTableCell& cell : cells)
            hasMerged |= tryMergeCell(cell);
    }
}

bool CCommonTextTableCellsMerger::tryMergeCell(const CTableCell& cell)
{
    if (!MergeAboveBody && cell.GetRect().top < table.GetBodyRect().top)
        return false;
    for (const TSide side : {S_Left, S_Right, S_Top, S_Bottom}) {
        if (cell.HasFittingNeighbour(side) && isTextCrossingSide(cell, side)) {
            cells.MergeWithNeighbour(cell, side);
            // One merge per call: the sides have changed, and the next pass tests them anew.
            return true;
        }
    }
    return false;
}

bool CCommonTextTableCellsMerger::isTextCrossingSide(const CTableCell& cell, TSide side) const
{
    const CTableCell& neighbour = cell.GetSingleNeighbour(side);
    if (cell.IsEmpty() || !isSideOpen(cell, side, /*considerInverted*/ true, /*isStrict*/ true))
        return false;
    if (!IsVerticalSide(side) && !neighbour.IsEmpty() &&
        (IsInLineByLineBody(table, cell) || IsInLineByLineBody(table, neighbour)))
        return false;

    const bool isOpen = isSideOpen(cell, side, /*considerInverted*/ true, /*isStrict*/ false);
    const bool mayFillNeighbour = neighbour.IsEmpty() && (IsVerticalSide(side) || table.GetModel() != TM_SingleLine);
    const int tolerance = getTolerance(cell, side), textHeight = table.GetTextHeight();
    return std::ranges::any_of(cell.GetLineFragments(), [&](const CLineFragment* line) {
        const int protrusion = getProtrusion(*line, cell, side);
        if (IsReliableLineOfHeight(*line, textHeight)) {
            // Over an open side one pixel is enough to fill an empty neighbour; otherwise the
            // tolerance must be exceeded. If the side is not open, the neighbour must hold the
            // same line.
            return isOpen ? protrusion > tolerance || (protrusion > 0 && mayFillNeighbour)
                          : neighbour.HasLineFragment(*line);
        }
        // Less reliable lines need more proof: with a text height of 30 and a tolerance of 5, over
        // 7 pixels in the smaller dimension, over 10 of protrusion, and a share in the neighbour.
        return 4 * std::min(line->GetRect().Width(), line->GetRect().Height()) > textHeight &&
               protrusion > 2 * tolerance && neighbour.HasLineFragment(*line);
    });
}

// How far text may reach over the side by chance; half of it where a line is drawn.
int CCommonTextTableCellsMerger::getTolerance(const CTableCell& cell, TSide side) const
{
    // A text height of 30 gives 5 or 10 pixels, and 3 or 5 at an explicit split point.
    const int tolerance = table.GetTextHeight() / (IsVerticalSide(side) ? 6 : 3);
    return cell.GetSplitPoint(side)->SplitPoint->IsExplicit() ? (tolerance + 1) / 2 : tolerance;
}

int CCommonTextTableCellsMerger::getProtrusion(const CLineFragment& line, const CTableCell& cell, TSide side) const
{
    const CSRect text = useRoughKernelRects ? line.CalculateRoughKernelRect() : line.GetRect();
    const int beyond = GetSideCoordinate(text, side) - GetSideCoordinate(cell.GetRect(), side);
    // Outward is positive on all sides: text starting at 92 in a cell starting at 100 protrudes by
    // 8.
    return IsStartSide(side) ? -beyond : beyond;
}

}
