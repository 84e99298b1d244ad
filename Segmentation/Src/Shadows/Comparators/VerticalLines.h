#pragma once

#include "Shadows/Comparators/ShadowComparisonContext.h"

namespace Velmora {

// Prefers the hypothesis that keeps vertical text at the left or right edge, where the other one cuts it off.
class CShadowHypothesesComparatorByVertLines final : public CShadowHypothesesSymmetricComparator {
public:
    using CShadowHypothesesSymmetricComparator::CShadowHypothesesSymmetricComparator;

private:
    int measure(const CShadowHypothesesPair& pair) const override;
};

}
