#pragma once

#include "TableStructures/Scoring/TableStructuresPair.h"

// Comparators that look at the shapes of rows and cells.

namespace Velmora {

// A cell without text shouldn't be cut into slices that are too thin for a line.
class CTableStructuresComparatorByFalseHorzSplitDivisionProportion final : public CComparatorByDifferences {
public:
    using CComparatorByDifferences::CComparatorByDifferences;

private:
    int measure(const CTableStructuresPair& pair) const override;
};

// What is many rows to one structure can't be a head at the bottom to the other.
class CTableStructuresComparatorByLargeFalseBottomHeader final : public CComparatorByDifferences {
public:
    using CComparatorByDifferences::CComparatorByDifferences;

private:
    int measure(const CTableStructuresPair& pair) const override;
};

// Whether the cell holds a single word that is about as wide as high.
bool IsSingleIdeograph(const CTableCell& cell);

// A lone hieroglyph in a cell was mostly cut off from its text.
class CTableStructuresComparatorBySingleHieroglyphInCell final : public CTableStructuresComparatorBase {
public:
    using CTableStructuresComparatorBase::CTableStructuresComparatorBase;
    int Compare(const CTableStructuresPair& pair) const override;
};

enum class TTableSimplicity { RegularStructure, AllCellsHaveText, PureExplicitTable };

// Prefers a structure that is simple in this way.
class CTableStructuresComparatorByTableSimplicity final : public CTableStructuresComparatorBase {
public:
    CTableStructuresComparatorByTableSimplicity(
        const CTableStructuresComparisonContext& context, TTableSimplicity simplicity)
        : CTableStructuresComparatorBase(context), simplicity(simplicity)
    {
    }
    int Compare(const CTableStructuresPair& pair) const override
    {
        return isSimple(pair.GetFirst()) - isSimple(pair.GetSecond());
    }

private:
    bool isSimple(const CTableStructure& structure) const;

    const TTableSimplicity simplicity;
};

}
