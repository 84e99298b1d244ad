#include "Shadows/Comparators/DividedObjects.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

int CShadowHypothesesComparatorByDividedText::Compare(const CShadowHypothesesPair& /*pair*/) const
{
    NotBuiltYet("ByDividedText");
    return 0;
}

std::array<double, 2> MeasureDividedBlackSeparators(const CShadowComparisonContext&, const CShadowHypothesis&)
{
    return {};
}

std::array<double, 5> MeasureDividedInvertedZones(const CShadowComparisonContext&, const CShadowHypothesis&)
{
    return {};
}

std::array<double, 6> MeasureDividedNonTextWords(const CShadowComparisonContext&, const CShadowHypothesis&)
{
    return {};
}

}
