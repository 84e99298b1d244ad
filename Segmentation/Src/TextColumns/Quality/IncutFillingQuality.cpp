#include "TextColumns/Quality/TextColumnQualityCalculator.h"
#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CQuality CTextColumnQualityCalculator::CalculateIncutQuality(const CTextColumnDocumentModelObject&,
    const CTextColumnIncut&, const Image::IRegion&, const Vtl::CArray<CSRect>&) const
{
    NotBuiltYet("IncutFillingQuality");
    return CQuality::BestQuality;
}

}
