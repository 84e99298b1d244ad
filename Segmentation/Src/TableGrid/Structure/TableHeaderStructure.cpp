/*
 * Holds one possible head of a table, and the parameters of the search for heads. The constructor
 * counts once, for each split point that could divide the levels, in how many levels a cell spans
 * it, and the lookups read these counts. Rows and columns are numbered by the sorted split points:
 * number i lies between row or column i and i + 1.
 */
#include "TableGrid/Structure/TableHeaderStructure.h"

#include "Platform/Tools/SelfRegister.h"

namespace Velmora {

static Quillon::CSelfRegisterListNode tableHeaderStructureIds;

CTableHeaderAnalysisCommonParams::CTableHeaderAnalysisCommonParams(const CTableStructuresComparatorCommonParams& table,
    CSplitPoints horzSplitPoints, CSplitPoints vertSplitPoints, bool keepsAllCandidates)
    : Table(table),
      HorzSplitPoints(std::move(horzSplitPoints)),
      VertSplitPoints(std::move(vertSplitPoints)),
      KeepsAllCandidates(keepsAllCandidates)
{
    Vtl::CheckInternal(Table.Page != nullptr && Table.Lines != nullptr && Table.AverageLineHeight >= 1);
    // The row and column numbers of head cells refer to split points in this order.
    Vtl::QuickSort(HorzSplitPoints, ByPosition);
    Vtl::QuickSort(VertSplitPoints, ByPosition);
}

bool CTableHeaderAnalysisCommonParams::IsEqualTo(const CTableHeaderAnalysisCommonParams& other) const
{
    // Page and lines are compared as pointers, so equal content in another place doesn't count.
    return Table.TableRect == other.Table.TableRect && Table.Page == other.Table.Page &&
           Table.Lines == other.Table.Lines && Table.AverageLineHeight == other.Table.AverageLineHeight &&
           Table.IsSingleTableMode == other.Table.IsSingleTableMode && KeepsAllCandidates == other.KeepsAllCandidates &&
           AreSplitPointArraysEqual(HorzSplitPoints, other.HorzSplitPoints) &&
           AreSplitPointArraysEqual(VertSplitPoints, other.VertSplitPoints);
}

const CSplitPoint* CTableHeaderCell::GetLowerSplitPoint(const CSplitPoints& horzSplitPoints) const
{
    // With 3 split points the rows are 0 to 3: a cell that ends in row 1 has split point 1 below
    // it, and one that ends in row 3 has none.
    return Range.LastRow == horzSplitPoints.Size() ? nullptr : &*horzSplitPoints[Range.LastRow];
}

// It has no split points, so GetHiddenLevelsCount gives -1 and none counts as hidden, although
// there are 0 levels.
CTableHeaderStructure::CTableHeaderStructure()
    : id(tableHeaderStructureIds.GenerateId()), model(THM_Empty), side(S_Top), levelsCount(0)
{
}

CTableHeaderStructure::CTableHeaderStructure(TTableHeaderModel model, TSide side, int levelsCount,
    CTableHeaderCells headerCells, const CSplitPoints& splitPoints)
    : id(tableHeaderStructureIds.GenerateId()),
      model(model),
      side(side),
      levelsCount(levelsCount),
      cells(std::move(headerCells)),
      splitPoints(splitPoints)
{
    Vtl::CheckInternal(levelsCount >= 1);
    for (int i = 0; i < splitPoints.Size(); ++i) {
        Vtl::CheckInternal(splitPoints[i]->IsVertical() == isDividedVertically());
        int count = 0;
        // In a head at the top, a cell of rows 0 to 1 and columns 1 to 3 adds 2 to split points 1
        // and 2 and nothing to 0 and 3. Cells must not overlap, or a level would be counted twice.
        for (const auto& [rect, range] : cells) {
            if (isDividedVertically() && range.FirstColumn <= i && i < range.LastColumn)
                count += 1 + range.LastRow - range.FirstRow;
            if (!isDividedVertically() && range.FirstRow <= i && i < range.LastRow)
                count += 1 + range.LastColumn - range.FirstColumn;
        }
        hiddenLevelsCounts.Add(count);
    }
}

int CTableHeaderStructure::GetHiddenLevelsCount(const CSplitPoint& splitPoint) const
{
    Vtl::CheckInternal(splitPoint.IsVertical() == isDividedVertically());
    auto found = std::ranges::find_if(splitPoints, [&](const auto& other) { return &*other == &splitPoint; });
    // Heads are remembered, and the next to ask has made its split points anew.
    if (found == splitPoints.end())
        found = std::ranges::find_if(splitPoints, [&](const auto& other) { return *other == splitPoint; });
    return found == splitPoints.end() ? -1 : hiddenLevelsCounts[static_cast<int>(found - splitPoints.begin())];
}

bool CTableHeaderStructure::HasCellEndingAt(const CCellRange& range, int index) const
{
    return std::ranges::any_of(cells, [&](const CTableHeaderCell& cell) {
        // For a head at the top only the rows of the range matter, for one at the left only its
        // columns. Both ends are included.
        const CCellRange& own = cell.Range;
        return isDividedVertically()
                   ? own.FirstRow <= range.LastRow && range.FirstRow <= own.LastRow && own.LastColumn == index
                   : own.FirstColumn <= range.LastColumn && range.FirstColumn <= own.LastColumn && own.LastRow == index;
    });
}

}
