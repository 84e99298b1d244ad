#include "TextColumns/Quality/TextColumnQualityCalculator.h"
#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CQuality CTextColumnQualityCalculator::CalculateColumnQuality(const CTextColumnDocumentModelObject&) const
{
    NotBuiltYet("ColumnContentsQuality");
    return CQuality::BestQuality;
}

}
