/*
 * Judges the grid of a table by the proportions of its cells and by the merged cells that run
 * through its row and column boundaries. Grid takes a shape and a size quality from judgeCells and
 * moves them towards the best as more of the inner boundaries is drawn in black. The judges of
 * rows and columns add up how much of each boundary is crossed, then also count the boundaries
 * crossed too far. Softenings that grow with the number of cells or rows keep a single flaw from
 * ruining a large table.
 */
#include "TableStructures/Quality/TableAspects.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora::TableAspects {

namespace {

// By how much each measure of a single cell is softened.
CQuality getSoftening(int weight, int minCount, int maxCount, int cellsCount)
{
    // With weight 12 and limits 12 and 32, up to 12 cells give 0, 24 give 512, and 32 or more give
    // 640. minCount must not be below weight, or the result would be negative.
    return CQuality(1024 - 1024 * weight / std::clamp(cellsCount, minCount, maxCount));
}

struct CCellsQualities {
    CQuality Shape = CQuality::BestQuality; // no cell much higher than wide
    CQuality Size = CQuality::BestQuality;
};

CCellsQualities judgeCells(const CJudgedTable& table)
{
    const int count = table.CellsCount, height = table.TextHeight, tableWidth = table.Rect.Width();
    const bool isFullyRuled = table.Structure.IsFullyRuled(), isSourceText = table.IsSourceText;
    Vtl::CheckInternal(isFullyRuled || table.HasText());

    const CQuality shapeSoftening = getSoftening(12, 12, 32, count),
                   ruledShapeSoftening = getSoftening(1, 2, 32, count);
    // Up to 4 cells there is no softening; 8 cells give 512 and 16 give 768.
    const CQuality heightSoftening(1024 - 1024 * std::min(count, 4) / count);
    const int ruledUnit = std::max(height, 1);
    // The ramp starts below 0, so that even the narrowest cell loses only a part of the quality,
    // and less the more cells there are: with 10 cells and text 20 high it runs from -100 to 20
    // without full ruling.
    const int tooNarrow = isFullyRuled ? -count * ruledUnit : -(height * count) / 2;
    const int wideEnough = isFullyRuled ? ruledUnit / 2 : height;
    const int eighths = table.IsMostlyBlack(/*isVertical*/ true) ? 7 : 6;
    const int notTooWide = eighths * tableWidth / 8;
    const int tooWide = eighths == 7 ? std::max(count, 7) * tableWidth / 8 : std::max(count, 3) * tableWidth / 4;

    CCellsQualities qualities;
    for (const CTableCell& cell : table.GetCells()) {
        const int cellWidth = cell.GetRect().Width(), cellHeight = cell.GetRect().Height();
        if (table.GetModel() != TM_FilledLines || cell.GetLineFragments().Size() > 1) {
            const bool isRuled = isFullyRuled || IsBetweenRules(cell, /*isVertical*/ true);
            // For a cell 120 high the ramp runs from a width of 20 to one of 60, that is from a
            // sixth of the height to half of it.
            qualities.Shape =
                qualities.Shape * ((isRuled ? ruledShapeSoftening : shapeSoftening) |
                                      CalculateAscendingQuality(6 * cellWidth, cellHeight, 3 * cellHeight));
        }
        const CQuality heightQuality = isSourceText
                                           ? CalculateAscendingQuality(cellHeight, 4 * height / 10, 8 * height / 10 + 1)
                                           : CalculateAscendingQuality(cellHeight, height / 2, height + 1);
        qualities.Size = qualities.Size * CalculateAscendingQuality(cellWidth, tooNarrow, wideEnough) *
                         (heightSoftening | heightQuality);
        if (!table.Params.IsAggressive)
            qualities.Size = qualities.Size * CalculateDescendingQuality(cellHeight, (isSourceText ? 12 : 16) * height,
                                                  std::max(16, 3 * count) * height);
        // A cell that reaches from side to side is as wide as the table by nature, so its width
        // says nothing.
        if (!table.IsFromSideToSide(cell, /*isVertical*/ false))
            qualities.Size = qualities.Size * CalculateDescendingQuality(cellWidth, notTooWide, tooWide);
    }
    return qualities;
}

// How much of a row or column boundary merged cells cover.
int getCrossingLength(const CTableSplitPoint& record)
{
    int length = 0;
    for (const CTableCell* cell : record.CrossingCells)
        length += GetExtentAlong(cell->GetRect(), record.SplitPoint->IsVertical()).Length();
    return length;
}

// The worst when all cells beside the boundary are empty.
CQuality judgeFilling(const CTableCells& cells, const CTableCells& crossingCells)
{
    const auto emptyCount =
        std::ranges::count_if(cells, [](const CTableCell* cell) { return cell->GetOccupiedRect().IsEmpty(); });
    // Crossing cells only enlarge the count: four empty cells alone give 8 on a ramp from 4 to 8,
    // but with four crossing cells the ramp runs from 8 to 16.
    const int count = cells.Size() + crossingCells.Size();
    return CalculateDescendingQuality(2 * emptyCount, count, 2 * count);
}

}

CQuality Grid(const CJudgedTable& table)
{
    const CCellsQualities cells = judgeCells(table);
    CQuality shape = cells.Shape, size = cells.Size;

    // The more of the grid is drawn, the less its cells matter.
    int totalLength = 0, blackLength = 0;
    for (const bool isVertical : {false, true}) {
        const CSInterval extent = GetExtentAlong(table.Rect, isVertical);
        for (const CTableSplitPoint* record : table.GetGrid().GetInner(isVertical)) {
            totalLength += extent.Length();
            blackLength += CalculateSplitPointLengthInRange(*record->SplitPoint, SPT_BlackSeparator, extent);
        }
    }
    // Black lines weigh four times as much for the shape: with half of the length drawn, the best
    // quality gets 4 parts of 5 there, but 1 of 2 for the size. Without inner boundaries there is
    // nothing to weigh by.
    if (totalLength != 0) {
        const int restLength = totalLength - blackLength;
        shape = CQuality::CombineQualities(CQuality::BestQuality, 4 * blackLength, shape, restLength);
        size = CQuality::CombineQualities(CQuality::BestQuality, blackLength, size, restLength);
    }
    if (table.Params.IsInTextColumn)
        return size * shape;
    return table.Params.AllowAnyCellShape ? size : cells.Shape * cells.Size * size;
}

CQuality ColumnsThroughCells(const CJudgedTable& table)
{
    const auto& vertical = table.GetGrid().GetVertical();
    const int rowBoundariesCount = table.RowsCount - 1, height = table.Rect.Height();
    const auto looseCount = std::ranges::count_if(vertical, [](const CTableSplitPoint* record) {
        return 5 * CalculateSplitPointLength(*record->SplitPoint, SPT_Ruled) <
               record->SplitPoint->GetExtentAlong().Length();
    });
    const bool isMostlyRuled = 3 * looseCount <= vertical.Size();

    int crossedCount = 0;
    CQuality quality = CQuality::BestQuality;
    for (const CTableSplitPoint* record : vertical) {
        const CSplitPoint& splitPoint = *record->SplitPoint;
        const int crossingLength = getCrossingLength(*record);
        // One tall merged cell is not enough: with 10 rows, and so 9 row boundaries, it takes more
        // than 3 cells.
        crossedCount += crossingLength > height / 3 && record->CrossingCells.Size() > rowBoundariesCount / 3;
        CQuality ownQuality = CalculateDescendingQuality(crossingLength, height / 3, height);
        // Among mostly ruled columns a boundary without a line is suspect, so the emptier of its
        // two sides counts too.
        if (isMostlyRuled && !splitPoint.HasType(SPT_Ruled))
            ownQuality = ownQuality * std::min(judgeFilling(record->CellsBefore, record->CrossingCells),
                                          judgeFilling(record->CellsAfter, record->CrossingCells));
        // A white gap inside cells cancels the loss here, but the boundary can still be among
        // those counted as crossed.
        const CQuality softening(splitPoint.HasType(SPT_CellWhiteGap) ? 1024 : splitPoint.IsExplicit() ? 768 : 256);
        quality = quality * (softening | ownQuality);
    }
    if (table.AreInnerOfTypes(/*isVertical*/ true, SPT_BlackSeparator, {2, 3}))
        quality = quality | CQuality(768);

    const bool areCellsFramed = std::ranges::all_of(table.GetCells(), [](const CTableCell& cell) {
        return IsFramed(cell, SPT_Ruled, {9, 10});
    });
    // Half of a lone boundary rounds down to 0, so framed cells allow it one crossing.
    const int normalCount = std::max(vertical.Size() / 2, areCellsFramed ? 1 : 0);
    quality = quality * CalculateDescendingQuality(crossedCount, normalCount, 2 * vertical.Size() + 1);
    // Black row lines lift the whole result, but fully only from three row boundaries on.
    if (table.AreInnerOfTypes(/*isVertical*/ false, SPT_BlackSeparator, {2, 3}))
        quality = quality | CQuality(768) * CalculateAscendingQuality(rowBoundariesCount, 0, 3);
    return quality;
}

CQuality RowsThroughCells(const CJudgedTable& table)
{
    const auto& horizontal = table.GetGrid().GetHorizontal();
    const int width = table.Rect.Width();
    const CQuality softening(1024 - 1024 / table.RowsCount);
    int crossedCount = 0;
    CQuality quality = CQuality::BestQuality;
    for (const CTableSplitPoint* record : horizontal) {
        const int crossingLength = getCrossingLength(*record);
        crossedCount += crossingLength > width / 4;
        quality = quality * (CalculateDescendingQuality(crossingLength, width / 4, 4 * width) | softening);
    }
    if (table.IsMostlyBlack(/*isVertical*/ false))
        quality = quality | CQuality(768);
    // With 10 boundaries the ramp runs from 5 to 19, so some quality is left even when all 10 are
    // crossed. The + 1 keeps the range from being empty when there are none.
    return quality * CalculateDescendingQuality(crossedCount, horizontal.Size() / 2, 18 * horizontal.Size() / 10 + 1);
}

}
