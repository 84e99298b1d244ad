#pragma once

#include "Platform/Classification/Classifier.h"
#include "TableHeaders/Comparators/TableHeaderStructuresPair.h"

#include <map>

namespace Velmora {

// Decides which of two heads at the top of a table is the better one: a classifier weighs the votes of all comparators.
// Answers are kept.
class CTableHeaderStructuresComparator {
public:
    // The context is lent. The table has several rows.
    explicit CTableHeaderStructuresComparator(const CTableHeaderContext& context);

    // From -100 to 100; above 0: the first is better. The swapped pair gets the opposite answer.
    int Compare(const CTableHeaderStructuresPair& pair) const;

private:
    int calculateVote(const CTableHeaderStructuresPair& pair) const;

    const CTableHeadersComparisonContext context;
    const Vtl::CPtr<const IClassifier> classifier;
    mutable std::map<std::pair<int, int>, int> votes; // by the heads' ids, the lower one first
};

}
