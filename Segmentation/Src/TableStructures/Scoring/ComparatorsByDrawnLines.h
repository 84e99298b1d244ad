#pragma once

#include "TableStructures/Scoring/TableStructuresPair.h"

// Comparators that look at drawn lines in cells which the other structure divides.

namespace Velmora {

// A short line in an empty cell, such as a dash or an underline, is what the cell holds, and no row boundary.
class CTableStructuresComparatorByExplicitSeparatorInsideCells final : public CComparatorByDifferences {
public:
    using CComparatorByDifferences::CComparatorByDifferences;

private:
    int measure(const CTableStructuresPair& pair) const override;
};

// The same for a dashed line that was taken for a rule.
class CTableStructuresComparatorByFalseBlackSeparatorAsDash final : public CComparatorByDifferences {
public:
    using CComparatorByDifferences::CComparatorByDifferences;

private:
    int measure(const CTableStructuresPair& pair) const override;
};

// A cell with far more lines than cuts is a ruled area, and should stay whole.
class CTableStructuresComparatorBySplittingSeparatorsContainerCell final : public CComparatorByDifferences {
public:
    using CComparatorByDifferences::CComparatorByDifferences;

private:
    int measure(const CTableStructuresPair& pair) const override;
};

// A drawn row boundary that ends within the table shouldn't run through text.
class CTableStructuresComparatorByTextCrossings final : public CComparatorByDifferences {
public:
    using CComparatorByDifferences::CComparatorByDifferences;

private:
    int measure(const CTableStructuresPair& pair) const override;
};

// Where the grids are equal, cells shouldn't be merged across lines that are drawn, if poorly.
class CTableStructuresComparatorByPoorlyPrintedExplicitSplitPoints final : public CComparatorByDifferences {
public:
    using CComparatorByDifferences::CComparatorByDifferences;

private:
    int measure(const CTableStructuresPair& pair) const override;
};

}
