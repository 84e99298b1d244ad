#include "Platform/Image/Src/FileFaults.h"

#include "Platform/Image/Src/Jpeg.h"
#include "Platform/Image/Src/Png.h"

#include <algorithm>
#include <cstdint>
#include <cstdlib>
#include <cstring>
#include <optional>
#include <sstream>

// The decoders notice damage themselves, but too late: when they have filled the gigabytes that a damaged header asks
// for.

namespace Image {

namespace {

// Numbers are stored with the lowest byte first; a negative height tells that the rows run from the top.
std::optional<CImageHeader> readBmpHeader(const std::vector<unsigned char>& file)
{
    constexpr int fileHeaderSize = 14, leastSize = fileHeaderSize + 40;
    std::int32_t numbers[3]; // size of this header, width, height
    if (file.size() < leastSize)
        return {};
    std::memcpy(numbers, &file[fileHeaderSize], sizeof numbers);
    const auto [size, width, height] = numbers;
    if (size < 40) // of OS/2
        return {};
    return CImageHeader{width, std::abs(std::int64_t(height))};
}

constexpr CImageHeader unknown{1, 1}; // nothing to object to

// "P5", width and height as text, with comments from # to the end of a line. "P7" has more words than that. The pixels
// of "P1" are the digits 0 and 1, which needn't be apart; for Leptonica they must.
CImageHeader readPnmHeader(std::vector<unsigned char>& file)
{
    constexpr std::size_t leastSize = 12; // Leptonica refuses shorter files
    if (file.size() < leastSize)
        file.insert(file.begin() + 2, leastSize, ' ');
    std::istringstream text(std::string(file.begin() + 2, file.begin() + std::min<std::size_t>(file.size(), 4096)));
    std::int64_t sides[2];
    for (std::int64_t& side : sides) {
        while ((text >> std::ws).peek() == '#')
            text.ignore(INT32_MAX, '\n');
        if (!(text >> side))
            return unknown;
    }
    if (file[1] == '1' && !text.eof()) {
        std::vector<unsigned char> spaced(file.begin(), file.begin() + 2 + text.tellg());
        for (std::size_t i = spaced.size(), end = file.size(); i < end; ++i)
            spaced.insert(spaced.end(), {' ', file[i]});
        file = std::move(spaced);
    }
    return {sides[0], sides[1]};
}

std::optional<CImageHeader> readHeader(std::vector<unsigned char>& file, int format)
{
    if (format == IFF_PNG)
        return ReadPngHeader(file);
    if (format == IFF_JFIF_JPEG)
        return ReadJpegHeader(file);
    if (format == IFF_BMP)
        return readBmpHeader(file);
    if (format == IFF_GIF) // Leptonica reads all of it to tell the sides, but only when it is whole
        return unknown;
    if (format == IFF_PNM)
        if (const CImageHeader header = readPnmHeader(file); FindSidesFault(header.Width, header.Height))
            return header;
    l_int32 width, height, bitsPerSample, samples;
    if (pixReadHeaderMem(file.data(), file.size(), nullptr, &width, &height, &bitsPerSample, &samples, nullptr) != 0)
        return {};
    return CImageHeader{width, height, samples > 1 ? 32 : bitsPerSample};
}

}

const char16_t* FindFileFault(std::vector<unsigned char>& file, int format)
{
    const std::optional<CImageHeader> header = readHeader(file, format);
    if (!header)
        return DamagedImage;
    if (const char16_t* fault = FindSidesFault(header->Width, header->Height))
        return fault;
    // No format packs pages more than about 1500 to 1. What claims to is a few bytes with a damaged header.
    const long long size = header->Width * header->Height * header->BitsPerPixel / 8, alwaysAllowed = 256 << 20;
    return size > alwaysAllowed && size / 2000 > static_cast<long long>(file.size()) ? DamagedImage : nullptr;
}

const char16_t* FindSidesFault(long long width, long long height)
{
    if (width <= 0 || height <= 0)
        return u"The image has no pixels.";
    return std::max(width, height) > INT16_MAX ? u"A side of the image is longer than 32767 pixels." : nullptr;
}

}
