#include "Shadows/ShadowDocumentModelGenerator.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

Vtl::CPtr<CDocumentModelInstance> CShadowDocumentModelGenerator::GenerateNextInstance()
{
    return nullptr;
}

CQuality CShadowDocumentModelGenerator::CalculateQualityUpperBound() const
{
    NotBuiltYet("ShadowModel");
    return CQuality::WorstQuality;
}

}
