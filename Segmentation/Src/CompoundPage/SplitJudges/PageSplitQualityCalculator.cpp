#include "CompoundPage/SplitJudges/PageSplitQualityCalculator.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CPageSplitQualityCalculator::CPageSplitQualityCalculator(
    const CDocumentModelContext& context, const CPageArea& area, bool)
    : context(context), area(area)
{
}

CQuality CPageSplitQualityCalculator::CalculateQuality(const CPageSplit&) const
{
    NotBuiltYet("PageSplitQualityCalculator");
    return CQuality::WorstQuality;
}

}
