#include "Platform/Image/Pix.h"

#include "Platform/Image/Src/ColorConversion.h"
#include "Platform/Image/Src/Images.h"
#include "Platform/Image/Src/PackRuns.h"

#include <endian.h>

// A PIX keeps the pixels of a row in 32-bit words, the left one in the highest bits.

namespace Image {

namespace {

l_uint32* getRow(const CPix& pix, int y)
{
    return pixGetData(pix.get()) + static_cast<std::size_t>(y) * pixGetWpl(pix.get());
}

CPix createPix(const Vtl::CPtr<IImage>& image, int depth)
{
    CPix pix(pixCreate(image->GetWidth(), image->GetHeight(), depth));
    Vtl::CheckInternal(pix != nullptr); // an image without pixels
    pixSetResolution(pix.get(), image->GetInfo().HorizontalResolution, image->GetInfo().VerticalResolution);
    return pix;
}

void copyColors(const l_uint32* words, int width, unsigned char* row)
{
    for (int x = 0; x < width; ++x, row += 3) {
        row[0] = static_cast<unsigned char>(words[x] >> L_BLUE_SHIFT);
        row[1] = static_cast<unsigned char>(words[x] >> L_GREEN_SHIFT);
        row[2] = static_cast<unsigned char>(words[x] >> L_RED_SHIFT);
    }
}

}

CPix CreatePix(const Vtl::CPtr<IImage>& image)
{
    if (image->GetType() == IT_BlackWhite) {
        CPix pix = createPix(image, 1);
        const auto reader = RunsOf(image);
        for (int y = 0; y < image->GetHeight(); ++y)
            for (const CSInterval* run = reader->GetRow(y); !IsEndOfRuns(*run); ++run)
                pixRasterop(pix.get(), run->start, y, run->Length(), 1, PIX_SET, nullptr, 0, 0);
        return pix;
    }
    CPix pix = createPix(image, 8);
    const auto gray = BytesOf(ConvertToGray(image));
    for (int y = 0; y < gray->GetHeight(); ++y)
        for (int x = 0; x < gray->GetWidth(); x += 4) {
            std::uint32_t darkness = 0;
            std::memcpy(&darkness, gray->Row(y) + x, std::min(4, gray->GetWidth() - x));
            getRow(pix, y)[x / 4] = ~be32toh(darkness);
        }
    return pix;
}

Vtl::CPtr<IImage> CreateImage(const CPix& pix, int horizontalResolution, int verticalResolution)
{
    const CImageInfo info{pixGetWidth(pix.get()), pixGetHeight(pix.get()), horizontalResolution, verticalResolution};
    const int depth = pixGetDepth(pix.get());
    if (depth == 1)
        return CreateBWImage(info, [&](int y, CSInterval* output) {
            return PackBits(
                info.Width, [row = getRow(pix, y)](int i) { return row[i]; }, output);
        });

    Vtl::CheckInternal(depth == 8 || depth == 32);
    const auto image = BytesOf(CreateImage(depth == 8 ? IT_Gray : IT_Color, info));
    for (int y = 0; y < info.Height; ++y) {
        const l_uint32* const words = getRow(pix, y);
        if (depth == 32) {
            copyColors(words, info.Width, image->Row(y));
            continue;
        }
        for (int x = 0; x < info.Width; x += 4) {
            const std::uint32_t darkness = htobe32(~words[x / 4]);
            std::memcpy(image->Row(y) + x, &darkness, std::min(4, info.Width - x));
        }
    }
    return image;
}

}
