#pragma once

#include "Shadows/Comparators/ShadowComparisonContext.h"

namespace Velmora {

// Prefers the hypothesis that keeps an object which stands by itself at the border, where the other one cuts it off.
class CShadowHypothesesComparatorByIsolatedObjects final : public CShadowHypothesesSymmetricComparator {
public:
    using CShadowHypothesesSymmetricComparator::CShadowHypothesesSymmetricComparator;

private:
    int measure(const CShadowHypothesesPair& pair) const override;
};

}
