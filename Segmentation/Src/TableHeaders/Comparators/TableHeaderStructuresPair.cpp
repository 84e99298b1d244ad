/*
 * Finds out in which cells two heads differ and gives the comparators access to the table around
 * them. The constructor sorts out the cells that both heads share, and the cuts are then derived
 * from what remains. The context gathers measures of the table once, so that comparators need not
 * calculate them for each pair.
 */
#include "TableHeaders/Comparators/TableHeaderStructuresPair.h"

#include "TableGrid/TableWordSpacingCalculator.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

CTableHeaderStructuresPair::CTableHeaderStructuresPair(
    Vtl::CPtr<const CTableHeaderStructure> firstHeader, Vtl::CPtr<const CTableHeaderStructure> secondHeader)
    : first(std::move(firstHeader)), second(std::move(secondHeader)), onlyInSecond(second->GetCells())
{
    Vtl::CheckInternal(first->GetId() != second->GetId() && first->GetSide() == second->GetSide());
    for (const CTableHeaderCell& cell : first->GetCells()) {
        // Cells count as the same if their ranges are equal. onlyInSecond starts with all cells of
        // the second head and loses those found in the first, so what is left at the end belongs
        // to the second alone.
        const auto same = std::ranges::find(onlyInSecond, cell.Range, &CTableHeaderCell::Range);
        if (same != onlyInSecond.end())
            onlyInSecond.erase(same);
        else
            onlyInFirst.Add(cell);
    }
}

CTableHeaderStructuresPair CTableHeaderStructuresPair::GetSwapped() const
{
    // Swapping the finished lists saves comparing the cells again.
    CTableHeaderStructuresPair swapped = *this;
    std::swap(swapped.first, swapped.second);
    std::swap(swapped.onlyInFirst, swapped.onlyInSecond);
    return swapped;
}

auto CTableHeaderStructuresPair::GetCellSplits() const -> Vtl::CArray<CCellSplit>
{
    Vtl::CheckInternal(!IsVerticalSide(first->GetSide()));
    Vtl::CArray<CCellSplit> splits;
    for (const CTableHeaderCell& cell : onlyInFirst) {
        // The split point at LastColumn is the cell's own border. For columns 2 to 4, split points
        // 2 and 3 are tried, and the cell is added once for each that fits.
        for (int i = cell.Range.FirstColumn; i < cell.Range.LastColumn; ++i) {
            if (second->HasCellEndingAt(cell.Range, i))
                splits.Add({cell, i});
        }
    }
    return splits;
}

static int calculateWordSpacing(const CTableHeaderContext& context)
{
    const CTableStructuresComparatorCommonParams& table = context.Params.Table;
    return CTableWordSpacingCalculator(table.TableRect, table.AverageLineHeight, table.GetResolution(), context.Words)
        .Calculate(context.Params.VertSplitPoints);
}

CTableHeadersComparisonContext::CTableHeadersComparisonContext(const CTableHeaderContext& context)
    : Context(context),
      TableRect(context.Params.Table.TableRect),
      HorzSplitPoints(context.Params.HorzSplitPoints),
      VertSplitPoints(context.Params.VertSplitPoints),
      TextHeight(context.Params.Table.AverageLineHeight),
      WordSpacing(calculateWordSpacing(context)),
      BodySplits(context.Params)
{
}

CSRect CTableHeadersComparisonContext::GetContentRect(const CCellRange& range) const
{
    // Callers may pass a range that runs backwards, such as the columns beside a cell at the edge;
    // it counts as empty and never reaches the grid.
    return range.FirstRow > range.LastRow || range.FirstColumn > range.LastColumn
               ? CSRect()
               : CalculateRangeContentRect(range, Context.WordsGrid);
}

CLines CTableHeadersComparisonContext::GetLines(const CSRect& cellRect) const
{
    return CollectObjectsInRect(*Context.CellLines.GetCellLines(cellRect), cellRect);
}

}
