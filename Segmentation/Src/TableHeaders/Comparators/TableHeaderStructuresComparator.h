#pragma once

#include "TableHeaders/TableHeaderContext.h"
#include "Toolset/Src/StructuresComparatorBase.h"

#include <optional>

namespace Velmora {

// Two possible heads of one table. In what cells they differ is found when first asked for.
class CTableHeaderStructuresPair {
public:
    // Two different ones at the same side; else it is an internal error.
    CTableHeaderStructuresPair(
        Vtl::CPtr<const CTableHeaderStructure> first, Vtl::CPtr<const CTableHeaderStructure> second);

    const CTableHeaderStructure& GetFirst() const { return *first; }
    const CTableHeaderStructure& GetSecond() const { return *second; }
    CTableHeaderStructuresPair GetSwapped() const { return {second, first}; }

    const CTableHeaderCells& GetCellsOnlyInFirst() const { return getDifference().OnlyInFirst; }
    const CTableHeaderCells& GetCellsOnlyInSecond() const { return getDifference().OnlyInSecond; }

private:
    struct CDifference {
        CTableHeaderCells OnlyInFirst, OnlyInSecond;
    };

    const CDifference& getDifference() const;

    Vtl::CPtr<const CTableHeaderStructure> first, second;
    mutable std::optional<CDifference> difference;
};

// Decides which of two heads at the top of a table is the better one: a trained classifier weighs the votes of all
// comparators. Answers are kept.
class CTableHeaderStructuresComparator {
public:
    // The context is lent.
    explicit CTableHeaderStructuresComparator(const CTableHeaderContext& context) : context(context) {}

    // From -100 to 100; above 0: the first is better.
    int Compare(const CTableHeaderStructuresPair& pair) const;

private:
    const CTableHeaderContext& context;
};

}
