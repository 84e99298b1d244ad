#pragma once

#include "TableStructures/Scoring/TableStructuresPair.h"

// Comparators that ask where rows should end.

namespace Velmora {

enum class TEmptyRows {
    EmptyRow,           // no cell has contents
    SingleNonEmptyCell, // only one has, and not the first
    EmptyCellsRatio
};

// Row boundaries that only one structure has shouldn't make empty rows.
class CTableStructuresComparatorByEmptyRows final : public CTableStructuresComparatorBase {
public:
    CTableStructuresComparatorByEmptyRows(const CTableStructuresComparisonContext& context, TEmptyRows kind)
        : CTableStructuresComparatorBase(context), kind(kind)
    {
    }
    int Compare(const CTableStructuresPair& pair) const override;

private:
    int penalize(const CTableStructure& structure, const Vtl::CArray<const CTableSplitPoint*>& ownBoundaries) const;
    int rateRow(int emptyCount, int columnsCount, bool isFirstFilled) const;

    const TEmptyRows kind;
};

// Weighs what speaks for and against each row boundary that only one structure has: lines, gaps, marks and alignment.
class CTableStructuresComparatorByHorzSplits final : public CTableStructuresComparatorBase {
public:
    using CTableStructuresComparatorBase::CTableStructuresComparatorBase;
    int Compare(const CTableStructuresPair& pair) const override;

private:
    int judge(const CTableSplitPoint& boundary) const;
    int judgeCells(const CTableCell& upper, const CTableCell& lower) const;
    bool isInsideTextLine(const CSplitPoint& boundary) const;
    bool endsWithHyphen(const CTableCell& cell) const;
    int getGapLimit(const CCellContentsProfile& upper, const CCellContentsProfile& lower) const;
};

}
