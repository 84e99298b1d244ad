#include "BusinessPages/LegalPreprinted/LegalPreprintedDocumentModelGenerator.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

Vtl::CPtr<CDocumentModelInstance> CLegalPreprintedDocumentModelGenerator::GenerateNextInstance()
{
    return nullptr;
}

CQuality CLegalPreprintedDocumentModelGenerator::CalculateQualityUpperBound() const
{
    NotBuiltYet("LegalPreprintedModel");
    return CQuality::WorstQuality;
}

}
