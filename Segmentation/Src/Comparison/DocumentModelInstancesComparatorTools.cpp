#include "Comparison/DocumentModelInstancesComparatorTools.h"

#include "Toolset/Src/Geometry/Intervals.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

static int getLineHeight(const CDocumentModelInstance& instance)
{
    const int height = instance.GetMeanLineHeight();
    return height > 0 ? height : -1;
}

Vtl::CArray<CSRect> CollectPlacesOfRows(const CFoundBlocks& blocks)
{
    Vtl::CArray<CSRect> places;
    for (const CFoundBlock* block : blocks) {
        const auto* text = dynamic_cast<const CFoundTextBlock*>(block);
        if (block->GetType() == FBT_Table || (text != nullptr && text->Kind == FTK_TableOfContents))
            places.Add(block->GetRect());
    }
    return places;
}

int GetFilledHeight(const CTextColumnDocumentModelObject& column)
{
    int sum = 0;
    for (const CDocumentModelObject* object : column.GetObjects()) {
        if (const auto* paragraph = dynamic_cast<const CParagraphDocumentModelObject*>(object)) {
            for (const CLineDocumentModelObject* line : paragraph->GetLines())
                sum += line->GetRect().Height();
        } else {
            sum += object->GetRect().Height();
        }
    }
    return sum;
}

int GetCommonLineHeight(const CDocumentModelInstance& a, const CDocumentModelInstance& b)
{
    return MinIgnoringUndefined(getLineHeight(a), getLineHeight(b));
}

CQuality RateGapBetweenBlocks(const CSRect& rect, const CFoundBlocks& blocks, int resolution)
{
    Vtl::CArray<CSRect> rects;
    for (const CFoundBlock* block : blocks) {
        const Image::IRegion& region = block->GetRegion();
        if (region.GetAreaInRect(rect) > region.GetArea() / 10)
            rects.Add(block->GetRect());
    }
    int widest = 0;
    for (const CSInterval gap : FindProjectionGaps(rects, /*isVertical*/ false))
        widest = std::max(widest, gap.Length());
    return CalculateDescendingQuality(widest, PointsToPixels(20, resolution), PointsToPixels(100, resolution));
}

}
