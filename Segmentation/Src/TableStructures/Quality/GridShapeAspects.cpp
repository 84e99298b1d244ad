/*
 * Rates the shape of a grid and how its cells are filled: cells that span the table, sparse or
 * empty rows and columns, empty edges, empty cells, and the sheer number of cells. Each public
 * function stands alone and multiplies ramps whose bounds grow with the size of the table, so that
 * a few irregular cells weigh less in a large one. Drawn lines relax the bounds or exempt the
 * table. The helpers find where contents really lie within merged cells and which columns have a
 * heading, since empty cells below one are not held against the table.
 */
#include "Platform/Vantle/BitSet.h"
#include "TableStructures/Quality/StructureAspects.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora::StructureAspects {

namespace {

// Columns of which a cell of the top head, as wide as the column, holds something. Their empty cells are missing
// values.
Vtl::CDynamicBitSet findHeadedColumns(const CTableStructure& structure)
{
    // Stays empty if the structure has no top head, so no cell is excused then.
    Vtl::CDynamicBitSet columns;
    const int headRowsCount = structure.GetHeaderExtents().TopRows;
    if (headRowsCount == 0)
        return columns;
    for (const CTableCell& cell : structure.GetCells()) {
        const CCellRange range = structure.GetCellRange(cell);
        // A heading across several columns doesn't count, for it doesn't show that each of them is
        // wanted.
        if (range.LastRow < headRowsCount && range.FirstColumn == range.LastColumn && !cell.GetOccupiedRect().IsEmpty())
            columns.Set(range.FirstColumn);
    }
    return columns;
}

bool isInHeadedColumn(const CTableCell& cell, const CTableStructure& structure, const Vtl::CDynamicBitSet& columns)
{
    // Cells of the head itself are not excused. A merged cell is judged by its first column.
    return Intersects(cell.GetRect(), structure.GetBodyRect()) && columns.Has(structure.GetCellRange(cell).FirstColumn);
}

// How many cells' contents lie in each row or column.
Vtl::CArray<int> countContents(const CJudgedTable& table, bool isVertical)
{
    // n inner boundaries part n + 1 rows or columns, hence the size of the profile.
    const auto& inner = table.GetGrid().GetInner(isVertical);
    const int tolerance = table.TextHeight / 16 + 1;
    CProfileBuilder counts(CSInterval(0, inner.Size() + 1));
    for (const CTableCell& cell : table.GetCells()) {
        if (cell.GetOccupiedRect().IsEmpty())
            continue;
        const CCellRange range = table.Structure.GetCellRange(cell);
        // A merged cell is counted just where its contents are. If it spans rows 0 to 2, parted at
        // 100 and 200, and its contents run from 120 to 180 with a tolerance of 2, the first loop
        // moves to row 1 and the second comes down to row 1. At least one row is left in any case.
        const CSInterval contents = GetExtentAcross(cell.GetOccupiedRect(), isVertical);
        int first = isVertical ? range.FirstColumn : range.FirstRow;
        int last = isVertical ? range.LastColumn : range.LastRow;
        // Contents that begin exactly at the tolerance lie in the row, but not in the column.
        while (first < last && inner[first]->GetPosition() < contents.start + tolerance + isVertical)
            ++first;
        while (first < last && inner[last - 1]->GetPosition() > contents.end - tolerance)
            --last;
        // The interval excludes its end, so the last row needs the + 1.
        counts.Add({first, last + 1});
    }
    return counts.Build();
}

int countUpTo(const Vtl::CArray<int>& counts, int limit)
{
    return static_cast<int>(std::ranges::count_if(counts, [=](int count) { return count <= limit; }));
}

// The number of columns up to which a table has too few: -1 to 1. Drawn lines around many rows make up for columns.
int getInsufficientColumnsCount(const CJudgedTable& table)
{
    constexpr int usualCount = 1;
    const CSplitPointsLengths lengths = table.GetInnerLengths(/*isVertical*/ false, SPT_BlackSeparator);
    // Without inner row lines, or with an empty cell across the table that has no drawn side,
    // drawn rows can't make up for missing columns.
    if (table.GetModel() != TM_ExplicitSeparators || lengths.Total == 0 ||
        std::ranges::any_of(table.GetCells(), [&](const CTableCell& cell) {
            return table.IsFromSideToSide(cell, /*isVertical*/ false) && cell.GetOccupiedRect().IsEmpty() &&
                   !cell.IsSideOnExplicitSplitPoint(S_Left, {1, 5}) &&
                   !cell.IsSideOnExplicitSplitPoint(S_Right, {1, 5});
        }))
        return usualCount;
    const auto drawnBordersCount = std::ranges::count_if(AllSides, [&](TSide side) {
        return table.GetBorder(side) != nullptr && table.GetBorder(side)->HasType(SPT_BlackSeparator);
    });
    if (drawnBordersCount < 3)
        return usualCount;
    // Counts from 11 rows on, and as soon as more than two thirds of the inner row lines are
    // black. The full effect needs 15 rows and three quarters: for a total of 1000, the typed
    // length must go from 667 to 750.
    const CQuality ruling = CalculateAscendingQuality(table.RowsCount, 10, 15) *
                            CalculateAscendingQuality(12 * lengths.Typed, 8 * lengths.Total, 9 * lengths.Total);
    // Full ruling gives -1, none gives 1. In CellsCount() this is the foot of a ramp that ends at
    // 2, so a single column rates zero with 1 and about two thirds with -1.
    return InterpolateByQuality(0, usualCount + 1, !ruling) - 1;
}

}

CQuality Grid(const CJudgedTable& table)
{
    int wideCount = 0, wideHeight = 0, highCount = 0, highWidth = 0, looseHighCount = 0;
    for (const CTableCell& cell : table.GetCells()) {
        // In a table of one column every cell reaches from side to side, which says nothing. The
        // same holds for one row below.
        if (table.ColumnsCount != 1 && table.IsFromSideToSide(cell, /*isVertical*/ false)) {
            ++wideCount;
            wideHeight += cell.GetRect().Height();
        }
        if (table.RowsCount != 1 && table.IsFromSideToSide(cell, /*isVertical*/ true)) {
            ++highCount;
            // Heights of wide cells are added up, but of the high ones the widest alone is judged.
            highWidth = std::max(highWidth, cell.GetRect().Width());
            looseHighCount += !IsFramed(cell, SPT_Explicit, {3, 4});
        }
    }
    const int width = table.Rect.Width(), height = table.Rect.Height();
    // The cells across may fill a third of the height freely. In a table 300 high the ramp runs
    // from 100 to 300, so 200 lies halfway.
    return CalculateDescendingQuality(wideHeight, height / 3, height) *
           CalculateDescendingQuality(wideCount, table.RowsCount / 2, table.RowsCount) *
           CalculateDescendingQuality(highWidth, width / 2, width) *
           CalculateDescendingQuality(highCount, table.ColumnsCount / 4, 2 * table.ColumnsCount) *
           CalculateDescendingQuality(looseHighCount, 0, std::max(table.ColumnsCount, 2));
}

CQuality RareRowsAndColumns(const CJudgedTable& table)
{
    if (table.Structure.IsFullyRuled() || table.GetModel() == TM_VendrixHeader)
        return CQuality::BestQuality;

    const bool hasBlackRows = table.IsMostlyBlack(false), hasBlackColumns = table.IsMostlyBlack(true);
    const int rows = table.RowsCount, columns = table.ColumnsCount;
    const Vtl::CArray<int> rowCounts = countContents(table, false), columnCounts = countContents(table, true);
    const int emptyRows = countUpTo(rowCounts, 0), emptyColumns = countUpTo(columnCounts, 0);
    // Black lines forgive one empty column and never bring the quality to the end of the ramp.
    // Without them four columns give a ramp of 0 to 3, so one empty column already costs about a
    // third.
    const CQuality quality = (hasBlackColumns ? CalculateDescendingQuality(emptyColumns, 1, columns + 1)
                                              : CalculateDescendingQuality(emptyColumns, 0, columns / 2 + 1)) *
                             (hasBlackRows ? CalculateDescendingQuality(emptyRows, 1, rows + 1)
                                           : CalculateDescendingQuality(emptyRows, 0, rows / 3 + 1));
    if (CTableModels{TM_VendrixTopAndLeftHeader, TM_KeyValue}.Has(table.GetModel()))
        return quality;

    const int maxSparseRows = (hasBlackRows ? rows / 2 : rows / 4) + 1;
    CQuality density = CalculateDescendingQuality(countUpTo(rowCounts, 1), maxSparseRows, rows + 1);
    // With one or two columns such rows are common, so the loss is halved: 0 becomes 512, and 1024
    // stays.
    if (columns <= 2)
        density = CQuality(density.Value() + 512 - density.Value() / 2);
    return quality * density;
}

CQuality EmptyBounds(const CJudgedTable& table)
{
    if (table.Structure.IsFullyRuled())
        return CQuality::BestQuality;

    const Vtl::CDynamicBitSet headedColumns = findHeadedColumns(table.Structure);
    int counts[4] = {}, emptyCounts[4] = {}; // by TSide; corners count nowhere
    for (const CTableCell& cell : table.GetCells()) {
        const bool isEmpty =
            cell.GetOccupiedRect().IsEmpty() && !isInHeadedColumn(cell, table.Structure, headedColumns);
        for (const TSide side : AllSides) {
            // A cell that also touches a neighbouring side lies in a corner and is left out. One
            // that spans the table between left and right counts for both.
            if (cell.IsAtBorder(side) && !cell.IsAtBorder(GetNextSide(side)) &&
                !cell.IsAtBorder(GetPreviousSide(side))) {
                ++counts[side];
                emptyCounts[side] += isEmpty;
            }
        }
    }
    CQuality quality = CQuality::BestQuality;
    for (const TSide side : AllSides) {
        // A drawn border shows by itself where the table ends, so empty cells along it cost
        // nothing. The ramp is gentle: with 6 cells at a side it runs from 4 to 25, and even 6
        // empty ones lose about a tenth.
        if (table.GetBorder(side) == nullptr || table.GetBorder(side)->HasType(SPT_WhiteGap))
            quality =
                quality * CalculateDescendingQuality(emptyCounts[side], counts[side] / 2 + 1, 4 * counts[side] + 1);
    }
    return quality;
}

CQuality EmptyCells(const CJudgedTable& table)
{
    if (table.Structure.IsFullyRuled())
        return CQuality::BestQuality;

    const auto isFilled = [&](const CSRect& rect) { return table.MayHoldText(rect) && !table.IsInPictureStripe(rect); };
    const Vtl::CDynamicBitSet headedColumns = findHeadedColumns(table.Structure);
    // By whether rules bound the cell in one direction or in none. With rules all around it may be empty.
    int emptyCounts[2] = {}, textlessCounts[2] = {};
    for (const CTableCell& cell : table.GetCells()) {
        // Empty cells hold nothing usable; textless ones hold something, but none of it is text.
        const bool isEmpty = !isFilled(cell.GetOccupiedRect());
        if ((!isEmpty && isFilled(table.GetTextRect(cell))) || isInHeadedColumn(cell, table.Structure, headedColumns))
            continue;
        const int ruledDirectionsCount = IsBetweenRules(cell, false) + IsBetweenRules(cell, true);
        // Cells with rules in both directions are dropped here, which also keeps the index within
        // the two counters.
        if (ruledDirectionsCount < 2)
            ++(isEmpty ? emptyCounts : textlessCounts)[ruledDirectionsCount];
    }
    const int count = table.CellsCount;
    const int emptyCount = emptyCounts[0] + emptyCounts[1];
    // Cells between rules in one direction count half. Three of these and four others give 3 / 2 +
    // 4 = 5.
    const int unfilledCount = (textlessCounts[1] + emptyCounts[1]) / 2 + textlessCounts[0] + emptyCounts[0];
    CQuality quality = CalculateDescendingQuality(unfilledCount, count / 4, 5 * count / 2) *
                       CalculateDescendingQuality(emptyCount, 5 * count / 8, count);
    // When over three quarters are unfilled the quality drops sharply: 16 cells leave at most
    // half, and 8 or fewer leave none. The maximum keeps the value from turning negative.
    if (4 * unfilledCount > 3 * count)
        quality = quality * CQuality(1024 - 8192 / std::max(count, 8));
    return quality;
}

CQuality CellsCount(const CJudgedTable& table)
{
    const int rows = table.RowsCount, columns = table.ColumnsCount, boxes = rows * columns;
    const bool isFullyRuled = table.Structure.IsFullyRuled();
    const bool hasAllBorders =
        std::ranges::all_of(AllSides, [&](TSide side) { return table.GetBorder(side) != nullptr; });
    // A fully ruled table in a text column may have any number of columns when judged
    // aggressively. Elsewhere the quality falls between 64 and 256 columns.
    const CQuality columnsQuality = table.Params.IsInTextColumn && table.Params.IsAggressive && isFullyRuled
                                        ? CQuality::BestQuality
                                        : CalculateAscendingQuality(columns, getInsufficientColumnsCount(table), 2) *
                                              CalculateDescendingQuality(columns, 64, 256);
    // Feet below zero keep the ramps mild for small tables. Two rows and two columns give 4, which
    // is the top for a ruled table with all borders but 6 of 10 steps otherwise. Merging is rated
    // against the boxes of the grid: of 12 boxes, 8 cells suffice without rules and 4 with them.
    return columnsQuality * CalculateAscendingQuality(rows, 0, 2) *
           (isFullyRuled && hasAllBorders ? CalculateAscendingQuality(rows + columns, 0, 4)
                                          : CalculateAscendingQuality(rows + columns, -2, 8)) *
           (isFullyRuled ? CalculateAscendingQuality(table.CellsCount, -boxes, boxes / 3)
                         : CalculateAscendingQuality(table.CellsCount, -2 * boxes / 3, 2 * boxes / 3)) *
           CalculateAscendingQuality(table.CellsCount, 0, 4);
}

}
