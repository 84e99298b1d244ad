#include "Platform/Image/Pix.h"

#include "Platform/Image/Src/ColorConversion.h"
#include "Platform/Image/Src/Images.h"
#include "Platform/Image/Src/PackRuns.h"

#include <endian.h>

// A PIX keeps the pixels of a row in 32-bit words, the left one in the highest bits.

namespace Image {

namespace {

const bool isLeptonicaSilent = (leptSetStderrHandler([](const char*) {}), true);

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

// Between darkness in bytes and light in words.
void packGrays(const unsigned char* row, int width, l_uint32* words)
{
    for (int i = 0; i < width / 4; ++i) {
        std::uint32_t darkness;
        std::memcpy(&darkness, row + 4 * i, 4);
        words[i] = ~be32toh(darkness);
    }
    for (int x = width / 4 * 4; x < width; ++x)
        SET_DATA_BYTE(words, x, 255 - row[x]);
}
void unpackGrays(const l_uint32* words, int width, unsigned char* row)
{
    for (int i = 0; i < width / 4; ++i) {
        const std::uint32_t darkness = htobe32(~words[i]);
        std::memcpy(row + 4 * i, &darkness, 4);
    }
    for (int x = width / 4 * 4; x < width; ++x)
        row[x] = static_cast<unsigned char>(255 - GET_DATA_BYTE(words, x));
}

// Blackens the runs; the other pixels stay.
void packRuns(const CSInterval* run, l_uint32* words)
{
    for (; !IsEndOfRuns(*run); ++run) {
        const int first = run->start / 32, last = (run->end - 1) / 32;
        const l_uint32 fromStart = ~0u >> run->start % 32, toEnd = ~0u << (31 - (run->end - 1) % 32);
        if (first == last) {
            words[first] |= fromStart & toEnd;
            continue;
        }
        words[first] |= fromStart;
        std::fill(words + first + 1, words + last, ~0u);
        words[last] |= toEnd;
    }
}

void unpackColors(const l_uint32* words, int width, unsigned char* row)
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
            packRuns(reader->GetRow(y), getRow(pix, y));
        return pix;
    }
    CPix pix = createPix(image, 8);
    const auto gray = BytesOf(ConvertToGray(image));
    for (int y = 0; y < gray->GetHeight(); ++y)
        packGrays(gray->Row(y), gray->GetWidth(), getRow(pix, y));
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
        depth == 8 ? unpackGrays(words, info.Width, image->Row(y)) : unpackColors(words, info.Width, image->Row(y));
    }
    return image;
}

}
