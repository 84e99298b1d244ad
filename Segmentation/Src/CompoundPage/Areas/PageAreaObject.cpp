/*
 * Cuts an object of the page down to the piece that lies in an area. An overload for each kind of
 * source gives its rectangle, its shape if it has one, and whether the border may cut it; from
 * these cutTo sets the rectangle, the shape and whether the object is whole.
 */
#include "CompoundPage/Areas/PageAreaObject.h"

#include "Toolset/Src/Geometry/Rects.h"

namespace Velmora {

namespace {

struct CExtent {
    CSRect Rect;
    Vtl::CPtr<const Image::IRegion> Shape = nullptr; // null: the whole rectangle
    bool IsCut = true;                               // at the borders of an area
};

CExtent getExtent(const CRectangularArea& object)
{
    return {object.GetRect()};
}
CExtent getExtent(const CShapedObject& object)
{
    return {object.GetRect(), object.HasShape() ? object.OwnRegion : nullptr};
}
CExtent getExtent(const CWordFragment& word)
{
    return {word.GetRect()};
}
// A line of one word may be that of a drawing, which can be far larger than any text.
CExtent getExtent(const CLineFragment& line)
{
    const auto& words = line.GetWordFragments();
    // The cast picks the overload for shaped objects. The one for words would lose the shape.
    return words.Size() == 1 ? getExtent(static_cast<const CShapedObject&>(*words[0]))
                             : CExtent{line.GetRect(), nullptr, false};
}
CExtent getExtent(const CChartDocumentModelObject& chart)
{
    return {chart.GetRect(), nullptr, false};
}
CExtent getExtent(const CPictureDocumentModelObject& picture)
{
    const Image::IRegion& region = *picture.GetRegion().Region;
    return {GetRegionRect(region), region.IsRectangle() ? nullptr : &region};
}
CExtent getExtent(const CSeparatorsBox& box)
{
    return {box.Rect, nullptr, false};
}
CExtent getExtent(const CSeparatorVariant& separator)
{
    return {separator.GetRect()};
}
CExtent getExtent(const CAdditionalTextBlock& block)
{
    return {block.GetRect(), block.HasRegion() ? block.GetRegion() : nullptr};
}

}

Vtl::CPtr<const CPageAreaObject> CPageAreaObject::GetPartIn(const Image::IRegion& area) const
{
    // The new part starts from the whole source again, not from this piece.
    const Vtl::CPtr<CPageAreaObject> part = new CPageAreaObject(source);
    part->cutTo(area);
    return part;
}

void CPageAreaObject::cutTo(const Image::IRegion& area)
{
    const CExtent extent = std::visit([](const auto& holder) { return getExtent(*holder); }, source);
    SetRect(extent.Rect);
    OwnRegion = extent.Shape;
    // The shape is tried as well, because its rectangle can stick out where the shape itself
    // doesn't.
    isInside = !extent.IsCut || area.ContainsRect(extent.Rect) || (extent.Shape && area.Contains(*extent.Shape));
    if (!isInside) {
        const CRegionPtr part =
            extent.Shape ? GetIntersection(area, *extent.Shape) : GetIntersection(area, extent.Rect);
        // A source from 0 to 100 in an area from 60 to 200 keeps 60 to 100. Even a rectangular
        // source gets a shape here if the area has a notch in it.
        SetRect(GetRegionRect(*part));
        OwnRegion = part->IsRectangle() ? nullptr : part;
    }
    Vtl::CheckInternal(!GetRect().IsEmpty());
}

}
