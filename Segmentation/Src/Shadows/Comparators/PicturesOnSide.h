#pragma once

#include "Shadows/Comparators/ShadowComparisonContext.h"

namespace Velmora {

// Prefers the hypothesis that keeps a picture which is printed up to the edge of the page.
class CShadowHypothesesComparatorByPictureOnSide final : public CShadowHypothesesSymmetricComparator {
public:
    using CShadowHypothesesSymmetricComparator::CShadowHypothesesSymmetricComparator;

private:
    int measure(const CShadowHypothesesPair& pair) const override;
};

}
