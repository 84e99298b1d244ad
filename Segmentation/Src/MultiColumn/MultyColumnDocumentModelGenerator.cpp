#include "MultiColumn/MultyColumnDocumentModelGenerator.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

Vtl::CPtr<CDocumentModelInstance> CMultyColumnDocumentModelGenerator::GenerateNextInstance()
{
    return nullptr;
}

CQuality CMultyColumnDocumentModelGenerator::CalculateQualityUpperBound() const
{
    NotBuiltYet("MultiColumn");
    return CQuality::WorstQuality;
}

}
