#include "Comparison/DocumentModelInstancesComparatorTools.h"

#include "Toolset/Src/Geometry/Intervals.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

CFoundBlocks CollectFoundBlocksMostlyInRect(const CSRect& rect, const CFoundBlocks& blocks)
{
    CFoundBlocks result;
    std::ranges::copy_if(blocks, std::back_inserter(result), [&](const auto& block) {
        const Image::IRegion& region = block->GetRegion();
        return region.GetAreaInRect(rect) > region.GetArea() / 10;
    });
    return result;
}

CQuality RateGapBetweenBlocks(const CSRect& rect, const CFoundBlocks& blocks, int resolution)
{
    Vtl::CArray<CSRect> rects;
    for (const CFoundBlock* block : CollectFoundBlocksMostlyInRect(rect, blocks))
        rects.Add(block->GetRect());
    int widest = 0;
    for (const CSInterval gap : FindProjectionGaps(rects, /*isVertical*/ false))
        widest = std::max(widest, gap.Length());
    return CalculateDescendingQuality(widest, PointsToPixels(20, resolution), PointsToPixels(100, resolution));
}

}
