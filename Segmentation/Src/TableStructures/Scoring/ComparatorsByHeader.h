#pragma once

#include "TableStructures/Scoring/TableStructuresPair.h"

// Comparators that ask where the head of a table ends, and how it is divided.

namespace Velmora {

enum class THeaderAspect {
    ParentCells,  // cells with several below them belong to a head
    Boldness,     // a head is bolder than the body
    SplittedCells // the cells of a head shouldn't be cut into rows
};

class CTableStructuresComparatorByHeader final : public CTableStructuresComparatorBase {
public:
    CTableStructuresComparatorByHeader(const CTableStructuresComparisonContext& context, THeaderAspect aspect)
        : CTableStructuresComparatorBase(context), aspect(aspect)
    {
    }
    int Compare(const CTableStructuresPair& pair) const override;

private:
    // These get the structure with the deeper head first; the band is what only it takes for a head.
    int measureParentCells(const CTableStructure& deeper, const CSRect& band) const;
    int measureBoldness(const CTableStructure& deeper, const CTableStructure& other, CSRect band) const;
    int measureSplitCells(const CTableStructuresPair& pair) const;

    const THeaderAspect aspect;
};

// A column boundary shouldn't cut a cell of the head, unless it is drawn or parts empty cells from filled ones.
class CTableStructuresComparatorByExceededVertSplitsProhibitedByHeader final : public CComparatorByDifferences {
public:
    using CComparatorByDifferences::CComparatorByDifferences;

private:
    int measure(const CTableStructuresPair& pair) const override;
};

}
