#include "BusinessPages/BusinessLetter/BusinessLetterDocumentModelGenerator.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

Vtl::CPtr<CDocumentModelInstance> CBusinessLetterDocumentModelGenerator::GenerateNextInstance()
{
    return nullptr;
}

CQuality CBusinessLetterDocumentModelGenerator::CalculateQualityUpperBound() const
{
    NotBuiltYet("BusinessLetterModel");
    return CQuality::WorstQuality;
}

}
