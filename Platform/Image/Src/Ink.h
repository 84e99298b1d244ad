#pragma once

#include "Platform/Image/Image.h"
#include "Platform/Image/Region.h"
#include "Platform/Image/RunList.h"

#include <vector>

// Black-and-white images are changed as sets of pixels: their black ones become a region, and a region an image.
namespace Image {

// The run lists of the rows top to bottom - 1, one after another. Other types of images are an internal error.
std::vector<CSInterval> CopyRows(const Vtl::CPtr<IImage>& image, int top, int bottom);

// The ink of the rows top to bottom - 1, or of all.
Vtl::CPtr<IRegion> CreateInkRegion(const Vtl::CPtr<IImage>& image, int top = 0, int bottom = INT16_MAX);

// The pixel at the origin becomes the first one of the image; what doesn't fit is left out.
Vtl::CPtr<IImage> CreateInkImage(const CImageInfo& info, const IRegion& ink, Vtl::CPoint origin = {});

// Calls use(y, start, end) for the runs of the region, clipped to the rectangle, row by row.
template<class TUse>
void VisitRuns(const IRegion& region, const Vtl::CRect& clip, const TUse& use)
{
    const Vtl::CRect bounds = region.GetBoundingRect() & clip;
    for (int y = bounds.top; y < bounds.bottom; ++y)
        for (const CSInterval* run = region.GetRow(y); !IsEndOfRuns(*run); ++run) {
            const int start = std::max<int>(run->start, bounds.left), end = std::min<int>(run->end, bounds.right);
            if (start < end)
                use(y, start, end);
        }
}

}
