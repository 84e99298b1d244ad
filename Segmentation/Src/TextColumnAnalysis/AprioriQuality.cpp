#include "TextColumnAnalysis/AprioriQuality.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CQuality CAprioriQualityCalculator::Calculate(TArcKind, const CRegion&) const
{
    NotBuiltYet("AprioriQualityCalculator");
    return CQuality::BestQuality;
}

auto CAprioriQualityCalculator::GetObjectsRegion(const CRegion& region) const -> CRegion
{
    return region;
}

}
