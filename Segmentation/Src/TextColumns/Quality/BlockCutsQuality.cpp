#include "TextColumns/Quality/TextColumnQualityCalculator.h"
#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CQuality CTextColumnQualityCalculator::CalculateGarbageQuality(
    const CRxycCoverage&, const CTextColumnDocumentModelObject&) const
{
    NotBuiltYet("BlockCutsQuality");
    return CQuality::BestQuality;
}

}
