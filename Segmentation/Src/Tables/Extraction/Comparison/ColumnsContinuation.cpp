// Do the column boundaries of the small table go on above and below it, in the rows that only the large one has?

#include "Tables/Extraction/Comparison/ContinuationBonusCalculator.h"

namespace Velmora {

// The rows from one y to another in which a column boundary is judged. Cells near such an end, where the small table
// begins, count more.
struct CContinuationBonusCalculator::CStretch {
    int From, To;
    bool IsNearStart = false, IsNearEnd = false;
};

namespace {

// An eighth of the height of a drawn border, rounded: 15 gives 2, 6 gives 0. A missing or white
// border allows no tolerance.
int getBorderTolerance(const CTableSplitPoint* border)
{
    return border != nullptr && border->SplitPoint->IsExplicit()
               ? (border->SplitPoint->GetCommonRect().Height() + 1) / 8
               : 0;
}

// The rows of the table whose middle lies above or below the interval.
int countRowsOutside(const CTableStructure& table, CSInterval rows)
{
    int count = 0, top = table.GetRect().top;
    // Each row begins where the last one ended, so the boundaries must come from top to bottom.
    // With boundaries at 30 and 60 in a table from 0 to 90 and the interval 30 to 60, the middles
    // are 15, 45 and 75, and the count is 2.
    const auto countRow = [&](int bottom) {
        const int y = (top + bottom) / 2;
        count += y < rows.start || y >= rows.end;
        top = bottom;
    };
    for (const CTableSplitPoint* row : table.GetGrid().GetHorizontal())
        countRow(row->GetPosition());
    // The last row has no boundary below it and ends at the table's bottom.
    countRow(table.GetRect().bottom);
    return count;
}

}

int CContinuationBonusCalculator::CalculateColumnsContinuation() const
{
    const CSRect &outer = large.GetRect(), &inner = small.GetRect();
    const auto getTolerance = [&](TSide side) {
        return std::max(
            getBorderTolerance(large.GetGrid().GetBorder(side)), getBorderTolerance(small.GetGrid().GetBorder(side)));
    };
    // If the small table reaches both ends of the large one, no rows are left to judge.
    if (inner.top <= outer.top + getTolerance(S_Top) && inner.bottom >= outer.bottom - getTolerance(S_Bottom))
        return 0;
    const int rowsOutside = countRowsOutside(large, GetRows(inner));
    int sum = 0;
    for (const auto& [ofLarge, ofSmall] : pairSplitPoints(/*isVertical*/ true)) {
        // A boundary that only the small table has speaks against the large one, but by no more
        // than 3 for each row outside: with two such rows, a score of 20 takes off 6. The limit
        // doesn't hold for negative scores: -5 adds 5. One that only the large table has is judged
        // in the small table's rows, a shared one above and below them.
        if (ofLarge == nullptr)
            sum -= std::min(scoreColumnBoundary(*ofSmall, {outer.top, outer.bottom}), 3 * rowsOutside);
        else if (ofSmall == nullptr)
            sum += scoreColumnBoundary(*ofLarge, {inner.top, inner.bottom});
        else
            sum += scoreColumnBoundary(*ofLarge, {outer.top, inner.top, false, true}) +
                   scoreColumnBoundary(*ofLarge, {inner.bottom, outer.bottom, true, false});
    }
    return std::clamp(sum, -64, 64);
}

int CContinuationBonusCalculator::scoreColumnBoundary(const CTableSplitPoint& boundary, const CStretch& stretch) const
{
    const auto& [from, to, isNearStart, isNearEnd] = stretch;
    // The stretch is empty where the small table reaches the large one's top or bottom.
    if (to <= from || (boundary.CrossingCells.empty() && (boundary.CellsBefore.empty() || boundary.CellsAfter.empty())))
        return 0;
    const CSplitPoint& splitPoint = *boundary.SplitPoint;
    // Cells may stick out of the stretch by half a line.
    const auto isInStretch = [&](const CTableCell* cell) {
        return cell->GetRect().top >= from - meanLineHeight / 2 && cell->GetRect().bottom <= to + meanLineHeight / 2;
    };
    const auto isNear = [&](const CTableCell* cell) {
        return (isNearStart && std::abs(cell->GetRect().top - from) < meanLineHeight) ||
               (isNearEnd && std::abs(cell->GetRect().bottom - to) < meanLineHeight);
    };

    int filledCount = 0, nearCount = 0, emptyCount = 0;
    const auto countCells = [&](const CTableCells& cells, TSide side) {
        for (const CTableCell* cell : cells) {
            if (!isInStretch(cell))
                continue;
            if (!cell->GetOccupiedRect().IsEmpty()) {
                // A text counts if another one faces it across the boundary, even beyond empty
                // cells. Two texts in the same rows are both counted, one from each side.
                if (!isEmptyAcross(*cell, side, /*walksOn*/ true)) {
                    ++filledCount;
                    nearCount += isNear(cell);
                }
            } else if (!splitPoint.CoversInterval(cell->GetRect().top, cell->GetRect().bottom, 0, SPT_Explicit)) {
                // Two empty cells facing each other speak against the boundary, unless a rule is
                // drawn between them.
                emptyCount += isEmptyAcross(*cell, side, /*walksOn*/ false);
            }
        }
    };
    countCells(boundary.CellsBefore, S_Right);
    countCells(boundary.CellsAfter, S_Left);

    int cutCount = 0, nearCutCount = 0;
    for (const CTableCell* cell : boundary.CrossingCells) {
        const bool isCut = std::ranges::any_of(cell->GetLineFragments(), [&](const CLineFragment* line) {
            return line->GetRect().left <= boundary.GetPosition() && boundary.GetPosition() < line->GetRect().right;
        });
        if (isInStretch(cell) && isCut) {
            ++cutCount;
            nearCutCount += isNear(cell);
        }
    }

    const bool isRuled = splitPoint.CoversInterval(from, to, 0, SPT_Explicit);
    // A near cell is in both counts and so weighs 4, another 3. Four filled cells, two of them
    // near, give 2 + 12 = 14; in a stretch without a near end they give 2.
    int score = isNearStart || isNearEnd ? std::min(nearCount + 3 * filledCount, 60) : std::min(filledCount / 2, 30);
    score -= std::min(emptyCount, 100);
    // Texts cut by the boundary cost less if a rule runs through the whole stretch. From 14, one
    // near cut cell takes 1 + 6 and leaves 7, or with a rule 1 + 2 and leaves 11.
    if (!splitPoint.HasType(SPT_WhiteRectsGap))
        score -= nearCutCount + (isRuled ? 2 : 6) * cutCount;
    // Scores below 1 stay as they are, so a rule doesn't double a penalty. Otherwise 11 with a
    // rule becomes 22, and 7 becomes 3 if the boundary is drawn just outside the stretch.
    return score < 1                                            ? score
           : isRuled                                            ? 2 * score
           : splitPoint.HasPieceOutside(from, to, SPT_Explicit) ? score / 2
                                                                : score;
}

// Whether the neighbours beyond the side, in the cell's own rows, are empty; and, walking on through empty cells, all
// others as far as the small table's side.
bool CContinuationBonusCalculator::isEmptyAcross(const CTableCell& cell, TSide side, bool walksOn) const
{
    const auto isPastSmallTable = [&](const CTableCell& passed) {
        return side == S_Left ? passed.GetRect().left <= small.GetRect().left
                              : passed.GetRect().right >= small.GetRect().right;
    };
    Vtl::CArray<const CTableCell*> reached(1, &cell);
    // The list grows while it is walked, hence the index and the size read anew each time.
    for (int i = 0; i < reached.Size(); ++i) {
        // This holds for the first cell too: if it already reaches the small table's side, nothing
        // beyond it is looked at and the answer is true.
        if (walksOn && isPastSmallTable(*reached[i]))
            continue;
        for (const CTableCell* neighbour : reached[i]->GetNeighbours(side)) {
            // Compared with the first cell, not with the one just reached, so the walk doesn't
            // drift into other rows. A neighbour that is taller than the first cell is passed
            // over, even if it has text.
            if (!Contains(GetRows(cell.GetRect()), GetRows(neighbour->GetRect())))
                continue;
            if (!neighbour->GetOccupiedRect().IsEmpty())
                return false;
            // A cell can be a neighbour of several reached ones; it is added once.
            if (walksOn && std::ranges::find(reached, neighbour) == reached.end())
                reached.Add(neighbour);
        }
    }
    return true;
}

}
