#pragma once

#include "Platform/Document/PageObjects.h"

// From page to page, and from a page to the source image.

namespace Velmora {

// Carries a rectangle from one page to another of the same image: the bounding one of its corner pixels, not cut to the
// page. Taken to the image as a whole, a long one would grow if both pages are deskewed, and again on the way back.
inline CSRect ConvertRectBetween(
    const CSRect& place, const Corvaine::IPageObjects& source, const Corvaine::IPageObjects& target)
{
    const Vtl::CRect rect = place;
    if (rect.IsEmpty())
        return {};
    Vtl::CRect bounds;
    for (const int x : {rect.left, rect.right - 1}) {
        for (const int y : {rect.top, rect.bottom - 1}) {
            Vtl::CRect pixel{x, y, x + 1, y + 1};
            source.ConvertToSource(pixel);
            target.ConvertToPage(pixel);
            bounds = bounds | pixel;
        }
    }
    return CSRect(bounds);
}

// What the image shows of a region of the page, in source coordinates: a deskewed page has blank corners.
inline Vtl::CPtr<Image::IRegion> GetRegionInSource(const Image::IRegion& region, const Corvaine::IPageObjects& page)
{
    const Vtl::CPtr<Image::IRegion> inSource = region.Clone();
    page.ConvertToSource(*inSource);
    inSource->IntersectWithRect(page.GetSourceRect());
    return inSource;
}

}
