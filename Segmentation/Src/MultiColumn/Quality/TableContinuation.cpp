/*
 * Compares the tables found in an incut with those of the columns and tells how surely one runs on
 * in the other. Each pair is tried both as stacked and as side by side: the outer edges and grid
 * lines must meet across that direction, and the gap along it must be small. The best pair
 * decides, so without any pair the quality is the worst. A cheaper test on rectangles alone tells
 * whether an incut lies near enough to a table.
 */
#include "MultiColumn/Quality/TableContinuation.h"

#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

constexpr CQuality unmatchedLine(960);

// How well the ends and the grid lines of both tables meet across the direction in which one would run on.
CQuality rateGridsMatch(
    const CFoundTableBlock& block, const CTableStructure& table, bool isVertical, int fitDistance, int maxDistance)
{
    const auto rate = [&](int a, int b) {
        return CalculateDescendingQuality(std::abs(a - b), fitDistance, maxDistance);
    };
    const CSInterval blockExtent = GetExtentAcross(block.GetRect(), isVertical);
    const CSInterval tableExtent = GetExtentAcross(table.GetRect(), isVertical);
    // The outer edges must meet before the inner lines matter, as these can only lower the quality
    // a little each.
    CQuality quality = rate(blockExtent.end, tableExtent.end) * rate(blockExtent.start, tableExtent.start);
    if (quality == CQuality::WorstQuality)
        return quality;

    CSplitPoints tablePoints;
    for (const CTableSplitPoint* point : table.GetGrid().GetInner(isVertical))
        tablePoints.Add(point->SplitPoint);
    const CSplitPoints& blockPoints = block.GetGrid().GetSplitPoints(isVertical);
    // A line without a partner forgives nothing where the next one stands clear of the other's line.
    const auto rateUnmatched = [&](const CSplitPoints& points, int index, const CSplitPoint& other) {
        // If the next line of the same list lies beyond the other one, this line is the last
        // before it, and being close to it may lift the rating above unmatchedLine. The last line
        // of a list gets unmatchedLine itself.
        const bool isNextClear =
            index + 1 < points.Size() && points[index + 1]->GetExtentAcross().start > other.GetExtentAcross().end;
        return isNextClear ? std::max(unmatchedLine, rate(other.GetPosition(), points[index]->GetPosition()))
                           : unmatchedLine;
    };
    int i = 0, j = 0;
    while (i < blockPoints.Size() && j < tablePoints.Size()) {
        const CSplitPoint &a = *blockPoints[i], &b = *tablePoints[j];
        // Both lists run in the same order, so a line that ends before the other begins has no
        // partner and is passed over alone.
        if (a.GetExtentAcross().end < b.GetExtentAcross().start)
            quality = quality * rateUnmatched(blockPoints, i++, b);
        else if (b.GetExtentAcross().end < a.GetExtentAcross().start)
            quality = quality * rateUnmatched(tablePoints, j++, a);
        else {
            // A poor match costs no more than a line without a partner.
            quality = quality * std::max(unmatchedLine, rate(a.GetPosition(), b.GetPosition()));
            ++i;
            ++j;
        }
    }
    // Lines left in either list cost one factor each: if 5 lines meet 3 and all 3 find partners,
    // two factors are added.
    for (int rest = blockPoints.Size() - i + tablePoints.Size() - j; rest > 0; --rest)
        quality = quality * unmatchedLine;
    return quality;
}

}

bool CTableContinuationJudge::IsNextToTable(const CSRect& incut) const
{
    const int tolerance = std::min(PointsToPixels(8, resolution), 3 * textHeight);
    return std::ranges::any_of(tables, [&](const CTableStructure* table) {
        const CSRect& rect = table->GetRect();
        // Four mean columns: 400 pixels for a table 600 wide with 6 columns. Below it, three mean
        // rows: 90 for one 300 high with 10 rows.
        const int columnsReach = 4 * rect.Width() / table->GetColumnsCount();
        const int rowsReach = 3 * rect.Height() / table->GetRowsCount();
        const CSRect beside = Inflated(incut, columnsReach, tolerance),
                     aboveOrBelow = Inflated(incut, tolerance, rowsReach);
        // The incut must span the whole height of a table beside it, or the whole width of one
        // above or below it, apart from the tolerance. The reach applies only in the other
        // direction.
        return (Contains(GetRows(beside), GetRows(rect)) && Intersects(GetColumns(beside), GetColumns(rect))) ||
               (Contains(GetColumns(aboveOrBelow), GetColumns(rect)) &&
                   Intersects(GetRows(aboveOrBelow), GetRows(rect)));
    });
}

CQuality CTableContinuationJudge::CalculateContinuationQuality(const CFoundLayout& layout) const
{
    CQuality best = CQuality::WorstQuality;
    for (const auto& block : CollectFoundBlocks<CFoundTableBlock>(layout.GetBlocks())) {
        for (const CTableStructure* table : tables)
            best = std::max(best, calculateQuality(*block, *table));
    }
    return best;
}

CQuality CTableContinuationJudge::calculateQuality(const CFoundTableBlock& block, const CTableStructure& table) const
{
    const int maxDistance = std::max(4 * textHeight, PointsToPixels(16, resolution));
    const CQuality stacked = rateGridsMatch(block, table, /*isVertical*/ true, textHeight, maxDistance);
    const CQuality besides = rateGridsMatch(block, table, /*isVertical*/ false, textHeight, maxDistance);
    const CQuality match = std::max(stacked, besides);
    if (match == CQuality::WorstQuality)
        return match;

    // One runs on where the other ends, at most some rows or columns away.
    const bool areStacked = besides <= stacked;
    const CSInterval a = GetExtentAlong(block.GetRect(), areStacked), b = GetExtentAlong(table.GetRect(), areStacked);
    // Either table may come first, so both ways of meeting end to end are measured and the shorter
    // distance is taken.
    const int distance = std::min(std::abs(a.start - b.end), std::abs(b.start - a.end));
    // Three mean rows of both tables together, or four mean columns. Heights of 200 and 100 with
    // 10 and 5 rows give 300 * 3 / 15 = 60 pixels.
    const int maxGap =
        areStacked ? (a.Length() + b.Length()) * 3 / (table.GetRowsCount() + block.GetGrid().GetRowsCount())
                   : (a.Length() + b.Length()) * 4 / (table.GetColumnsCount() + block.GetGrid().GetColumnsCount());
    return CalculateDescendingQuality(distance, 0, maxGap) * match;
}

}
