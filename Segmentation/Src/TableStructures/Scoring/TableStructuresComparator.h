#pragma once

#include "Platform/Classification/Classifier.h"
#include "TableStructures/Scoring/TableStructuresPair.h"

namespace Velmora {

// Decides which of two structures of a table is the better one: a classifier weighs the votes of all comparators.
class CTableStructuresComparator {
public:
    explicit CTableStructuresComparator(const CTableStructuresComparatorCommonParams& table);

    // When the votes balance, the higher quality decides; when that is equal, too, the first isn't better.
    bool IsFirstBetter(const CTableStructuresPair& pair) const;

private:
    const CTableStructuresComparisonContext context;
    const Vtl::CPtr<const IClassifier> classifier;
};

// The structure that a regressor rates best, which looks at all of them together. At least one; of equal ones the
// first.
Vtl::CPtr<CTableStructure> SelectBestTableStructure(
    const CTableStructuresGeneratorsCommonParams& table, const CTableStructures& structures);

}
