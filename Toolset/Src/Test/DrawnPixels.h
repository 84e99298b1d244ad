/*
 * Turns rows of text into regions and images for the tests, and turns results back into such rows,
 * so that expected and actual pixels can be compared as text. Images are drawn by painting a
 * region and read back through their ink region. Both directions therefore rest on the region
 * functions here.
 */
#pragma once

#include "Platform/Image/RunList.h"
#include "Toolset/Src/Images/ImageWrapper.h"
#include "Toolset/Src/Images/Regions.h"

#include <string>
#include <vector>

// Regions and black-and-white images as text: # is a black pixel, a dot a white one.

namespace Test {

using CPixels = std::vector<std::string>;

inline Velmora::CRegionPtr DrawRegion(const CPixels& rows)
{
    Vtl::CArray<CSRect> rects;
    for (int y = 0; y < std::ssize(rows); ++y) {
        for (int x = 0; x < std::ssize(rows[y]); ++x) {
            if (rows[y][x] == '#')
                rects.Add({x, y, x + 1, y + 1});
        }
    }
    return Velmora::CreateRegionFromSRects(rects);
}

inline constexpr Image::CImagePaintColor BlackFill{0, 0, 0, 255, 0, 0};

// At 100 dpi.
inline Vtl::CPtr<Image::IImage> DrawImage(Vtl::CSize size, const Image::IRegion& black)
{
    using namespace Velmora::ImageWrapper;
    return PaintRegions(*CreateImageOfType(Image::IT_BlackWhite, size.width, size.height, 100), black, BlackFill);
}
inline Vtl::CPtr<Image::IImage> DrawImage(const CPixels& rows)
{
    // The width is that of the first row, so at least one row is needed, and the rows should be
    // equally long.
    return DrawImage({static_cast<int>(rows[0].size()), static_cast<int>(rows.size())}, *DrawRegion(rows));
}

inline CPixels PixelsOf(const Image::IRegion& region, Vtl::CSize size)
{
    CPixels rows(size.height, std::string(size.width, '.'));
    for (int y = 0; y < size.height; ++y) {
        // The runs of a row end with a sentinel, not with a count. The region must fit into the
        // given size: for a run that crosses the right edge, replace() would make the row longer
        // than the others.
        for (const CSInterval* run = region.GetRow(y); !Image::IsEndOfRuns(*run); ++run)
            rows[y].replace(run->start, run->Length(), run->Length(), '#');
    }
    return rows;
}
inline CPixels PixelsOf(const Vtl::CPtr<Image::IImage>& image)
{
    return PixelsOf(*Velmora::ImageWrapper::GetImageServices()->CreateInkRegion(image), GetImageSize(*image));
}

}
