#pragma once

#include "Models/DocumentModelInstance.h"

#include <functional>

namespace Velmora {

// Ranks instances by votes: all comparators judge a pair, and the sum of their votes decides.
class CDocumentModelInstancesComparator {
public:
    // The page size is in points, 0 by 0 if unknown.
    CDocumentModelInstancesComparator(const CDocumentModelContext& context, Vtl::CSize pageSize)
        : context(context), pageSize(pageSize)
    {
    }

    // On equal votes an empty page loses, else the higher combined quality wins. Of two equal ones neither is better.
    bool IsBetter(const CDocumentModelInstance& first, const CDocumentModelInstance& second) const;
    // From 0 to the size of the list, which runs from the worst instance to the best.
    int GetInsertPosition(const CDocumentModelInstance& instance, const CDocumentModelInstances& list) const;

private:
    int calculateVotesSum(const CDocumentModelInstance& first, const CDocumentModelInstance& second) const;

    const CDocumentModelContext context;
    const Vtl::CSize pageSize;
};

// The search of GetInsertPosition. It starts where the combined quality puts the instance, and goes up to the first one
// that beats it, or else down to the first one that it beats. It looks no further: votes needn't be transitive.
int FindInsertPosition(const CDocumentModelInstance& instance, const CDocumentModelInstances& list,
    const std::function<bool(const CDocumentModelInstance&, const CDocumentModelInstance&)>& isBetter);

}
