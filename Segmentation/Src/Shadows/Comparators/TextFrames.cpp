/*
 * Turns boxes and conglomerates of rules into frames that tell how surely text stands in them;
 * context.Get can take either function and compute its list once.
 */
#include "Shadows/Comparators/TextFrames.h"

#include "Shadows/Comparators/LineEvidence.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

static CTextFrame rateFrame(const CSRect& rect, const CShadowComparisonContext& context)
{
    // No text weight gives the worst quality, a weight of 10 or more the best.
    return {rect, CalculateAscendingQuality(CalculateTextWeight(context, rect), 0, 10)};
}

CTextFrames RateBoxes(const CShadowComparisonContext& context)
{
    CTextFrames frames;
    for (const CSeparatorsBox& box : context.Objects.SeparatorsBoxes)
        frames.Add(rateFrame(box.Rect, context));
    return frames;
}

CTextFrames RateConglomerates(const CShadowComparisonContext& context)
{
    CTextFrames frames;
    for (const CSeparatorsConglomerate& conglomerate : context.Objects.SeparatorsConglomerates)
        frames.Add(rateFrame(conglomerate.GetRect(), context));
    return frames;
}

}
