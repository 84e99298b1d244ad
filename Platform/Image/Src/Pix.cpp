#include "Platform/Image/Pix.h"

#include "Platform/Image/PackRuns.h"
#include "Platform/Image/Src/ColorConversion.h"
#include "Platform/Image/Src/Images.h"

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

// From red, green, blue and 8 bits of no use to blue, green, red. Writes one byte too many.
void unpackColors(const l_uint32* words, int width, unsigned char* row)
{
    static_assert(L_RED_SHIFT == 24 && L_GREEN_SHIFT == 16 && L_BLUE_SHIFT == 8);
    const auto unpack = [&](int x) {
        const std::uint32_t color = htole32(words[x] >> 8);
        std::memcpy(row + 3 * x, &color, 4);
    };
    int x = 0;
    for (; x + 8 <= width; x += 8)
        for (int i = 0; i < 8; ++i) // unrolled
            unpack(x + i);
    for (; x < width; ++x)
        unpack(x);
}

// The same numbers as GetLuminance gives: they are whole and below 2^24, so floats hold them exactly, and floats are
// what every processor multiplies many of at a time.
void unpackDarkness(const l_uint32* __restrict words, int width, unsigned char* __restrict row)
{
    const auto channel = [](l_uint32 word, int shift) {
        return static_cast<float>(static_cast<int>(word >> shift & 0xFF));
    };
    for (int x = 0; x < width; ++x) {
        const float sum = 9798 * channel(words[x], L_RED_SHIFT) + 19235 * channel(words[x], L_GREEN_SHIFT) +
                          3735 * channel(words[x], L_BLUE_SHIFT) + (1 << 14);
        row[x] = static_cast<unsigned char>(255 - static_cast<int>(sum * (1.f / (1 << 15))));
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

Vtl::CPtr<IImage> CreateImage(CPix pix, int horizontalResolution, int verticalResolution)
{
    const CImageInfo info{pixGetWidth(pix.get()), pixGetHeight(pix.get()), horizontalResolution, verticalResolution};
    const int depth = pixGetDepth(pix.get()), wordsInRow = pixGetWpl(pix.get());
    if (depth == 1)
        return CreateBWImage(info, [&](int y, CSInterval* output) {
            return PackBits(
                info.Width, [row = getRow(pix, y)](int i) { return row[i]; }, output);
        });

    // The rows stay where they are, and behind a row of colours there is room for one of grays.
    Vtl::CheckInternal(depth == 8 || depth == 32);
    l_uint32* const words = pixExtractData(pix.get());
    CPixels pixels{{reinterpret_cast<unsigned char*>(words), lept_free}, 0, 4 * static_cast<std::size_t>(wordsInRow)};
    const int colorsSize = depth == 8 ? 0 : 3 * info.Width;
    std::vector<unsigned char> row(colorsSize + info.Width);
    for (int y = 0; y < info.Height; ++y) {
        l_uint32* const rowWords = words + static_cast<std::size_t>(y) * wordsInRow;
        if (depth == 8) {
            unpackGrays(rowWords, info.Width, row.data());
        } else {
            unpackColors(rowWords, info.Width, row.data());
            unpackDarkness(rowWords, info.Width, row.data() + colorsSize);
        }
        std::memcpy(rowWords, row.data(), row.size());
    }
    if (depth == 8)
        return CreateImage(IT_Gray, info, pixels);
    const Vtl::CPtr<IImage> image = CreateImage(IT_Color, info, pixels);
    pixels.Offset = colorsSize;
    BytesOf(image)->KeepGray(CreateImage(IT_Gray, info, pixels));
    return image;
}

}
