#include "TextColumns/Quality/TextColumnQualityCalculator.h"
#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CQuality CTextColumnQualityCalculator::Calculate(const Image::IRegion&, const Image::IRegion&, int, bool) const
{
    NotBuiltYet("WordCoverageQuality");
    return CQuality::BestQuality;
}

CQuality CTextColumnQualityCalculator::CalculateForWords(const Image::IRegion&, const CWords&, int) const
{
    NotBuiltYet("WordCoverageQuality");
    return CQuality::BestQuality;
}

}
