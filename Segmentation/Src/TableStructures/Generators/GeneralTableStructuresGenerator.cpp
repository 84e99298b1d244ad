#include "TableStructures/Generators/GeneralTableStructuresGenerator.h"

#include "TableGrid/Cells/ByWhiteGapTableCellsSplitter.h"
#include "TableGrid/Cells/TableCellsMerger.h"
#include "TableGrid/Cells/TableRowsMerger.h"
#include "TableGrid/SplitPoints/SplitPointMerging.h"
#include "TableGrid/SplitPoints/TableSplitPointsFilter.h"
#include "TableStructures/Generators/RowSets.h"
#include "TableStructures/Generators/SiftedColumns.h"

namespace Velmora {

CGeneralTableStructuresGenerator::CGeneralTableStructuresGenerator(const CTableStructuresGeneratorsCommonParams& params)
    : params(params),
      splitPoints(CTableSplitPointsFilter(params, {.MergeWhiteHorzPlainly = true})
                      .Filter(params.HorzSplitPoints, params.VertSplitPoints))
{
}

CTableStructures CGeneralTableStructuresGenerator::Generate() const
{
    CTableStructures structures;
    if (params.IsSingleTableMode) {
        if (const auto header = FindTableHeader(params, splitPoints))
            addStructures(*header, structures);
    }
    addStructures(CTableHeaderStructure(), structures);
    return structures;
}

void CGeneralTableStructuresGenerator::addStructures(
    const CTableHeaderStructure& header, CTableStructures& structures) const
{
    const CSplitPointSets columnSets = collectColumnSets(header);
    for (const CSplitPoints& rows : collectRowSets(header))
        for (const CSplitPoints& columns : columnSets)
            structures.Add(createStructure(rows, columns, header));
}

// The rows of the head are known already.
CSplitPointSets CGeneralTableStructuresGenerator::collectRowSets(const CTableHeaderStructure& header) const
{
    const auto body = splitPoints.Horizontal.begin() + std::min(header.GetLevelsCount(), splitPoints.Horizontal.Size());
    CSplitPointSets sets = CollectRowSets({body, splitPoints.Horizontal.end()}, params.AverageLineHeight);
    for (CSplitPoints& set : sets)
        set.insert(set.begin(), splitPoints.Horizontal.begin(), body);
    return sets;
}

// All columns, the long ones, and the reliable ones.
CSplitPointSets CGeneralTableStructuresGenerator::collectColumnSets(const CTableHeaderStructure& header) const
{
    CSplitPointSets sets;
    const auto addSet = [&](const CSplitPoints& set) {
        if (!set.empty())
            sets.Add(set);
    };
    const int lineHeight = params.AverageLineHeight, mergingDistance = lineHeight / 4;

    CSplitPoints all = splitPoints.Vertical;
    MergeSplitPoints(all, mergingDistance);
    addSet(all);

    if (params.IsAggressive) {
        addSet(SelectSplitPoints(splitPoints.Vertical, [&](const CSplitPoint& column) {
            return column.GetPiecesRect(SPT_Explicit | SPT_WhiteGap).Height() >= 2 * params.TableRect.Height() / 3;
        }));
    }

    // What parts the head is there for a reason.
    const auto partsHeader = [&](const CSplitPoint& column) {
        return header.GetLevelsCount() > 0 && !header.IsSplitPointHidden(column);
    };
    CSiftedColumns reliable{splitPoints.Vertical};
    reliable.DropIf([&](const CSplitPoint& column) {
        return !partsHeader(column) && CTableSplitPointsFilter::IsUnreliableSplitPoint(column);
    });
    MergeSplitPoints(reliable.Kept, mergingDistance);
    const CWhiteGapLimits limits(reliable.Kept, lineHeight / 3, 8);
    reliable.DropIf([&](const CSplitPoint& column) { return !partsHeader(column) && limits.IsWeakWhiteGap(column); });
    reliable.RestoreConfirmed(lineHeight);
    if (!reliable.Dropped.empty())
        addSet(reliable.Kept);
    return sets;
}

Vtl::CPtr<CTableStructure> CGeneralTableStructuresGenerator::createStructure(
    const CSplitPoints& rows, const CSplitPoints& columns, const CTableHeaderStructure& header) const
{
    const Vtl::CPtr<CTableStructure> structure =
        CreateTableStructure(params, TM_General, {splitPoints.Borders, rows, columns});
    structure->SetHeader(header.GetModel(), {.TopRows = header.GetLevelsCount()});
    CTableCellsMergerByExistingStructure(*structure, header).MergeCells();
    CCommonTextTableCellsMerger(*structure, params.IsSourceText()).MergeCells();
    MergeTableRows(*structure, params.IsSourceText());
    CEmptyTableCellsMerger(*structure).MergeCells();
    SplitTableCellsByWhiteGaps(*structure);
    return structure;
}

}
