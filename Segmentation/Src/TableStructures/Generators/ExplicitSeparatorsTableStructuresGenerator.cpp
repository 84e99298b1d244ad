/*
 * Builds table structures from drawn lines alone, leaving white gaps aside. Lines are merged and
 * short ones dropped, then those that cross nothing in the other direction go, and the rest is
 * arranged into alternative sets of rows and of columns. Each pair of sets gives a structure with
 * its cells merged. Where the lines have loose ends, a second structure with less merging may join
 * it, as such ends leave it open which cells belong together. Nearly all tolerances are shares of
 * the line height, which is zero when there is no text.
 */
#include "TableStructures/Generators/ExplicitSeparatorsTableStructuresGenerator.h"

#include "TableGrid/Cells/TableCellsMerger.h"
#include "TableGrid/Cells/TableRowsMerger.h"
#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "TableGrid/SplitPoints/SplitPointMerging.h"
#include "TableStructures/Generators/DashTableHorzSplitsHypothesesGenerator.h"
#include "TableStructures/Generators/DashedTableStructuresGenerator.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

// A negative height is raised to zero. Tolerances then shrink to nothing, and createStructure
// falls back on a usual height for the borders.
CExplicitSeparatorsTableStructuresGenerator::CExplicitSeparatorsTableStructuresGenerator(
    const CTableStructuresGeneratorsCommonParams& params, bool isOnlyModel)
    : params(params), isOnlyModel(isOnlyModel), lineHeight(std::max(params.AverageLineHeight, 0))
{
}

// A line that crosses none of the other direction is no part of a grid.
static CSplitPoints selectCrossed(const CSplitPoints& splitPoints, const CSplitPoints& crossing, int tolerance)
{
    // With nothing drawn in the other direction all lines stay, so a table ruled only between its
    // rows isn't lost.
    return SelectSplitPoints(splitPoints, [&](const CSplitPoint& splitPoint) {
        return crossing.empty() || CountCrossingSplitPoints(splitPoint, crossing, tolerance) > 0;
    });
}

CTableStructures CExplicitSeparatorsTableStructuresGenerator::Generate() const
{
    const CSplitPoints horizontal = selectDrawn(false), vertical = selectDrawn(true);
    // Both selections test against the full set of the other direction, not the reduced one, so
    // neither depends on which is made first.
    const CSplitPoints rows = selectCrossed(horizontal, vertical, lineHeight);
    const CSplitPoints columns = selectCrossed(vertical, horizontal, lineHeight);
    const CSplitPointSets rowSets = collectSets(rows, columns, false), columnSets = collectSets(columns, rows, true);

    CTableStructures structures;
    for (const CSplitPoints& rowSet : rowSets) {
        for (const CSplitPoints& columnSet : columnSets) {
            const auto merged = createStructure(rowSet, columnSet, true);
            structures.Add(merged);
            // The variant is built only for a single table, and loose ends in either direction are
            // enough.
            if (!params.IsSingleTableMode || !(hasLooseEnds(columnSet, rowSet) || hasLooseEnds(rowSet, columnSet)))
                continue;
            const auto unmerged = createStructure(rowSet, columnSet, false);
            const int mergedCount = merged->GetCells().GetCellsCount();
            const int unmergedCount = unmerged->GetCells().GetCellsCount();
            const bool isSame = unmergedCount == mergedCount && unmerged->GetRowsCount() == merged->GetRowsCount() &&
                                unmerged->GetColumnsCount() == merged->GetColumnsCount();
            // Compared by counts alone. The variant must differ and have less than one and a half
            // times the cells: against 20 merged cells, 29 pass and 30 don't.
            if (!isSame && 10 * unmergedCount < 15 * mergedCount)
                structures.Add(unmerged);
        }
    }
    return structures;
}

CSplitPoints CExplicitSeparatorsTableStructuresGenerator::selectDrawn(bool isVertical) const
{
    CSplitPoints drawn, white;
    SeparateExplicitSplitPoints(params.GetSplitPoints(isVertical), drawn, white);
    const CLineFragments* const lines = isVertical ? nullptr : &*params.Lines; // keep rows apart
    // Lines of a common type may be further apart than others: at a line height of 20, 15 pixels
    // against 10. The wider pass comes first, so that pieces of one kind find each other before
    // different kinds are joined.
    MergeSplitPoints(drawn, static_cast<int>(Vtl::RoundDiv(3 * lineHeight, 4)), lines, TSplitPointsAlike::ByCommonType);
    MergeSplitPoints(drawn, static_cast<int>(Vtl::RoundDiv(lineHeight, 2)), lines);
    // The length is checked after merging, when short pieces of one line have had the chance to
    // add up.
    return SelectSplitPoints(
        drawn, [&](const CSplitPoint& splitPoint) { return splitPoint.GetExtentAlong().Length() >= lineHeight; });
}

// All split points, and the long ones alone. Before them come sets without what may be dashes in cells: if that is all,
// the table has a single row.
CSplitPointSets CExplicitSeparatorsTableStructuresGenerator::collectSets(
    const CSplitPoints& splitPoints, const CSplitPoints& crossing, bool isVertical) const
{
    CSplitPointSets sets;
    // The set is taken by value, since merging changes it. Equal sets are dropped, as each one
    // here is paired with every set of the other direction, and two row sets and two column sets
    // already make four structures.
    const auto addSet = [&](CSplitPoints set) {
        MergeSplitPoints(set, 0);
        const auto isSame = [&](const CSplitPoints& other) { return AreSplitPointArraysEqual(set, other); };
        if (std::ranges::none_of(sets, isSame))
            sets.Add(std::move(set));
    };
    if (!isVertical && params.IsSingleTableMode &&
        CDashedTableStructuresGenerator::HasDashesInColumns(crossing, params)) {
        const CDashTableHorzSplitsHypothesesGenerator generator(params);
        for (const CSplitPoints& set : generator.GenerateExplicitHypotheses(splitPoints, crossing))
            addSet(set);
    }
    const CSplitPoints longOnes = SelectSplitPoints(splitPoints,
        [&](const CSplitPoint& splitPoint) { return IsLongDrawnSplitPoint(params, splitPoint, crossing); });
    for (const CSplitPoints& set : {splitPoints, longOnes}) {
        if (!set.empty())
            addSet(set);
    }
    // Generate loops over pairs, so an empty list in one direction would yield nothing at all. One
    // empty set keeps a structure coming when no other model is there to supply it.
    if (isOnlyModel && sets.empty())
        sets.Add({});
    return sets;
}

// Whether pieces stop short of the next crossing line and of the table's side: one by half a line height, or two by a
// quarter.
bool CExplicitSeparatorsTableStructuresGenerator::hasLooseEnds(
    const CSplitPoints& splitPoints, const CSplitPoints& crossing) const
{
    const auto getGap = [&](int end, int distanceToSide) {
        // The distance to the nearest crossing line or to the side. An end beyond the table gives
        // a negative value and so is never loose.
        int gap = distanceToSide;
        for (const auto& other : crossing)
            gap = std::min(gap, std::abs(end - other->GetPosition()));
        return gap;
    };
    return std::ranges::any_of(splitPoints, [&](const auto& splitPoint) {
        const CSInterval table = GetExtentAlong(params.TableRect, splitPoint->IsVertical());
        int looseCount = 0;
        for (const CSplitPointPiece& piece : splitPoint->GetPieces()) {
            const CSInterval extent = GetExtentAlong(piece.Rect, splitPoint->IsVertical());
            // The worse of the two ends stands for the piece. At a line height of 20, a gap of 11
            // settles it at once, while one of 6 needs a second such piece in the same split point
            // and one of 5 doesn't count.
            const int gap =
                std::max(getGap(extent.start, extent.start - table.start), getGap(extent.end, table.end - extent.end));
            if (2 * gap > lineHeight)
                return true;
            looseCount += 4 * gap > lineHeight;
        }
        return looseCount >= 2;
    });
}

Vtl::CPtr<CTableStructure> CExplicitSeparatorsTableStructuresGenerator::createStructure(
    const CSplitPoints& rows, const CSplitPoints& columns, bool isMergedFully) const
{
    // The rules of a blank form stick out of each other as those around text do.
    constexpr int usualLineHeightInPoints = 8;
    // Eight points are about 33 pixels at 300 dpi. Only the search for borders uses this unit;
    // with zero, lines slightly off the table's side could be taken for inner ones.
    const int unit = lineHeight > 0 ? lineHeight : PointsToPixels(usualLineHeightInPoints, params.GetResolution());
    CTableSplitPoints splitPoints{.Horizontal = rows, .Vertical = columns};
    for (const bool isVertical : {false, true})
        ExtractBorders(params.TableRect, unit, isVertical, splitPoints.Get(isVertical), splitPoints.Borders);

    const Vtl::CPtr<CTableStructure> structure = CreateTableStructure(params, TM_ExplicitSeparators, splitPoints);
    // The variant for loose ends skips this step and the merging of empty cells, but cells are
    // still joined by their text.
    if (isMergedFully)
        CIrregularTableCellsMerger(*structure).MergeCells();
    CCommonTextTableCellsMerger(*structure, params.IsSourceText()).MergeCells();
    MergeTableRows(*structure, params.IsSourceText());
    if (isMergedFully)
        CEmptyTableCellsMerger(*structure).MergeCells();
    // Counted last, because the steps above change the rows and cells that the count looks at.
    structure->SetHeader(THM_Unmodeled, {.TopRows = countHeaderRows(*structure)});
    return structure;
}

// Text that stands on end gives a head away: cells that are high and narrow. The head ends at the first boundary that
// runs through most of the table.
int CExplicitSeparatorsTableStructuresGenerator::countHeaderRows(const CTableStructure& structure) const
{
    constexpr int maxHeaderRows = 3;
    const auto& rows = structure.GetGrid().GetHorizontal();
    // More than half of the columns must have a cell ending at the boundary: with 6 columns, at
    // least 4. A boundary that a cell spans is passed over as well.
    const int minCellsCount = structure.GetColumnsCount() / 2 + 1;
    for (int i = 0; i < std::min(rows.Size(), maxHeaderRows); ++i) {
        const CTableCells& cells = rows[i]->CellsBefore;
        if (!rows[i]->CrossingCells.empty() || cells.Size() < minCellsCount)
            continue;
        const auto narrowCount = std::ranges::count_if(cells, [&](const CTableCell* cell) {
            const CSRect& contents = cell->GetContentsRect();
            // In a blank form the line height is zero, so no contents are narrow enough and there
            // is no head.
            return !contents.IsEmpty() && contents.Width() < 3 * lineHeight && contents.Height() > lineHeight;
        });
        // The first boundary that qualifies decides, even if the answer is no head. Of 6 cells at
        // least 3 must be narrow, and from 8 cells on 4 are enough.
        return narrowCount > std::min(cells.Size() / 4 + 1, 3) ? i + 1 : 0;
    }
    return 0;
}

}
