#include "Platform/Image/Src/RegionColors.h"

#include "Platform/Image/Src/ColorConversion.h"
#include "Platform/Image/Src/Images.h"
#include "Platform/Image/Src/Ink.h"

#include <numeric>

// Colours are numbers: red << 16 | green << 8 | blue. The upper four bits of the three channels tell to which of 4096
// cells of similar colours one belongs, the lower ones which of 4096 colours of the cell it is.
//
// On a drawn page nearly all background pixels have one colour. On a scan they vary a little, so that the most frequent
// single colour says little: the fullest cell comes first, then the most frequent colour in it. The pixels are walked
// through twice, once for each of the two counts.

namespace Image {

namespace {

constexpr int cellOf(unsigned color)
{
    return (color >> 12 & 0xF00) | (color >> 8 & 0xF0) | (color >> 4 & 0xF);
}
constexpr int placeInCell(unsigned color)
{
    return (color >> 8 & 0xF00) | (color >> 4 & 0xF0) | (color & 0xF);
}

// Calls use(color, count) for the pixels inside region and image, as many at a time as are at hand.
template<class TUse>
void visitColors(const Vtl::CPtr<IImage>& image, const IRegion& region, const TUse& use)
{
    const Vtl::CRect imageRect{0, 0, image->GetWidth(), image->GetHeight()};
    if (image->GetType() == IT_BlackWhite) {
        const Vtl::CRect bounds = region.GetBoundingRect() & imageRect;
        const auto reader = RunsOf(image);
        std::vector<CSInterval> common(imageRect.right / 2 + 2);
        int black = 0;
        for (int y = bounds.top; y < bounds.bottom; ++y) {
            CombineRuns<SO_Intersect>(region.GetRow(y), reader->GetRow(y), common.data());
            black += GetRunsLength(common.data());
        }
        use(0x000000, black);
        use(0xFFFFFF, static_cast<int>(region.GetAreaInRect(imageRect)) - black);
        return;
    }

    const auto reader = BytesOf(image);
    if (image->GetType() == IT_Gray) {
        int counts[256] = {};
        VisitRuns(region, imageRect, [&](int y, int start, int end) {
            const unsigned char* const row = reader->Row(y);
            for (int x = start; x < end; ++x)
                ++counts[row[x]];
        });
        for (int darkness = 0; darkness < 256; ++darkness)
            use((255 - darkness) * 0x010101u, counts[darkness]);
    } else {
        VisitRuns(region, imageRect, [&](int y, int start, int end) {
            const unsigned char* pixel = reader->Pixel(start, y);
            for (int x = start; x < end; ++x, pixel += 3)
                use(pixel[0] | pixel[1] << 8u | pixel[2] << 16u, 1);
        });
    }
}

// The pixels in a cell and those around it.
int countAround(const std::vector<int>& cells, int cell)
{
    const auto isNear = [cell](int other, int shift) {
        return std::abs((other >> shift & 15) - (cell >> shift & 15)) <= 1;
    };
    int count = 0;
    for (int other = 0; other < static_cast<int>(cells.size()); ++other)
        if (isNear(other, 0) && isNear(other, 4) && isNear(other, 8))
            count += cells[other];
    return count;
}

}

CImagePaintColor FindPrevailingColor(const Vtl::CPtr<IImage>& image, const IRegion& region)
{
    CImagePaintColor result;
    result.ColorId = NoColor;

    std::vector<int> cells(1 << 12);
    visitColors(image, region, [&](unsigned color, int count) { cells[cellOf(color)] += count; });
    const int pixels = std::accumulate(cells.begin(), cells.end(), 0);
    if (pixels == 0)
        return result;
    const int fullest = static_cast<int>(std::ranges::max_element(cells) - cells.begin());

    std::vector<int> colors(1 << 12);
    visitColors(image, region, [&](unsigned color, int count) {
        if (cellOf(color) == fullest)
            colors[placeInCell(color)] += count;
    });
    const int place = static_cast<int>(std::ranges::max_element(colors) - colors.begin());

    const auto channel = [=](int shift) {
        return static_cast<unsigned char>((fullest >> shift & 15) << 4 | (place >> shift & 15));
    };
    result.Blue = channel(0);
    result.Green = channel(4);
    result.Red = channel(8);
    result.Darkness = static_cast<unsigned char>(255 - GetLuminance(result.Blue, result.Green, result.Red));
    result.Light = result.Darkness < 127;
    if (2LL * countAround(cells, fullest) >= pixels)
        result.ColorId = result.Red << 16 | result.Green << 8 | result.Blue;
    return result;
}

}
