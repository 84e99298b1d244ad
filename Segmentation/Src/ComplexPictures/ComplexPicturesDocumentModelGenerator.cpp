#include "ComplexPictures/ComplexPicturesDocumentModelGenerator.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

Vtl::CPtr<CDocumentModelInstance> CComplexPicturesDocumentModelGenerator::GenerateNextInstance()
{
    return nullptr;
}

CQuality CComplexPicturesDocumentModelGenerator::CalculateQualityUpperBound() const
{
    NotBuiltYet("ComplexPictures");
    return CQuality::WorstQuality;
}

}
