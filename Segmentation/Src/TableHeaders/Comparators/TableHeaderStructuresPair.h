#pragma once

#include "TableHeaders/Dendritic/HeaderBodySplits.h"
#include "TableHeaders/TableHeaderContext.h"
#include "Toolset/Src/StructuresComparatorBase.h"

namespace Velmora {

// Two possible heads of one table, and in what cells they differ.
class CTableHeaderStructuresPair {
public:
    // Two different ones at the same side; else it is an internal error.
    CTableHeaderStructuresPair(
        Vtl::CPtr<const CTableHeaderStructure> first, Vtl::CPtr<const CTableHeaderStructure> second);

    const CTableHeaderStructure& GetFirst() const { return *first; }
    const CTableHeaderStructure& GetSecond() const { return *second; }
    CTableHeaderStructuresPair GetSwapped() const;

    const CTableHeaderCells& GetCellsOnlyInFirst() const { return onlyInFirst; }
    const CTableHeaderCells& GetCellsOnlyInSecond() const { return onlyInSecond; }

    // A cell of the first head, and a split point inside it at which the second head ends a cell.
    struct CCellSplit {
        CTableHeaderCell Cell;
        int SplitPoint = 0; // among the table's vertical ones
    };
    Vtl::CArray<CCellSplit> GetCellSplits() const; // of heads at the top

private:
    Vtl::CPtr<const CTableHeaderStructure> first, second;
    CTableHeaderCells onlyInFirst, onlyInSecond;
};

// What all comparators of a table's heads are given.
struct CTableHeadersComparisonContext {
    // The context is lent. The table has several rows.
    explicit CTableHeadersComparisonContext(const CTableHeaderContext& context);

    const CTableHeaderContext& Context;
    const CSRect& TableRect;
    const CSplitPoints &HorzSplitPoints, &VertSplitPoints;
    const int TextHeight, WordSpacing; // the usual ones, in pixels
    const CHeaderBodySplitsComparator BodySplits;

    // Around the words of the range; all zeros without any, or if the range is empty.
    CSRect GetContentRect(const CCellRange& range) const;
    // The text of a cell, all of one direction.
    CLines GetLines(const CSRect& cellRect) const;
};

// Judges heads at the top of a table by one aspect.
using CTableHeaderComparatorBase =
    CSymmetricComparatorBase<const CTableHeadersComparisonContext&, CTableHeaderStructuresPair>;

}
