/*
 * Makes regions and converts them to and from arrays of CSRect, going through Vtl::CRect where the
 * Image functions need it. Set operations change a clone or a newly made region in place and
 * return it, so the arguments keep their contents.
 */
#include "Toolset/Src/Regions.h"

namespace Velmora {

CRegionPtr CreateEmptyRegion()
{
    return Image::CreateRegion({});
}

CRegionPtr CreateRegionFromSRects(const Vtl::CArray<CSRect>& rects)
{
    return Image::CreateRegionFromRects(Vtl::CArray<Vtl::CRect>(rects.begin(), rects.end()));
}

Vtl::CArray<CSRect> GetRegionSRects(const Image::IRegion& region)
{
    Vtl::CArray<Vtl::CRect> rects;
    region.GetRects(rects);
    return Vtl::CArray<CSRect>(rects.begin(), rects.end());
}

Vtl::CArray<CSRect> GetRectsOutsideRegion(const CSRect& rect, const Image::IRegion& region)
{
    // The rectangle becomes a region of its own, from which the other is cut. If that one covers
    // columns 0 to 4 of a rectangle with columns 0 to 10, columns 4 to 10 remain.
    const CRegionPtr rest = Image::CreateRegion(rect);
    rest->Subtract(region);
    return GetRegionSRects(*rest);
}

CRegionPtr GetIntersection(const Image::IRegion& a, const Image::IRegion& b)
{
    CRegionPtr common = a.Clone();
    common->IntersectWith(b);
    return common;
}

CRegionPtr GetIntersection(const Image::IRegion& region, const CSRect& rect)
{
    CRegionPtr common = region.Clone();
    common->IntersectWithRect(rect);
    return common;
}

CRegionPtr GetUnion(const Image::IRegion& a, const Image::IRegion& b)
{
    CRegionPtr both = a.Clone();
    both->UniteWith(b);
    return both;
}

}
