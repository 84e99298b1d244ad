// Do the row boundaries of the small table go on at its sides, in the columns that only the large one has?

#include "Tables/Extraction/Comparison/ContinuationBonusCalculator.h"

namespace Velmora {

namespace {

// The columns of the table beyond an x, at the side. One that x runs through counts if it holds nothing on the near
// side.
int countColumnsBeyond(const CTableStructure& table, int x, bool isRight)
{
    if (isRight ? table.GetRect().right <= x : x <= table.GetRect().left)
        return 0;
    int count = 0;
    const CTableSplitPoint* nearest = nullptr; // of the boundaries that aren't beyond
    for (const CTableSplitPoint* record : table.GetGrid().GetVertical()) {
        const CSRect& rect = record->SplitPoint->GetRect();
        if (isRight ? rect.right >= x : rect.left <= x)
            ++count;
        else if (nearest == nullptr || (isRight ? rect.right > nearest->SplitPoint->GetRect().right
                                                : rect.left < nearest->SplitPoint->GetRect().left))
            nearest = record;
    }
    if (nearest != nullptr) {
        count +=
            std::ranges::none_of(isRight ? nearest->CellsAfter : nearest->CellsBefore, [&](const CTableCell* cell) {
                const CSRect& contents = cell->GetOccupiedRect();
                return !contents.IsEmpty() && (isRight ? contents.left < x : contents.right > x);
            });
    }
    return count;
}

// The cells of the table's first or last column whose middle lies in the rows.
CTableCells collectEdgeCells(const CTableStructure& table, CSInterval rows, TSide side)
{
    CTableCells cells;
    const auto& columns = table.GetGrid().GetVertical();
    const CTableSplitPoint* const border = table.GetGrid().GetBorder(side);
    if (columns.empty()) {
        for (const CTableCell& cell : table.GetCells())
            cells.Add(&cell);
    } else if (border != nullptr) {
        cells = side == S_Left ? border->CellsAfter : border->CellsBefore;
    } else {
        const CTableSplitPoint& column = side == S_Left ? *columns[0] : *columns[columns.Size() - 1];
        cells = side == S_Left ? column.CellsBefore : column.CellsAfter;
        cells.AppendArray(column.CrossingCells);
    }
    std::erase_if(cells, [&](const CTableCell* cell) {
        const int y = GetCenterY(cell->GetRect());
        return y < rows.start || y > rows.end;
    });
    return cells;
}

// Whether the interval lies in the inside of the range, and whether it has anything to do with it.
bool isStrictlyInside(CSInterval interval, CSInterval range)
{
    return interval.start > range.start && interval.end < range.end;
}
bool isApart(CSInterval interval, CSInterval range)
{
    return interval.end < range.start || interval.start > range.end;
}

// What a cell above a row boundary tells about it, in points for the boundary.
enum TBoundarySign {
    BS_Nothing = -1,  // on either side
    BS_CutText = -5,  // a text runs across it
    BS_BothSides = 5, // texts above and below
    BS_SingleSide = 3 // a text on one side only
};

// A drawn piece that runs along a good deal of the cell and reaches out of the range.
bool isRuledBeyond(const CSplitPoint& boundary, CSInterval cell, CSInterval range)
{
    const int quarter = cell.Length() / 4;
    return std::ranges::any_of(boundary.GetPieces(), [&](const CSplitPointPiece& piece) {
        const CSInterval extent = GetColumns(piece.Rect);
        return piece.Type.HasAny(SPT_Explicit) && extent.start + quarter < cell.end &&
               cell.start < extent.end - quarter && (extent.start < range.start || extent.end > range.end);
    });
}

// An empty cell of the outermost row that no drawn line closes at its sides.
bool isOpenEdgeCell(const CTableCell& cell, TSide inner)
{
    return cell.IsAtBorder(GetOppositeSide(inner)) && cell.GetOccupiedRect().IsEmpty() &&
           !cell.IsSideOnExplicitSplitPoint(S_Left, {1, 4}) && !cell.IsSideOnExplicitSplitPoint(S_Right, {1, 4});
}

TBoundarySign readSign(const CTableSplitPoint& boundary, const CTableCell& cell, CSInterval range, bool isMatched)
{
    if (isMatched && isRuledBeyond(*boundary.SplitPoint, GetColumns(cell.GetRect()), range))
        return BS_BothSides;
    const auto& below = cell.GetNeighbours(S_Bottom);
    if (isOpenEdgeCell(cell, S_Bottom) ||
        std::ranges::any_of(below, [](const CTableCell* neighbour) { return isOpenEdgeCell(*neighbour, S_Top); }))
        return BS_Nothing;
    // Only what lies outside the range counts for a boundary of both tables, else only what lies in it.
    const auto counts = [&](const CSRect& contents) {
        return !contents.IsEmpty() &&
               (isMatched ? !isStrictlyInside(GetColumns(contents), range) : !isApart(GetColumns(contents), range));
    };
    const CSRect& above = cell.GetOccupiedRect();
    CSRect under;
    for (const CTableCell* neighbour : below)
        under |= neighbour->GetOccupiedRect();
    const bool hasAbove = counts(above), hasUnder = counts(under);
    if ((hasAbove && above.bottom > boundary.GetPosition()) || (hasUnder && under.top < boundary.GetPosition()))
        return BS_CutText;
    return hasAbove && hasUnder ? BS_BothSides : hasAbove || hasUnder ? BS_SingleSide : BS_Nothing;
}

}

int CContinuationBonusCalculator::CalculateRowsContinuation() const
{
    const int columnsCount =
        countColumnsBeyond(large, small.GetRect().left, false) + countColumnsBeyond(large, small.GetRect().right, true);
    if (columnsCount == 0)
        return countCutLines();
    const int minThickness = large.GetTextHeight() / 2;
    const auto isSure = [&](const CTableSplitPoint& boundary) {
        return boundary.SplitPoint->IsExplicit() || boundary.SplitPoint->GetCommonRect().Height() > minThickness;
    };
    int sum = 0;
    for (const auto& [ofLarge, ofSmall] : pairSplitPoints(/*isVertical*/ false)) {
        if (ofLarge == nullptr) {
            if (isSure(*ofSmall))
                sum += std::max(-3 * columnsCount, -12);
            continue;
        }
        const bool isMatched = ofSmall != nullptr;
        const int score = scoreRowBoundary(*ofLarge, isMatched);
        if (!isMatched || score >= 1 || isSure(*ofLarge))
            sum += score;
    }
    return std::clamp(sum, -64, 64);
}

// Three for each text line that the sides of the small table run through.
int CContinuationBonusCalculator::countCutLines() const
{
    int sum = 0;
    for (const TSide side : {S_Left, S_Right}) {
        const int x = GetSideCoordinate(small.GetRect(), side), outer = GetSideCoordinate(large.GetRect(), side);
        if ((side == S_Left ? x - outer : outer - x) <= std::max(large.GetTextHeight(), 0))
            continue;
        for (const CTableCell* cell : collectEdgeCells(large, GetRows(small.GetRect()), side)) {
            sum += 3 * static_cast<int>(std::ranges::count_if(cell->GetLineFragments(), [&](const CLineFragment* line) {
                return line->GetRect().left < x && x < line->GetRect().right;
            }));
        }
    }
    return sum;
}

// A boundary of both tables is judged by the cells beside the small one, one of the large table alone by those above
// and below it.
int CContinuationBonusCalculator::scoreRowBoundary(const CTableSplitPoint& boundary, bool isMatched) const
{
    const CSInterval range = GetColumns(small.GetRect());
    const int y = boundary.GetPosition();
    const auto isSelected = [&](const CTableCell* cell) {
        const int x = GetCenterX(cell->GetRect());
        return (range.start < x && x < range.end) != isMatched;
    };
    const bool isLast = boundary.CellsAfter.empty() && boundary.CrossingCells.empty();
    int sum = 0;
    for (const CTableCell* cell : boundary.CellsBefore) {
        if (!isSelected(cell))
            continue;
        const int points = readSign(boundary, *cell, range, isMatched);
        sum += isLast ? std::min(points, 0) : points;
    }
    if (boundary.CellsBefore.empty() && boundary.CrossingCells.empty()) {
        for (const CTableCell* cell : boundary.CellsAfter) {
            if (isSelected(cell))
                sum -= cell->GetOccupiedRect().IsEmpty() ? 1 : cell->GetOccupiedRect().top < y ? 5 : 0;
        }
    }
    for (const CTableCell* cell : boundary.CrossingCells) {
        if (Contains(range, GetColumns(cell->GetRect())) == isMatched)
            continue;
        const CSRect& contents = cell->GetOccupiedRect();
        if (!contents.IsEmpty() && contents.top < y && y < contents.bottom)
            sum -= 5;
        else if ((!contents.IsEmpty() && isStrictlyInside(GetColumns(contents), range)) != isMatched)
            sum -= 1;
    }
    if (sum < 1)
        return std::max(sum, -12);
    const int score = std::min(sum, 16);
    if (!isMatched)
        return score;
    const auto isRuled = [&](TSplitPointType type) {
        return boundary.SplitPoint->CoversInterval(range.start, range.end, {3, 4}, type);
    };
    return isRulingContinuedOutside(boundary, SPT_BlackSeparator)      ? 4 * score
           : isRulingContinuedOutside(boundary, SPT_GradientSeparator) ? 2 * score
           : isRuled(SPT_BlackSeparator)                               ? 1
           : isRuled(SPT_GradientSeparator)                            ? std::min(score, 2)
                                                                       : score;
}

// Whether the rule that both tables have leads to the next cell outside the small one.
bool CContinuationBonusCalculator::isRulingContinuedOutside(
    const CTableSplitPoint& boundary, TSplitPointType type) const
{
    const CSInterval range = GetColumns(small.GetRect());
    if (!boundary.SplitPoint->HasPieceOutside(range.start, range.end, type))
        return false;
    const int margin = meanLineHeight / 4;
    const CTableCell* chosen = nullptr;
    for (const CTableCells* cells : {&boundary.CellsBefore, &boundary.CellsAfter, &boundary.CrossingCells}) {
        for (const CTableCell* cell : *cells) {
            const int x = GetCenterX(cell->GetRect());
            const int chosenX = chosen != nullptr ? GetCenterX(chosen->GetRect()) : 0;
            if ((x < range.start - margin && (chosen == nullptr || x > chosenX)) ||
                (x > range.end + margin && (chosen == nullptr || x < chosenX)))
                chosen = cell;
        }
    }
    return chosen != nullptr && boundary.SplitPoint->CoversInterval(chosen->GetRect().left, range.start, {1, 6}, type);
}

}
