#include "Platform/Image/Src/FileFaults.h"

#include "Platform/Image/Src/Jpeg.h"

#include <algorithm>
#include <cstdint>
#include <cstdlib>
#include <cstring>
#include <libdeflate.h>
#include <optional>
#include <sstream>
#include <string_view>

// The decoders notice damage themselves, but too late: when they have filled the gigabytes that a damaged header asks
// for, and when libpng has complained on standard error, which nothing can keep it from. So the sides are read first, and
// PNG files are followed from part to part up to their end mark.

namespace Image {

namespace {

struct CSides {
    std::int64_t Width, Height;
};
constexpr CSides unknownSides{1, 1}; // Leptonica will tell

// The chunks after the signature: length of the data, name, data, checksum of name and data. Colour profiles, texts and
// the like are taken out: libpng prints a warning about each that it doesn't like.
std::optional<CSides> readPng(std::vector<unsigned char>& file)
{
    constexpr std::size_t signatureSize = 8, frameSize = 12, headerSize = 13;
    constexpr std::string_view headerStart("\0\0\0\x0DIHDR", 8);
    constexpr std::string_view needed[] = {"IHDR", "PLTE", "tRNS", "pHYs", "IDAT", "IEND"};
    if (file.size() < signatureSize + frameSize + headerSize ||
        std::memcmp(&file[signatureSize], headerStart.data(), headerStart.size()) != 0)
        return {};
    const unsigned char* const header = &file[signatureSize + 8];
    const CSides sides{ReadNumber(header), ReadNumber(header + 4)};

    auto end = file.begin() + signatureSize; // of what is kept
    for (std::size_t position = signatureSize; file.size() - position >= frameSize;) {
        const auto chunk = file.begin() + position;
        const std::size_t length = ReadNumber(&*chunk);
        if (length > file.size() - position - frameSize)
            return {};
        const unsigned char* const name = &chunk[4];
        if (libdeflate_crc32(0, name, 4 + length) != ReadNumber(name + 4 + length))
            return {};
        position += frameSize + length;
        const bool isLast = std::memcmp(name, "IEND", 4) == 0;
        if (std::ranges::any_of(needed, [&](auto n) { return std::memcmp(name, n.data(), 4) == 0; }))
            end = std::copy(chunk, file.begin() + position, end);
        if (isLast) {
            file.erase(end, file.end());
            return sides;
        }
    }
    return {};
}

// Numbers are stored with the lowest byte first; a negative height tells that the rows run from the top.
std::optional<CSides> readBmp(const std::vector<unsigned char>& file)
{
    std::int32_t sides[2];
    if (file.size() < 18 + sizeof sides)
        return {};
    std::memcpy(sides, &file[18], sizeof sides);
    return CSides{sides[0], std::abs(std::int64_t(sides[1]))};
}

// "P5", width and height as text, with comments from # to the end of a line. "P7" has more words than that. The pixels of
// "P1" are the digits 0 and 1, which needn't be apart; for Leptonica they must.
CSides readPnm(std::vector<unsigned char>& file)
{
    std::istringstream text(std::string(file.begin() + 2, file.begin() + std::min<std::size_t>(file.size(), 4096)));
    std::int64_t sides[2];
    for (std::int64_t& side : sides) {
        while ((text >> std::ws).peek() == '#')
            text.ignore(INT32_MAX, '\n');
        if (!(text >> side))
            return unknownSides;
    }
    if (file[1] == '1' && !text.eof()) {
        std::vector<unsigned char> spaced(file.begin(), file.begin() + 2 + text.tellg());
        for (std::size_t i = spaced.size(), end = file.size(); i < end; ++i)
            spaced.insert(spaced.end(), {' ', file[i]});
        file = std::move(spaced);
    }
    return {sides[0], sides[1]};
}

}

const char16_t* FindFileFault(std::vector<unsigned char>& file, int format)
{
    std::optional<CSides> sides = unknownSides;
    switch (format) {
    case IFF_PNG:
        sides = readPng(file);
        break;
    case IFF_BMP:
        sides = readBmp(file);
        break;
    case IFF_PNM:
        sides = readPnm(file);
    }
    if (!sides)
        return DamagedImage;
    if (const char16_t* fault = FindSidesFault(sides->Width, sides->Height))
        return fault;
    if (format == IFF_BMP || format == IFF_GIF) // Leptonica reads all to tell the sides, but only a file that is whole
        return nullptr;

    l_int32 width, height, bitsPerSample = 8, samples;
    const bool hasHeader = format == IFF_JFIF_JPEG ? ReadJpegHeader(file, width, height, samples)
                                                   : pixReadHeaderMem(file.data(), file.size(), nullptr, &width,
                                                         &height, &bitsPerSample, &samples, nullptr) == 0;
    if (!hasHeader)
        return DamagedImage;
    if (const char16_t* fault = FindSidesFault(width, height))
        return fault;
    // No format packs pages more than about 1500 to 1. What claims to is a few bytes with a damaged header.
    const std::int64_t size = std::int64_t(width) * height * (samples > 1 ? 32 : bitsPerSample) / 8;
    const std::int64_t alwaysAllowed = 256 << 20;
    return size > alwaysAllowed && size / 2000 > std::int64_t(file.size()) ? DamagedImage : nullptr;
}

const char16_t* FindSidesFault(long long width, long long height)
{
    if (width <= 0 || height <= 0)
        return u"The image has no pixels.";
    return std::max(width, height) > INT16_MAX ? u"A side of the image is longer than 32767 pixels." : nullptr;
}

std::uint32_t ReadNumber(const unsigned char* bytes)
{
    return std::uint32_t{bytes[0]} << 24 | bytes[1] << 16 | bytes[2] << 8 | bytes[3];
}

}
