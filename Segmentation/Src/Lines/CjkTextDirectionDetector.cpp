/*
 * Estimates how many characters each line fragment has inside a region, sums them separately for
 * horizontal and vertical text, and reads the direction from the two sums.
 */
#include "Lines/CjkTextDirectionDetector.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/Regions.h"

namespace Velmora {

TCjkTextDirection CCjkTextDirectionDetector::Detect(const Image::IRegion& region) const
{
    long long horizontal = 0, vertical = 0;
    for (const CLineFragment* fragment : CollectObjectsInRect(fragments, GetRegionRect(region))) {
        const CSRect& rect = fragment->GetRect();
        const long long coveredArea = region.GetAreaInRect(rect);
        if (coveredArea == 0)
            continue;
        const bool isVertical = countsAsVertical(*fragment);
        // Characters are taken as square, so length over thickness counts them: 200 by 20 gives
        // 10, and a region that covers half of the fragment gets 5 of them. Both divisions round
        // down, so what comes to less than one character adds nothing.
        const int characters = GetExtentAlong(rect, isVertical).Length() / GetExtentAcross(rect, isVertical).Length();
        (isVertical ? vertical : horizontal) += characters * coveredArea / GetArea(rect);
    }

    if (vertical == 0)
        return horizontal == 0 ? CTD_None : CTD_Horizontal;
    if (horizontal == 0)
        return CTD_Vertical;
    return horizontal > vertical ? CTD_MostlyHorizontal : horizontal < vertical ? CTD_MostlyVertical : CTD_EvenlyMixed;
}

bool CCjkTextDirectionDetector::countsAsVertical(const CLineFragment& fragment) const
{
    return fragment.IsVertical &&
           std::ranges::none_of(exceptionRects, [&](const CSRect& rect) { return Contains(rect, fragment.GetRect()); });
}

}
