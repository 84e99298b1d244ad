#include "BusinessPages/Vendrix/VendrixPageModelGenerator.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

Vtl::CPtr<CDocumentModelInstance> CVendrixPageModelGenerator::GenerateNextInstance()
{
    return nullptr;
}

CQuality CVendrixPageModelGenerator::CalculateQualityUpperBound() const
{
    NotBuiltYet("VendrixPageModel");
    return CQuality::WorstQuality;
}

}
