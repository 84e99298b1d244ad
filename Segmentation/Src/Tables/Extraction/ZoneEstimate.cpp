/*
 * Scores how well a zone fits a table by testing the table's boundaries in it: those of the
 * columns for a row zone, those of the rows otherwise. The zone is first widened at sides without
 * a drawn border, then the boundaries are collected from border to border, and each is estimated
 * between its neighbours. The scores are summed, but some boundaries can only lower the sum.
 */
#include "Tables/Extraction/ZoneEstimate.h"

#include "Tables/Extraction/SplitEstimator.h"
#include "Tables/Extraction/TableSides.h"
#include "Toolset/Src/Numbers/Statistics.h"

namespace Velmora {

namespace {

// A table without drawn border may be a little wider there than its text, but never leaves the region.
CSRect widenAtOpenSides(
    const CTablesExtraction& extraction, const CTableStructure& table, const CSRect& zone, bool isRowZone)
{
    // A row zone grows left and right by one unit, another zone up and down by two.
    const int margin = isRowZone ? extraction.GetUnit() : 2 * extraction.GetUnit();
    const TSide start = isRowZone ? S_Left : S_Top, end = GetOppositeSide(start);
    CSRect widened = zone;
    if (!IsBorderDrawn(table, start))
        widened = MoveSide(widened, start, GetSideCoordinate(zone, start) - margin);
    if (!IsBorderDrawn(table, end))
        widened = MoveSide(widened, end, GetSideCoordinate(zone, end) + margin);
    // Joining the zone again keeps it whole where it reaches beyond the region: if it starts at 10
    // and the region at 12, the result starts at 10.
    return (widened & extraction.RegionRect) | zone;
}

// The boundaries between the table's columns (isVertical) or rows and its borders; where there is none, the margin.
CSplitPoints collectBoundaries(const CTableStructure& table, const CSRect& zone, bool isVertical)
{
    const CSInterval ends = GetExtentAcross(zone, isVertical), tableEnds = GetExtentAcross(table.GetRect(), isVertical);
    // Each margin is at least one pixel wide, even if the zone ends where the table does: with
    // both starting at 100 it is 100 to 101, with the table at 106 it is 100 to 106.
    const CSInterval margins[] = {
        {ends.start, std::max(ends.start + 1, +tableEnds.start)}, {std::min(ends.end - 1, +tableEnds.end), ends.end}};
    const auto getBorder = [&](TSide side, CSInterval margin) {
        const CTableSplitPoint* const border = table.GetGrid().GetBorder(side);
        const CSRect rect = MakeRect(GetExtentAlong(zone, isVertical), margin, isVertical);
        return border != nullptr ? border->SplitPoint
                                 : Vtl::CPtr<CSplitPoint>(new CSplitPoint(isVertical, rect, CSplitPointTypes()));
    };

    CSplitPoints boundaries;
    // The order matters, for EstimateZone takes the first and last entries as the borders and
    // finds neighbours by index. Both borders are always added, so there are at least two entries.
    boundaries.Add(getBorder(isVertical ? S_Left : S_Top, margins[0]));
    for (const CTableSplitPoint* record : table.GetGrid().GetInner(isVertical))
        boundaries.Add(record->SplitPoint);
    boundaries.Add(getBorder(isVertical ? S_Right : S_Bottom, margins[1]));
    return boundaries;
}

}

CZoneEstimate EstimateZone(const CTablesExtraction& extraction, const CTableStructure& table, const CSRect& zone,
    const CWords& words, bool isRowZone, bool isStrict)
{
    const CSRect area = widenAtOpenSides(extraction, table, zone, isRowZone);
    const CSplitPoints boundaries = collectBoundaries(table, area, isRowZone);
    const CSplitEstimator estimator(extraction.GetContent(), table, area, words, isRowZone);
    CZoneEstimate result;
    for (int i = 0; i < boundaries.Size(); ++i) {
        const bool isFirst = i == 0, isLast = i == boundaries.Size() - 1;
        const CSplitPoint* const previous = isFirst ? nullptr : &*boundaries[i - 1];
        const CSplitPoint* const next = isLast ? nullptr : &*boundaries[i + 1];
        const auto estimate = estimator.Estimate(*boundaries[i], previous, next, isStrict);
        // The outer borders of a row zone, and in strict mode boundaries with text on one side
        // only, can't speak for the zone, only against it: a score of 5 counts as 0, but -3 stays
        // -3.
        const bool canSupport = !(isRowZone && (isFirst || isLast)) && !(isStrict && estimate.HasTextOnOneSide);
        result.Score += canSupport ? estimate.Score : std::min(estimate.Score, 0);
        if (estimate.CutsInk) {
            result.CutsInk = true;
            // In strict mode cut ink takes away all support gathered so far, keeps a negative sum,
            // and makes the remaining boundaries irrelevant. Otherwise it is only reported and the
            // sum goes on.
            if (isStrict) {
                result.Score = std::min(result.Score, 0);
                break;
            }
        }
    }
    return result;
}

std::optional<int> GetMedianCellSize(const CTableStructure& table, bool isWidth)
{
    Vtl::CArray<int> sizes;
    for (const CTableCell& cell : table.GetCells()) {
        if (!cell.IsEmpty())
            sizes.Add(isWidth ? cell.GetRect().Width() : cell.GetRect().Height());
    }
    // The median needs at least one size, so a table whose cells are all empty gives none.
    return sizes.empty() ? std::nullopt : std::optional(GetMedian(std::move(sizes)));
}

}
