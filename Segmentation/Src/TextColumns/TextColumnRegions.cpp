/*
 * Takes incuts out of a region in two ways that share one subtraction and differ in the rectangle
 * they take for an incut. The wide one clears the area before the search, the narrow one shapes
 * the region of the finished column. RemoveForeignIncuts is meant to run between them and needs a
 * filled column.
 */
#include "TextColumns/TextColumnRegions.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

// Only ever widens: an incut that already reaches beyond the edge keeps its side, and one at
// neither side stays as it is.
CSRect extendToEdge(const CTextColumnIncut& incut, const CSRect& regionRect)
{
    CSRect rect = incut.Rect;
    if (incut.IsLeft())
        rect.left = std::min(rect.left, regionRect.left);
    if (incut.IsRight())
        rect.right = std::max(rect.right, regionRect.right);
    return rect;
}

// Around the words and rules that lie wholly in both the rectangle and the region.
CSRect getContentRect(const CSRect& rect, const Image::IRegion& region, const CPageContent& content)
{
    CSRect result = GetBoundingRect(CollectObjectsInside(*content.WordFragments, rect, region));
    for (const bool isVertical : {false, true}) {
        result |= GetBoundingRect(CollectObjectsInside(*content.BlackSeparators[isVertical], rect, region));
        result |= GetBoundingRect(CollectObjectsInside(*content.DottedSeparators[isVertical], rect, region));
    }
    return result;
}

// Never changes the given region: without incuts it is returned itself, otherwise a copy is cut.
template<class TGetRect>
Vtl::CPtr<const Image::IRegion> subtractIncuts(
    const Vtl::CPtr<const Image::IRegion>& region, const CTextColumnIncuts& incuts, const TGetRect& getRect)
{
    if (incuts.empty())
        return region;
    const CRegionPtr rest = region->Clone();
    for (const CTextColumnIncut& incut : incuts) {
        // An incut with a region of its own is taken out exactly by that; its rectangle is then
        // neither extended nor drawn in.
        if (incut.Region != nullptr)
            rest->Subtract(*incut.Region);
        else
            rest->SubtractRect(getRect(incut));
    }
    return rest;
}

}

Vtl::CPtr<const Image::IRegion> GetRegionWithoutIncuts(
    const Vtl::CPtr<const Image::IRegion>& region, const CTextColumnIncuts& incuts)
{
    const CSRect regionRect = GetRegionRect(*region);
    return subtractIncuts(
        region, incuts, [&](const CTextColumnIncut& incut) { return extendToEdge(incut, regionRect); });
}

Vtl::CPtr<const Image::IRegion> GetColumnRegion(
    const Vtl::CPtr<const Image::IRegion>& region, const CTextColumnIncuts& incuts, const CPageContent& content)
{
    const CSRect regionRect = GetRegionRect(*region);
    return subtractIncuts(region, incuts, [&](const CTextColumnIncut& incut) {
        const CSRect whole = extendToEdge(incut, regionRect), inner = getContentRect(whole, *region, content);
        // With nothing inside there is nothing to draw in to.
        if (inner.IsEmpty())
            return whole;
        // Halves round outwards. For a right incut with whole (300, 100, 500, 200) and inner (341,
        // 120, 480, 171), given as left, top, right, bottom, the result is (320, 110, 500, 186);
        // the right side stays at the edge.
        return CSRect(incut.IsLeft() ? whole.left : (whole.left + inner.left) / 2, (whole.top + inner.top) / 2,
            incut.IsRight() ? whole.right : (whole.right + inner.right + 1) / 2, (whole.bottom + inner.bottom + 1) / 2);
    });
}

void RemoveForeignIncuts(const CTextColumnDocumentModelObject& column, CTextColumnIncuts& incuts)
{
    std::erase_if(incuts, [&](const CTextColumnIncut& incut) {
        return !Intersects(incut.Rect, column.GetRect()) ||
               std::ranges::any_of(column.GetObjects(), [&](const auto& object) {
                   // The rectangle of text may overlap an incut, as its lines can run beside it.
                   // Any other object there speaks against the incut.
                   const bool isText = object->GetType() == DMOT_Paragraph || object->GetType() == DMOT_TableOfContents;
                   return !isText && Intersects(incut.Rect, object->GetRect());
               });
    });
}

}
