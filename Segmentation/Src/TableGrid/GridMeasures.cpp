/*
 * Measures on the grid of a table: how separators fill a rectangle, how wide the gaps between
 * columns or rows are, and whether a row lacks a column split. The functions change nothing and
 * work on split point records, whose lists of cells before, after and across link the grid to the
 * cell contents. Where there is nothing to measure they answer with zeros, -1 or null, which
 * callers must tell apart from real values.
 */
#include "TableGrid/GridMeasures.h"

#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "Toolset/Src/Numbers/Statistics.h"

namespace Velmora {

CSplitPointsInRange AnalyzeSplitPointsInRange(const CTableStructure& table, CSplitPointTypes types, const CSRect& rect,
    bool isVertical, int threshold, bool withBorders)
{
    CSplitPointsInRange result;
    if (rect.IsEmpty())
        return result;
    const CSInterval positions = GetExtentAcross(rect, isVertical), along = GetExtentAlong(rect, isVertical);
    for (const CTableSplitPoint* record : table.GetGrid().GetWithBorders(isVertical)) {
        // The end is excluded, so a split point on the common edge of two adjoining ranges is
        // counted only in the second.
        const bool isInRange = positions.start <= record->GetPosition() && record->GetPosition() < positions.end;
        if (!isInRange || (record->Index < 0 && !withBorders))
            continue;
        const int typedLength = CalculateSplitPointLengthInRange(*record->SplitPoint, types, along);
        result.TypedLength += typedLength;
        result.InsideLength += GetOverlap(record->SplitPoint->GetExtentAlong(), along);
        // LongCount takes only lengths above the threshold, while Count includes split points
        // without any piece of the given types.
        result.LongCount += typedLength > threshold;
        ++result.Count;
    }
    return result;
}

int GetSplitPointGapWidth(const CTableSplitPoint& splitPoint)
{
    const bool isVertical = splitPoint.SplitPoint->IsVertical();
    std::optional<int> endBefore, startAfter;
    for (const CTableCell* cell : splitPoint.CellsBefore) {
        // Empty cells have no meaningful edge and must not move the result.
        if (const int end = GetExtentAcross(cell->GetOccupiedRect(), isVertical).end;
            !cell->GetOccupiedRect().IsEmpty())
            endBefore = std::max(endBefore.value_or(end), end);
    }
    for (const CTableCell* cell : splitPoint.CellsAfter) {
        if (const int start = GetExtentAcross(cell->GetOccupiedRect(), isVertical).start;
            !cell->GetOccupiedRect().IsEmpty())
            startAfter = std::min(startAfter.value_or(start), start);
    }
    // With contents on one side only, there is no gap to measure.
    if (!endBefore || !startAfter)
        return -1;
    // Ends at 95 and 100 and starts at 112 and 120 give 12. The thickness of the split point is
    // the lower limit, which also covers contents that overlap and would give a negative number.
    return std::max(*startAfter - *endBefore, splitPoint.SplitPoint->GetExtentAcross().Length());
}

int GetMedianSplitPointGapWidth(const CTableStructure& table, bool isVertical)
{
    Vtl::CArray<int> widths;
    for (const CTableSplitPoint* record : table.GetGrid().GetInner(isVertical)) {
        if (const int width = GetSplitPointGapWidth(*record); width != -1)
            widths.Add(width);
    }
    return widths.empty() ? -1 : GetMedian(widths);
}

bool IsRowWithoutColumnSplit(const CTableStructure& table, int row, int margin, int yLimit)
{
    const CTableGridStructure& grid = table.GetGrid();
    const auto& horizontal = grid.GetHorizontal();
    const int top = row == 0 ? table.GetRect().top : horizontal[row - 1]->GetPosition();
    const int bottom = row == horizontal.Size() ? table.GetRect().bottom : horizontal[row]->GetPosition();
    // The margin keeps lines that merely reach a little into the row from counting. If the row is
    // no higher than two margins, this check is skipped.
    if (top + margin < bottom - margin &&
        std::ranges::any_of(grid.GetWithBorders(/*isVertical*/ true), [&](const CTableSplitPoint* record) {
            return IsIntervalCoveredBySolidPieces(*record->SplitPoint, top + margin, bottom - margin);
        }))
        return false;

    // The first row is seen from the split point below it, the others from the one above; hence
    // the choice between CellsBefore and CellsAfter. A cell that crosses this boundary rules the
    // row out.
    const CTableSplitPoint& boundary = *horizontal[std::max(row - 1, 0)];
    if (!boundary.CrossingCells.empty())
        return false;
    const auto filledCount =
        std::ranges::count_if(row > 0 ? boundary.CellsAfter : boundary.CellsBefore, [&](const CTableCell* cell) {
            return !cell->GetOccupiedRect().IsEmpty() && cell->GetOccupiedRect().bottom > yLimit;
        });
    // With 4 inner vertical split points one filled cell is allowed, and from 8 on two.
    return filledCount <= std::min(2, grid.GetVertical().Size() / 8 + 1);
}

bool IsInLineByLineBody(const CTableStructure& table, const CTableCell& cell)
{
    return LineByLineTableModels.Has(table.GetModel()) && Contains(table.GetBodyRect(), cell.GetRect());
}

const CTableSplitPoint* FindNearestSplitPoint(const CTableStructure& table, int coordinate, bool isVertical)
{
    const CSInterval extent = GetExtentAcross(table.GetRect(), isVertical);
    // The nearer edge of the table competes with the split points: in a table from 0 to 200,
    // coordinate 30 finds a split point at 50 but not one at 70. A coordinate outside the table
    // makes this negative and the answer null. Of two equally near split points the first one
    // stays.
    int distance = std::min(coordinate - extent.start, extent.end - coordinate);
    const CTableSplitPoint* nearest = nullptr;
    for (const CTableSplitPoint* record : table.GetGrid().GetInner(isVertical)) {
        if (std::abs(record->GetPosition() - coordinate) < distance) {
            distance = std::abs(record->GetPosition() - coordinate);
            nearest = record;
        }
    }
    return nearest;
}

}
