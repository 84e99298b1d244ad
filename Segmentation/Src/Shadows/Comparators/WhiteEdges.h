#pragma once

#include "Shadows/Comparators/ShadowComparisonContext.h"

#include <array>

// White paper around what a hypothesis keeps.

namespace Velmora {

// Prefers the hypothesis that leaves a wider margin around the page's content.
class CShadowHypothesesComparatorByWhiteFrame final : public CShadowHypothesesComparatorBase {
public:
    using CShadowHypothesesComparatorBase::CShadowHypothesesComparatorBase;
    int Compare(const CShadowHypothesesPair& pair) const override;
};

// How clearly a white band divides the first hypothesis's page from what it cuts off and the second keeps, by TSide.
std::array<double, 4> MeasureWhiteIsolation(const CShadowComparisonContext& context, const CShadowHypothesesPair& pair);

}
