#pragma once

#include "TableGrid/Structure/TableHeaderStructure.h"

// What the generators have in common: each finds the boundaries of rows and columns in its own way and then makes a
// structure of them.
//
//     const Vtl::CPtr<CTableStructure> structure = CreateTableStructure(params, TM_General, splitPoints);
//     structure->SetHeader(header.GetModel(), {.TopRows = header.GetLevelsCount()});
//     CCommonTextTableCellsMerger(*structure, params.IsSourceText()).MergeCells();

namespace Velmora {

using CSplitPointSets = Vtl::CArray<CSplitPoints>; // several ways to part a table in one direction, each by position

// Where the rows or columns begin and end: the positions of the split points and of their borders, or else the table's
// sides.
Vtl::CArray<int> GetGridLines(const CTableSplitPoints& splitPoints, const CSRect& tableRect, bool isVertical);

// Whether a split point covers a third of the table, or is a solid line that parts several rows or columns. Between
// columns it may also be just a few lines of text long.
bool IsLongDrawnSplitPoint(
    const CTableStructuresGeneratorsCommonParams& params, const CSplitPoint& splitPoint, const CSplitPoints& crossing);

// Those that pass the test, which takes a split point.
template<class TTest>
CSplitPoints SelectSplitPoints(const CSplitPoints& splitPoints, const TTest& test)
{
    CSplitPoints selected;
    for (const auto& splitPoint : splitPoints) {
        if (test(*splitPoint))
            selected.Add(splitPoint);
    }
    return selected;
}

// The head at the top. Null: there is none, as in a table without text, or of a single row.
Vtl::CPtr<const CTableHeaderStructure> FindTableHeader(
    const CTableStructuresGeneratorsCommonParams& params, const CTableSplitPoints& splitPoints);

// A cell for each box between the split points, with the lines of the table area, which are cut where they run across
// boundaries. It has no head yet.
Vtl::CPtr<CTableStructure> CreateTableStructure(
    const CTableStructuresGeneratorsCommonParams& params, TTableModel model, const CTableSplitPoints& splitPoints);

}
