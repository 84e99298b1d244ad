#include "Platform/Image/Src/RegionColors.h"

#include "Platform/Image/Src/ColorConversion.h"
#include "Platform/Image/Src/Images.h"
#include "Platform/Image/Src/Ink.h"

#include <numeric>
#include <ranges>

// Colours are numbers: red << 16 | green << 8 | blue. The upper four bits of the three channels tell to which of 4096
// cells of similar colours one belongs, the lower ones which of 4096 colours of the cell it is.
//
// On a drawn page nearly all background pixels have one colour. On a scan they vary a little, so that the most frequent
// single colour says little: the fullest cell comes first, then the most frequent colour in it. So the pixels are
// walked through twice, once for each of the two counts.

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

// The pixels inside region and image by their darkness.
std::array<int, 256> countGrays(const Vtl::CPtr<IImage>& image, const IRegion& region)
{
    std::array<int, 256> counts{};
    const Vtl::CRect imageRect = GetImageRect(*image);
    if (image->GetType() == IT_Gray) {
        // Neighbours mostly are alike, and to count one the processor would wait for the last: they count apart.
        constexpr int sets = 4;
        std::array<int, 256> countsBySet[sets]{};
        const auto reader = BytesOf(image);
        VisitRuns(region, imageRect, [&](int y, int start, int end) {
            const unsigned char* const row = reader->Row(y);
            int x = start;
            for (; x + sets <= end; x += sets)
                for (int i = 0; i < sets; ++i)
                    ++countsBySet[i][row[x + i]];
            for (; x < end; ++x)
                ++counts[row[x]];
        });
        for (const auto& some : countsBySet)
            std::ranges::transform(counts, some, counts.begin(), std::plus());
        return counts;
    }
    const auto reader = RunsOf(image);
    const Vtl::CRect bounds = region.GetBoundingRect() & imageRect;
    std::vector<CSInterval> common(imageRect.right / 2 + 2);
    for (int y = bounds.top; y < bounds.bottom; ++y) {
        CombineRuns<SO_Intersect>(region.GetRow(y), reader->GetRow(y), common.data());
        counts[255] += GetRunsLength(common.data());
    }
    counts[0] = static_cast<int>(region.GetAreaInRect(imageRect)) - counts[255];
    return counts;
}

// The pixels in a cell and those around it.
int countAround(const std::vector<int>& cells, int cell)
{
    const auto levelsAround = [cell](int shift) {
        const int level = cell >> shift & 15;
        return std::views::iota(std::max(level - 1, 0), std::min(level + 1, 15) + 1);
    };
    int count = 0;
    for (const int red : levelsAround(8))
        for (const int green : levelsAround(4))
            for (const int blue : levelsAround(0))
                count += cells[red << 8 | green << 4 | blue];
    return count;
}

// visitColors(use) calls use(color, count) for all pixels, as many at a time as are at hand.
template<class TVisitColors>
CImagePaintColor choosePrevailingColor(const TVisitColors& visitColors)
{
    CImagePaintColor result;
    result.ColorId = NoColor;

    std::vector<int> cells(1 << 12);
    visitColors([&](unsigned color, int count) { cells[cellOf(color)] += count; });
    const int pixels = std::accumulate(cells.begin(), cells.end(), 0);
    if (pixels == 0)
        return result;
    const int fullest = static_cast<int>(std::ranges::max_element(cells) - cells.begin());

    std::vector<int> colors(1 << 12);
    visitColors([&](unsigned color, int count) {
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

CImagePaintColor FindPrevailingColor(const Vtl::CPtr<IImage>& image, const IRegion& region)
{
    if (image->GetType() != IT_Color) {
        const std::array<int, 256> counts = countGrays(image, region);
        return choosePrevailingColor([&](const auto& use) {
            for (unsigned darkness = 0; darkness < counts.size(); ++darkness)
                use((255 - darkness) * 0x010101, counts[darkness]);
        });
    }
    const auto reader = BytesOf(image);
    return choosePrevailingColor([&](const auto& use) {
        VisitRuns(region, GetImageRect(*image), [&](int y, int start, int end) {
            const unsigned char* pixel = reader->Pixel(start, y);
            for (int x = start; x < end; ++x, pixel += 3)
                use(pixel[0] | pixel[1] << 8u | pixel[2] << 16u, 1);
        });
    });
}

}
