/*
 * Derives size limits from the heights of a title's lines and rates an object by how its longer
 * side lies between them.
 */
#include "RunningTitles/Hypotheses/ObjectSizeQuality.h"

#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

CObjectSizeBounds CObjectSizeBounds::FromLineHeights(int baseLength, int minHeight, int maxHeight)
{
    const int lower = std::min(minHeight / 2, baseLength);
    // The upper bound stays between 1.5 and 3 times the lower. Heights of 40 and 50 with a base
    // length of 100 give 20 and 30; a greatest height of 200 gives 20 and 60.
    return {lower, std::min(std::max(3 * lower / 2, maxHeight / 2), 3 * lower)};
}

CQuality CalculateObjectSizeQuality(const CSRect& object, CObjectSizeBounds bounds)
{
    constexpr CQuality worstShare(768);
    return CalculateDescendingQuality(std::max(object.Width(), object.Height()), bounds.Lower, bounds.Upper) |
           worstShare;
}

}
