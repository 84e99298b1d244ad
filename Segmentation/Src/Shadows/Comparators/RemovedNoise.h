#pragma once

#include "Shadows/Comparators/ShadowComparisonContext.h"

namespace Velmora {

// Something that doesn't belong to the page, and how surely so.
struct CNoise {
    Vtl::CPtr<const Image::IRegion> Region;
    CQuality Quality;
};

// Finds noise of one kind that the hypothesis cuts off and that reaches into one of the strips.
using CNoiseFinder = Vtl::CArray<CNoise>(
    const CShadowComparisonContext& context, const CShadowHypothesis& hypothesis, const Vtl::CArray<CSRect>& strips);

CNoiseFinder FindBinarizationNoise;   // dense specks that come from thin tones
CNoiseFinder FindMarginNoise;         // dark frames around the page
CNoiseFinder FindSmallElongatedNoise; // upright scratches and bits of the sheet's edge
CNoiseFinder FindPunchNoise;          // holes, at least two on a side

// Prefers the hypothesis that cuts off more noise which the other one keeps.
class CShadowHypothesesComparatorByRemovedNoise final : public CShadowHypothesesSymmetricComparator {
public:
    CShadowHypothesesComparatorByRemovedNoise(const CShadowComparisonContext& context, CNoiseFinder* find)
        : CShadowHypothesesSymmetricComparator(context), find(find)
    {
    }

private:
    int measure(const CShadowHypothesesPair& pair) const override;

    CNoiseFinder* const find;
};

}
