#include "BusinessPages/KeyValue/KeyValuePageGenerator.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

Vtl::CPtr<CDocumentModelInstance> CKeyValuePageGenerator::GenerateNextInstance()
{
    return nullptr;
}

CQuality CKeyValuePageGenerator::CalculateQualityUpperBound() const
{
    NotBuiltYet("KeyValueModel");
    return CQuality::WorstQuality;
}

}
