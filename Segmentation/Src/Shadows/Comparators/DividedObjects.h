#pragma once

#include "Shadows/Comparators/ShadowComparisonContext.h"

#include <array>

// Content of the page that the border of a hypothesis runs through.

namespace Velmora {

// Prefers the hypothesis that cuts off less of good lines of text.
class CShadowHypothesesComparatorByDividedText final : public CShadowHypothesesComparatorBase {
public:
    using CShadowHypothesesComparatorBase::CShadowHypothesesComparatorBase;
    int Compare(const CShadowHypothesesPair& pair) const override;
};

// The number of horizontal and of vertical rules.
std::array<double, 2> MeasureDividedBlackSeparators(
    const CShadowComparisonContext& context, const CShadowHypothesis& hypothesis);
// The part inside, the part outside, the quality and the longer side, all weighted by the zone's size, and the number.
std::array<double, 5> MeasureDividedInvertedZones(
    const CShadowComparisonContext& context, const CShadowHypothesis& hypothesis);
// The number of large words, first of those whose shape is divided, then of those whose rectangle is; and of the latter
// the size, how little they look like text, and how close they are to the left or right and to the top or bottom
// border.
std::array<double, 6> MeasureDividedNonTextWords(
    const CShadowComparisonContext& context, const CShadowHypothesis& hypothesis);

}
