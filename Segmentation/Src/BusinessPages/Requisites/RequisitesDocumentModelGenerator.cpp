#include "BusinessPages/Requisites/RequisitesDocumentModelGenerator.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

Vtl::CPtr<CDocumentModelInstance> CRequisitesDocumentModelGenerator::GenerateNextInstance()
{
    return nullptr;
}

CQuality CRequisitesDocumentModelGenerator::CalculateQualityUpperBound() const
{
    NotBuiltYet("RequisitesModel");
    return CQuality::WorstQuality;
}

}
