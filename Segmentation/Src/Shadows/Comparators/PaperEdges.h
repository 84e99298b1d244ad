#pragma once

#include "Shadows/Comparators/ShadowComparisonContext.h"

// Where the sheet of paper ends, as the text of a neighbouring page or a visible edge tells.

namespace Velmora {

// How much of the edge can be seen in these rows, of which there must be some.
CQuality CalculateEdgeVisibility(const CShadowBorderHypothesis& edge, CSInterval rows);

// Prefers the hypothesis that cuts off more of the neighbouring page's text.
class CShadowHypothesesComparatorByAnotherPage final : public CShadowHypothesesComparatorBase {
public:
    using CShadowHypothesesComparatorBase::CShadowHypothesesComparatorBase;
    int Compare(const CShadowHypothesesPair& pair) const override;
};

// Prefers the hypothesis that cuts off more of what lies beyond a visible left or right edge.
class CShadowHypothesesComparatorByExplicitPageBorder final : public CShadowHypothesesSymmetricComparator {
public:
    using CShadowHypothesesSymmetricComparator::CShadowHypothesesSymmetricComparator;

private:
    int measure(const CShadowHypothesesPair& pair) const override;
};

}
