/*
 * Reduces images to gray, where a byte holds darkness, and to black and white, where a row is a
 * list of black runs. The second conversion builds on the first: it takes the gray image, finds
 * one threshold from its histogram and compares the pixels with it. An image that already has the
 * wanted type is handed back as the same object.
 */
#include "Platform/Image/Src/ColorConversion.h"

#include "Platform/Image/PackRuns.h"
#include "Platform/Image/Src/Images.h"

#include <leptonica/allheaders.h>

namespace Image {

Vtl::CPtr<IImage> ConvertToGray(const Vtl::CPtr<IImage>& image)
{
    if (image->GetType() == IT_Gray)
        return image;
    // If TakeGray yields nothing, the colours are weighed pixel by pixel below.
    if (image->GetType() == IT_Color)
        if (const Vtl::CPtr<IImage> gray = BytesOf(image)->TakeGray())
            return gray;
    const auto result = BytesOf(CreateImage(IT_Gray, image->GetInfo()));
    // Only black runs are written here; the other pixels keep the value the new image came with.
    if (image->GetType() == IT_BlackWhite) {
        const auto reader = RunsOf(image);
        for (int y = 0; y < image->GetHeight(); ++y)
            for (const CSInterval* run = reader->GetRow(y); !IsEndOfRuns(*run); ++run)
                std::fill_n(result->Row(y) + run->start, run->Length(), 255);
    } else {
        const auto reader = BytesOf(image);
        for (int y = 0; y < image->GetHeight(); ++y) {
            const unsigned char* pixel = reader->Row(y);
            unsigned char* const row = result->Row(y);
            // White has luminance 255, since the weights add up to 1 << 15, and so becomes 0.
            for (int x = 0; x < image->GetWidth(); ++x, pixel += 3)
                row[x] = static_cast<unsigned char>(255 - GetLuminance(pixel[0], pixel[1], pixel[2]));
        }
    }
    return result;
}

namespace {

// The luminance from which on pixels are white. Without the limits, an empty page would be parted within its noise.
// The pixels are counted here, since pixOtsuAdaptiveThreshold counts in floats: they stop at 2^24, and a large page has
// more white pixels than that.
int findThreshold(const Vtl::CPtr<CByteImage>& gray)
{
    constexpr int usual = 128, lowest = 64, highest = 192, smallestSide = 16;
    if (std::min(gray->GetWidth(), gray->GetHeight()) < smallestSide)
        return usual;
    // With sides of at most 32767, a count stays below 2^30 and fits an int.
    std::array<int, 256> counts{};
    for (int y = 0; y < gray->GetHeight(); ++y)
        std::for_each_n(gray->Row(y), gray->GetWidth(), [&](unsigned char darkness) { ++counts[darkness]; });
    const std::unique_ptr<NUMA, void (*)(NUMA*)> histogram(numaCreate(256), [](NUMA* owned) { numaDestroy(&owned); });
    // The gray bytes hold darkness, so luminance 0 takes the count of byte 255.
    for (int luminance = 0; luminance < 256; ++luminance)
        numaAddNumber(histogram.get(), static_cast<l_float32>(counts[255 - luminance]));
    l_int32 threshold = usual;
    numaSplitDistribution(histogram.get(), 0, &threshold, nullptr, nullptr, nullptr, nullptr, nullptr);
    return std::clamp(threshold, lowest, highest);
}

}

Vtl::CPtr<IImage> ConvertToBlackWhite(const Vtl::CPtr<IImage>& image)
{
    if (image->GetType() == IT_BlackWhite)
        return image;
    const auto gray = BytesOf(ConvertToGray(image));
    // With threshold 128 this is 127: byte 127 is luminance 128 and white, byte 128 is luminance
    // 127 and black.
    const int darkest = 255 - findThreshold(gray); // of white pixels
    const int width = image->GetWidth();
    std::vector<unsigned char> isBlack(width + PackBytesPadding);
    return CreateBWImage(image->GetInfo(), [&](int y, CSInterval* output) {
        const unsigned char* const row = gray->Row(y);
        for (int x = 0; x < width; ++x)
            isBlack[x] = row[x] > darkest;
        return PackBytes(width, isBlack.data(), output);
    });
}

}
