#include "Shadows/Comparators/RemovedNoise.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

Vtl::CArray<CNoise> FindBinarizationNoise(
    const CShadowComparisonContext&, const CShadowHypothesis&, const Vtl::CArray<CSRect>&)
{
    return {};
}
Vtl::CArray<CNoise> FindMarginNoise(
    const CShadowComparisonContext&, const CShadowHypothesis&, const Vtl::CArray<CSRect>&)
{
    return {};
}
Vtl::CArray<CNoise> FindSmallElongatedNoise(
    const CShadowComparisonContext&, const CShadowHypothesis&, const Vtl::CArray<CSRect>&)
{
    return {};
}
Vtl::CArray<CNoise> FindPunchNoise(
    const CShadowComparisonContext&, const CShadowHypothesis&, const Vtl::CArray<CSRect>&)
{
    return {};
}

int CShadowHypothesesComparatorByRemovedNoise::measure(const CShadowHypothesesPair& /*pair*/) const
{
    NotBuiltYet("ByRemovedNoise");
    return 0;
}

}
