#pragma once

#include "Shadows/Comparators/ShadowComparisonContext.h"

// Frames, pictures and tables that a hypothesis cuts off or runs through.

namespace Velmora {

// Prefers the hypothesis that cuts off less of the frames around text.
class CShadowHypothesesComparatorByTextBoxes final : public CShadowHypothesesSymmetricComparator {
public:
    using CShadowHypothesesSymmetricComparator::CShadowHypothesesSymmetricComparator;

private:
    int measure(const CShadowHypothesesPair& pair) const override;
};

// Prefers the hypothesis that keeps more of the pictures.
class CShadowHypothesesComparatorByPictureObjects final : public CShadowHypothesesSymmetricComparator {
public:
    using CShadowHypothesesSymmetricComparator::CShadowHypothesesSymmetricComparator;

private:
    int measure(const CShadowHypothesesPair& pair) const override;
};

// Prefers the hypothesis that keeps more of the rules of tables.
class CShadowHypothesesComparatorByTables final : public CShadowHypothesesSymmetricComparator {
public:
    using CShadowHypothesesSymmetricComparator::CShadowHypothesesSymmetricComparator;

private:
    int measure(const CShadowHypothesesPair& pair) const override;
};

}
