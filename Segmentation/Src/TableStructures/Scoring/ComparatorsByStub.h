#pragma once

#include "TableStructures/Scoring/TableStructuresPair.h"

// Comparators that protect the cells of heads and of the stub, which is the first column, from being cut.

namespace Velmora {

// The cell above the stub may be empty, and should stay whole.
class CTableStructuresComparatorBySplittedEmptyStubCaption final : public CComparatorByDifferences {
public:
    using CComparatorByDifferences::CComparatorByDifferences;

private:
    int measure(const CTableStructuresPair& pair) const override;
};

// A title in the table's first row, as wide as the table, should stay whole.
class CTableStructuresComparatorBySplittedFullWidthUpperCell final : public CComparatorByDifferences {
public:
    using CComparatorByDifferences::CComparatorByDifferences;

private:
    int measure(const CTableStructuresPair& pair) const override;
    CQuality rateAlignment(const CTableCell& cell) const;
};

// Widely spaced ideographs are one text, not several columns.
class CTableStructuresComparatorBySplittedSparseStubHeader final : public CComparatorByDifferences {
public:
    using CComparatorByDifferences::CComparatorByDifferences;

private:
    int measure(const CTableStructuresPair& pair) const override;
};

// A row in which one cell has several lines should stay one row.
class CTableStructuresComparatorBySplittedStripsWithMultilineCell final : public CComparatorByDifferences {
public:
    using CComparatorByDifferences::CComparatorByDifferences;

private:
    int measure(const CTableStructuresPair& pair) const override;
    const CTableCell* findMultilineCell(const CTableCells& row) const;
    CQuality rateMultilineText(const CTableCell& cell) const;
};

enum class TStubAspect {
    SplittedParentCells,       // reaching into the body, in tables of drawn lines
    SplittedParentHeaderCells, // left of the body
    HorzTextCutInsideLeftVendrixHeader,
    EmptyCellsCountInsideFirstColumn
};

class CTableStructuresComparatorByStub final : public CTableStructuresComparatorBase {
public:
    CTableStructuresComparatorByStub(const CTableStructuresComparisonContext& context, TStubAspect aspect)
        : CTableStructuresComparatorBase(context), aspect(aspect)
    {
    }
    int Compare(const CTableStructuresPair& pair) const override;

private:
    int penalizeSplitCells(const CTableStructuresPair& pair) const;
    int rateCutText(const CTableStructure& cutting, const CTableStructure& owner) const;
    bool cutsText(const CSplitPoint& boundary, const CTableCell& cell) const;

    const TStubAspect aspect;
};

}
