#include "Pictures/Quality/Drawings.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/RunLists.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

Vtl::CArray<const CRasterComponent*> CollectDrawings(const CPageContent& content, const CSRect& rect)
{
    constexpr int frameWidthInPoints = 5, speckSizeInPoints = 2; // round corners count as frame
    const int frameWidth = PointsToPixels(frameWidthInPoints, content.GetResolution());
    const int speckSize = PointsToPixels(speckSizeInPoints, content.GetResolution());
    const auto reader = QueryRleImageReader(*content.DrawnExtendedImage->GetImage());
    const auto isMereFrame = [&](const CRasterComponent* component) {
        const CSRect inside = Inflated(component->GetRect(), -frameWidth, -frameWidth);
        if (inside.IsEmpty())
            return false;
        int ink = 0;
        for (int y = inside.top; y < inside.bottom && ink <= speckSize * speckSize; ++y)
            ink += IntervalsCoverage(reader->GetRow(y), inside.left, inside.right);
        return ink <= speckSize * speckSize;
    };
    auto drawings = CollectObjectsInRect(*content.DrawnComponents, rect);
    std::erase_if(drawings, isMereFrame);
    return drawings;
}

}
