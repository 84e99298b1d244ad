/*
 * Measures how far a table's own grid and cells speak for it. The grid gives the share of ruled
 * boundaries and the cells of each row or column; the cells give the number of empty ones and the
 * area that holds text. Nothing is stored between calls, and the limits on sizes scale with the
 * text height of the context.
 */
#include "Conflicts/Rules/TableEvidence.h"

#include "TableGrid/SplitPoints/SplitPointMeasures.h"

namespace Velmora {

bool IsRuled(const CTableStructure& table, bool isVertical, CSplitPointTypes types)
{
    const CSplitPointsLengths lengths = CalculateInnerLengths(table.GetGrid(), isVertical, types);
    return 3 * lengths.Typed > lengths.Total;
}

Vtl::CArray<CTableCells> GetBands(const CTableStructure& table, bool isVertical)
{
    Vtl::CArray<CTableCells> bands;
    for (const CTableSplitPoint* boundary : table.GetGrid().GetInner(isVertical)) {
        // Only the first boundary adds the cells before it, so three boundaries give four bands.
        if (bands.empty())
            bands.Add(boundary->CellsBefore);
        bands.Add(boundary->CellsAfter);
    }
    return bands;
}

bool HasManyEmptyCells(const CConflictContext& context, const CTableStructure& table)
{
    const CTableCellsStructure& cells = table.GetCells();
    const auto emptyCount = std::ranges::count_if(cells, [&](const CTableCell& cell) {
        return cell.GetOccupiedRect().IsEmpty() ||
               (cell.GetRect().Height() > 2 * context.TextHeight && cell.GetContentsRect().IsEmpty());
    });
    // The quarter is rounded down: of 10 cells five must be empty, of 23 six.
    return emptyCount > std::max(cells.GetCellsCount() / 4, 4);
}

long long GetTextCellsArea(const CConflictContext& context, const CTableStructure& table, const CSRect& rect)
{
    // With a text height of 20, a line counts from a length of 30 up to a height of 40.
    const int minLength = std::max(3 * context.TextHeight / 2, context.GetPixels(1));
    long long area = 0;
    for (const CTableCell& cell : table.GetCells()) {
        if (!Contains(rect, cell.GetRect()))
            continue;
        Vtl::CArray<CQualityPerPiece> pieces;
        for (const CLineFragment* line : cell.GetLineFragments()) {
            const CSRect& own = line->GetRect();
            if (GetExtentAlong(own, line->IsVertical).Length() >= minLength &&
                GetExtentAcross(own, line->IsVertical).Length() <= 2 * context.TextHeight)
                pieces.Add({line->GetTextQuality(), static_cast<int>(GetArea(own))});
        }
        // The lines only set the quality, weighted by their areas; it is then applied to the whole
        // cell, white space included.
        if (!pieces.empty())
            area += WeightByQuality(GetArea(cell.GetRect()), CQuality::CombineGeometricQualities(pieces));
    }
    return area;
}

}
