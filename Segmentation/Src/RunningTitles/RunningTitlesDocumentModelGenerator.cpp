#include "RunningTitles/RunningTitlesDocumentModelGenerator.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

Vtl::CPtr<CDocumentModelInstance> CRunningTitlesDocumentModelGenerator::GenerateNextInstance()
{
    return nullptr;
}

CQuality CRunningTitlesDocumentModelGenerator::CalculateQualityUpperBound() const
{
    NotBuiltYet("RunningTitles");
    return CQuality::WorstQuality;
}

}
