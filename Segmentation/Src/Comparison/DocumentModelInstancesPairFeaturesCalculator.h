#pragma once

#include "Comparison/ComparatorsTable.h"
#include "Platform/Classification/ObjectFeatures.h"

namespace Velmora {

// Takes the features of the group "DocumentModelInstancesPair": the comparators' votes on one pair, from -100 to 100.
class CDocumentModelInstancesPairFeaturesCalculator {
public:
    // The context and the instances are lent. The page size is in points, 0 by 0 if unknown.
    CDocumentModelInstancesPairFeaturesCalculator(
        const CDocumentModelContext& context, Vtl::CSize pageSize, const CDocumentModelInstancesPair& pair)
        : context(context), pageSize(pageSize), pair(pair)
    {
    }

    static const CFeaturesSet& GetAllFeatures(); // in the order of their names

    CObjectFeatures CalculateFeatures(const CFeaturesSet& set) const;
    // The feature that these rows add up to.
    char CalculateFeature(std::span<const CComparatorRow> rows) const;

private:
    const CDocumentModelContext& context;
    const Vtl::CSize pageSize;
    const CDocumentModelInstancesPair pair;
};

}
