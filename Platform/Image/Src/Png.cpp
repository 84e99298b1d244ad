// Pages are mostly white, and zlib copies long runs byte by byte. So another library unpacks them, all rows at once.

#include "Platform/Image/Src/Png.h"

#include "Platform/Image/Src/FileFaults.h"

#include <array>
#include <cstdlib>
#include <cstring>
#include <libdeflate.h>
#include <memory>
#include <string_view>

namespace Image {

namespace {

struct CPng {
    int Width = 0, Height = 0, BitsPerPixel = 0;      // 1, 8 or 24; 0: of another kind
    std::array<std::uint32_t, 2> PixelsPerMeter = {}; // 0: not known
    std::vector<unsigned char> Packed = {};
};

CPng parse(const std::vector<unsigned char>& file)
{
    constexpr std::size_t signatureSize = 8, frameSize = 12; // that of a chunk: length, name, checksum
    const unsigned char* const header = &file[signatureSize + 8];
    const int depth = header[8], colors = header[9], isInterlaced = header[12];
    const bool isGray = colors == 0 && (depth == 1 || depth == 8), isColor = colors == 2 && depth == 8;
    if (isInterlaced || !(isGray || isColor))
        return {};

    CPng png{static_cast<int>(ReadNumber(header)), static_cast<int>(ReadNumber(header + 4)), isGray ? depth : 24};
    for (std::size_t position = signatureSize; position < file.size();) {
        const std::size_t length = ReadNumber(&file[position]);
        const std::string_view name(reinterpret_cast<const char*>(&file[position + 4]), 4);
        const unsigned char* const data = &file[position + 8];
        if (name == "PLTE" || name == "tRNS")
            return {};
        if (name == "IDAT")
            png.Packed.insert(png.Packed.end(), data, data + length);
        if (name == "pHYs" && length == 9 && data[8] == 1)
            png.PixelsPerMeter = {ReadNumber(data), ReadNumber(data + 4)};
        position += length + frameSize;
    }
    return png;
}

bool unpack(const std::vector<unsigned char>& packed, unsigned char* bytes, std::size_t size)
{
    const std::unique_ptr<libdeflate_decompressor, decltype(&libdeflate_free_decompressor)> decompressor(
        libdeflate_alloc_decompressor(), libdeflate_free_decompressor);
    return libdeflate_zlib_decompress(decompressor.get(), packed.data(), packed.size(), bytes, size, nullptr) ==
           LIBDEFLATE_SUCCESS;
}

// The neighbour whose value is nearest to left + above - corner; the first one on a tie.
int predict(int left, int above, int corner)
{
    const int fromLeft = std::abs(above - corner), fromAbove = std::abs(left - corner),
              fromCorner = std::abs(left + above - 2 * corner);
    return fromLeft <= fromAbove && fromLeft <= fromCorner ? left : fromAbove <= fromCorner ? above : corner;
}

// Each byte stands as its difference from what its neighbours let expect. The neighbour on the left is a whole pixel away.
// False: there is no such filter.
bool undoFilter(int filter, unsigned char* row, const unsigned char* above, int size, int pixelSize)
{
    const auto addExpected = [&](const auto& expect) {
        for (int channel = 0; channel < pixelSize; ++channel) {
            int left = 0, corner = 0;
            for (int i = channel; i < size; i += pixelSize) {
                left = row[i] = static_cast<unsigned char>(row[i] + expect(left, above[i], corner));
                corner = above[i];
            }
        }
        return true;
    };
    switch (filter) {
    case 0:
        return true;
    case 1:
        return addExpected([](int left, int, int) { return left; });
    case 2:
        for (int i = 0; i < size; ++i) // by vector instructions
            row[i] += above[i];
        return true;
    case 3:
        return addExpected([](int left, int up, int) { return (left + up) / 2; });
    case 4:
        return addExpected(predict);
    }
    return false;
}

}

CPix ReadPng(const std::vector<unsigned char>& file)
{
    const CPng png = parse(file);
    if (png.BitsPerPixel == 0)
        return nullptr;
    const int rowSize = (png.Width * png.BitsPerPixel + 7) / 8, pixelSize = (png.BitsPerPixel + 7) / 8;
    const std::size_t step = rowSize + 1, size = step * png.Height; // the filter stands before the row
    const auto bytes = std::make_unique_for_overwrite<unsigned char[]>(size);
    CPix pix(pixCreate(png.Width, png.Height, png.BitsPerPixel == 24 ? 32 : png.BitsPerPixel));
    if (!pix || !unpack(png.Packed, bytes.get(), size))
        return nullptr;

    const std::vector<unsigned char> nothing(rowSize);
    const unsigned char* above = nothing.data();
    l_uint32* words = pixGetData(pix.get());
    for (int y = 0; y < png.Height; ++y, words += pixGetWpl(pix.get())) {
        unsigned char* const row = &bytes[y * step + 1];
        if (!undoFilter(row[-1], row, above, rowSize, pixelSize))
            return nullptr;
        if (pixelSize == 3) {
            for (int x = 0; x < png.Width; ++x)
                composeRGBPixel(row[3 * x], row[3 * x + 1], row[3 * x + 2], &words[x]);
        } else {
            std::memcpy(words, row, rowSize);
        }
        above = row;
    }
    if (pixelSize != 3)
        pixEndianByteSwap(pix.get());
    if (png.BitsPerPixel == 1)
        pixInvert(pix.get(), pix.get()); // 0 is black in the file
    const auto toPixelsPerInch = [](std::uint32_t perMeter) { return static_cast<int>(perMeter / 39.37 + 0.5); };
    pixSetResolution(pix.get(), toPixelsPerInch(png.PixelsPerMeter[0]), toPixelsPerInch(png.PixelsPerMeter[1]));
    return pix;
}

}
