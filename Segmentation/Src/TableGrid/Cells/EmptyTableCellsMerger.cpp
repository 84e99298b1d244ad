#include "TableGrid/Cells/TableCellsMerger.h"

namespace Velmora {

static bool liesOnDrawnPiece(const CLineFragment& line, const CTableCell& cell)
{
    return std::ranges::any_of(AllSides, [&](TSide side) {
        const CTableSplitPoint* const record = cell.GetSplitPoint(side);
        return record != nullptr && Contains(record->SplitPoint->GetRect(), line.GetRect()) &&
               std::ranges::any_of(record->SplitPoint->GetPieces(), [&](const CSplitPointPiece& piece) {
                   return piece.Type.HasAny(SPT_Explicit) && Contains(piece.Rect, line.GetRect());
               });
    });
}

// Bits of the lines around a cell are no text.
static bool isEmptyCell(const CTableCell& cell)
{
    return std::ranges::all_of(cell.GetLineFragments(), [&](const CLineFragment* line) {
        return line->GetTextQuality() == CQuality::WorstQuality && liesOnDrawnPiece(*line, cell);
    });
}

void CEmptyTableCellsMerger::doMerge()
{
    mergeRuledBlocks();
    mergeEmptyColumns();
    removeUndrawnSplitPoints();
}

// A block of cells in a drawn frame, with nothing drawn inside, is one cell if no two of them hold text.
void CEmptyTableCellsMerger::mergeRuledBlocks()
{
    for (CTableCell& cell : cells) {
        // Two ways along the frame lead to the same last cell.
        const CTableCell& last = walkAlong(walkAlong(cell, S_Right, S_Top), S_Bottom, S_Right);
        if (&last == &cell || &last != &walkAlong(walkAlong(cell, S_Bottom, S_Left), S_Right, S_Bottom))
            continue;
        if (!HasSameRectSide(last.GetRect(), cell.GetRect(), S_Top) &&
            !HasSameRectSide(last.GetRect(), cell.GetRect(), S_Bottom))
            continue;
        if (const CBlock block = findRuledBlock(cell, cell.GetRect() | last.GetRect()); !block.empty())
            cells.MergeCells(block);
    }
    table.RemoveUnusedSplitPoints();
    table.UpdateGridFromCells();
}

// The last cell in the direction that is reached without crossing a line, and with one all along the kept side. The end
// of the table is as good as a line.
CTableCell& CEmptyTableCellsMerger::walkAlong(CTableCell& start, TSide direction, TSide keptSide) const
{
    const CSRect& tableRect = cells.GetTableRect();
    const bool isAtBorder = HasSameRectSide(start.GetRect(), tableRect, keptSide);
    CTableCell* cell = &start;
    while ((isAtBorder || !isOpen(*cell, keptSide)) && !HasSameRectSide(cell->GetRect(), tableRect, direction) &&
           isOpen(*cell, direction)) {
        const auto& neighbours = cell->GetNeighbours(direction);
        const auto next = std::ranges::find_if(neighbours, [&](const CTableCell* neighbour) {
            return HasSameRectSide(neighbour->GetRect(), cell->GetRect(), keptSide);
        });
        if (next == neighbours.end())
            break;
        cell = *next;
    }
    return *cell;
}

// The cells in the rectangle; none if one sticks out, if a line is missing around it or drawn inside, or if two cells
// hold text.
auto CEmptyTableCellsMerger::findRuledBlock(CTableCell& first, const CSRect& rect) const -> CBlock
{
    CBlock block(1, &first);
    Vtl::CHashTable<const CTableCell*> reached;
    reached.Add(&first);
    bool hasText = false;
    for (int i = 0; i < block.Size(); ++i) {
        const CTableCell& cell = *block[i];
        const bool isEmpty = isEmptyCell(cell);
        if (!Contains(rect, cell.GetRect()) || (hasText && !isEmpty))
            return {};
        hasText |= !isEmpty;
        for (const TSide side : AllSides) {
            const bool isAtEnd = HasSameRectSide(cell.GetRect(), rect, side);
            if (!HasSameRectSide(cell.GetRect(), cells.GetTableRect(), side) && isOpen(cell, side) == isAtEnd)
                return {};
            if (isAtEnd)
                continue;
            for (CTableCell* neighbour : cell.GetNeighbours(side)) {
                if (reached.Add(neighbour))
                    block.Add(neighbour);
            }
        }
    }
    return block;
}

// Columns between drawn lines that are empty in most rows go to their neighbours.
void CEmptyTableCellsMerger::mergeEmptyColumns()
{
    for (bool hasMerged = true; hasMerged;) {
        hasMerged = false;
        const CTableGridStructure& grid = table.GetGrid();
        const int count = grid.GetVertical().Size();
        for (int column = 0; column <= count && count > 0 && !hasMerged; ++column) {
            hasMerged = mergeEmptyColumn(column == 0 ? grid.GetBorder(S_Left) : grid.GetVertical()[column - 1],
                column == count ? grid.GetBorder(S_Right) : grid.GetVertical()[column]);
        }
    }
}

// Null: the table ends there. At least one of both is an inner split point.
bool CEmptyTableCellsMerger::mergeEmptyColumn(const CTableSplitPoint* left, const CTableSplitPoint* right)
{
    const auto isBound = [](const CTableSplitPoint* record) {
        return record == nullptr || record->Index < 0 || record->SplitPoint->IsExplicit();
    };
    if (!isBound(left) || !isBound(right) || (hasGapInHeader(left) && hasGapInHeader(right)))
        return false;

    CTableCells column; // from top to bottom
    int height = 0;
    for (const CTableCell* cell : left != nullptr ? left->CellsAfter : right->CellsBefore) {
        if (cell->GetSplitPoint(S_Left) == left && cell->GetSplitPoint(S_Right) == right && isEmptyCell(*cell)) {
            column.Add(cell);
            height += cell->GetRect().Height();
        }
    }
    if (4 * height < 3 * table.GetRect().Height() || 5 * column.Size() < 4 * table.GetRowsCount())
        return false;

    // Cells that could go to both sides follow the others.
    CTableCells toLeft, toRight, toEither;
    int heightToLeft = 0, heightToRight = 0;
    for (const CTableCell* cell : column) {
        const auto isFreeTo = [&](TSide side) { return canMergeAcross(*cell, side) && isOpen(*cell, side); };
        const bool isFreeToLeft = isFreeTo(S_Left), isFreeToRight = isFreeTo(S_Right);
        if (isFreeToLeft && isFreeToRight) {
            toEither.Add(cell);
        } else if (isFreeToLeft) {
            toLeft.Add(cell);
            heightToLeft += cell->GetRect().Height();
        } else if (isFreeToRight) {
            toRight.Add(cell);
            heightToRight += cell->GetRect().Height();
        }
    }
    (heightToLeft >= heightToRight ? toLeft : toRight).AppendArray(toEither);
    if (toLeft.empty() && toRight.empty())
        return false;

    for (const CTableCell* cell : toLeft)
        cells.MergeWithNeighbour(*cell, S_Left);
    for (const CTableCell* cell : toRight)
        cells.MergeWithNeighbour(*cell, S_Right);
    table.RemoveUnusedSplitPoints();
    table.UpdateGridFromCells();
    return true;
}

// An undrawn column boundary needs text on both sides.
void CEmptyTableCellsMerger::removeUndrawnSplitPoints()
{
    for (const CTableSplitPoint* record : table.GetGrid().GetVertical()) {
        if (record->SplitPoint->IsExplicit())
            continue;
        for (const TSide side : {S_Right, S_Left}) {
            const CTableCells beside = side == S_Right ? record->CellsBefore : record->CellsAfter;
            const auto canGo = [&](const CTableCell* cell) {
                return isEmptyCell(*cell) && canMergeAcross(*cell, side);
            };
            if (beside.empty() || !std::ranges::all_of(beside, canGo))
                continue;
            for (const CTableCell* cell : beside)
                cells.MergeWithNeighbour(*cell, side);
            table.UpdateGridFromCells();
            break;
        }
    }
}

bool CEmptyTableCellsMerger::canMergeAcross(const CTableCell& cell, TSide side) const
{
    return cell.HasFittingNeighbour(side) && !hasGapInHeader(cell.GetSplitPoint(side));
}

// Whether the split point parts cells of the head at the top.
bool CEmptyTableCellsMerger::hasGapInHeader(const CTableSplitPoint* splitPoint) const
{
    return splitPoint != nullptr && splitPoint->GetGapLength(GetRows(table.GetHeaderRect())) > 0;
}

}
