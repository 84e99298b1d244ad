// Pages are mostly white, and zlib copies long runs byte by byte. So another library unpacks them, all rows at once.

#include "Platform/Image/Src/Png.h"

#include "Platform/Image/Src/Exif.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cstdlib>
#include <cstring>
#include <libdeflate.h>
#include <memory>
#include <string_view>

namespace Image {

namespace {

using CBytes = std::vector<unsigned char>;

struct CPng {
    int Width, Height;
    int BitsPerSample; // 1, 2, 4, 8 or 16
    bool HasPalette, HasColors, HasAlpha, IsInterlaced;
    std::array<std::uint32_t, 2> PixelsPerMeter = {}; // 0: not known
    // Palette holds three bytes for each entry. Transparent holds one opacity for each entry when
    // there is a palette, else one pixel value. Packed is the data of all IDAT chunks.
    CBytes Palette = {}, Transparent = {}, Exif = {}, Packed = {};

    int GetSamplesPerPixel() const { return (HasColors ? 3 : 1) + HasAlpha; }
    bool IsPlain() const { return !HasColors && !HasAlpha && BitsPerSample <= 8; } // a number a pixel
    int GetDepth() const { return HasColors ? 32 : std::min(BitsPerSample, 8); }   // once it is read
    // Rounded up, since a row starts on a whole byte: 10 pixels of 1 bit take (10 + 7) / 8 = 2
    // bytes. The filter byte ahead of the row is not counted.
    int GetRowSize(int width) const { return (width * GetSamplesPerPixel() * BitsPerSample + 7) / 8; }
};

// Four bytes, the highest first.
std::uint32_t readNumber(const unsigned char* bytes)
{
    // The first byte is widened before its shift; as an int it would run into the sign bit from
    // 0x80 on.
    return std::uint32_t{bytes[0]} << 24 | bytes[1] << 16 | bytes[2] << 8 | bytes[3];
}

constexpr std::size_t signatureSize = 8, frameSize = 12; // that of a chunk: length of the data, name, checksum of both

// Accepts a file only if its first chunk is IHDR with 13 bytes of data. The checksum is left to
// parse, which walks over this chunk again.
std::optional<CPng> readHeader(const CBytes& file)
{
    constexpr std::string_view start("\0\0\0\x0DIHDR", 8);
    constexpr std::size_t size = 13;
    if (file.size() < signatureSize + frameSize + size ||
        std::memcmp(&file[signatureSize], start.data(), start.size()) != 0)
        return {};
    const unsigned char* const header = &file[signatureSize + start.size()];
    const auto [width, height] = std::array{readNumber(header), readNumber(header + 4)};
    const unsigned depth = header[8], kind = header[9], interlacing = header[12];
    constexpr unsigned palette = 1, colors = 2, alpha = 4; // a kind is the sum of these
    // The table is indexed by kind and holds the sum of the depths allowed for it; 0 marks a kind
    // that does not exist. Each depth is a power of two and so its own bit: kind 2 with depth 4
    // gives 4 & 24 = 0 and is refused.
    constexpr unsigned any = 1 + 2 + 4 + 8 + 16, bytes = 8 + 16, depths[] = {any, 0, bytes, any - 16, bytes, 0, bytes};
    if (kind >= std::size(depths) || !std::has_single_bit(depth) || !(depth & depths[kind]) || header[10] != 0 ||
        header[11] != 0 || interlacing > 1 || std::max(width, height) > INT32_MAX)
        return {};
    // The kind with a palette has the colour bit set as well, but its pixels are single numbers,
    // so HasColors has to stay false for it.
    const bool hasPalette = kind & palette;
    return CPng{static_cast<int>(width), static_cast<int>(height), static_cast<int>(depth), hasPalette,
        !hasPalette && kind & colors, (kind & alpha) != 0, interlacing == 1};
}

// The chunks after the signature: length of the data, name, data, checksum of name and data.
std::optional<CPng> parse(const CBytes& file)
{
    std::optional<CPng> png = readHeader(file);
    // The position never passes the end of the file, so the subtraction can't wrap. An empty png
    // has to be tested first, because the file may then be shorter than the signature.
    for (std::size_t position = signatureSize; png && file.size() - position >= frameSize;) {
        const unsigned char* const chunk = &file[position];
        const unsigned char* const data = chunk + 8;
        const std::size_t length = readNumber(chunk);
        // The length comes from the file, so it is compared with what is left before anything is
        // read at data + length.
        if (length > file.size() - position - frameSize ||
            libdeflate_crc32(0, chunk + 4, 4 + length) != readNumber(data + length))
            return {};
        position += length + frameSize;

        const std::string_view name(reinterpret_cast<const char*>(chunk + 4), 4);
        // The packed data may be split over several chunks, which join in file order to one zlib
        // stream. For the other names a later chunk replaces an earlier one, and unknown names are
        // skipped.
        if (name == "IDAT")
            png->Packed.insert(png->Packed.end(), data, data + length);
        else if (name == "PLTE")
            png->Palette.assign(data, data + length);
        else if (name == "tRNS")
            png->Transparent.assign(data, data + length);
        else if (name == "pHYs" && length == 9 && data[8] == 1)
            png->PixelsPerMeter = {readNumber(data), readNumber(data + 4)};
        else if (name == "eXIf")
            png->Exif.assign(data, data + length);
        else if (name == "IEND")
            return png;
    }
    // Reached when the header is bad or the file ends before IEND, so a file that was cut off is
    // refused.
    return {};
}

// Without a place to report the length, libdeflate succeeds only if the output is exactly size
// bytes. So after success no byte of the buffer is left unset.
bool unpack(const CBytes& packed, unsigned char* bytes, std::size_t size)
{
    const std::unique_ptr<libdeflate_decompressor, decltype(&libdeflate_free_decompressor)> decompressor(
        libdeflate_alloc_decompressor(), libdeflate_free_decompressor);
    return libdeflate_zlib_decompress(decompressor.get(), packed.data(), packed.size(), bytes, size, nullptr) ==
           LIBDEFLATE_SUCCESS;
}

// The neighbour whose value is nearest to left + above - corner; the first one on a tie.
int predict(int left, int above, int corner)
{
    // The distances are simplified: left + above - corner lies above - corner away from left. With
    // left 10, above 20 and corner 12 the estimate is 18, the distances are 8, 2 and 6, and the
    // result is 20.
    const int fromLeft = std::abs(above - corner), fromAbove = std::abs(left - corner),
              fromCorner = std::abs(left + above - 2 * corner);
    return fromLeft <= fromAbove && fromLeft <= fromCorner ? left : fromAbove <= fromCorner ? above : corner;
}

// Each byte stands as its difference from what its neighbours let expect. The neighbour on the left is a whole pixel
// away. False: there is no such filter.
bool undoFilter(int filter, unsigned char* row, const unsigned char* above, int size, int pixelSize)
{
    // Runs through one channel after the other. Left of the row everything counts as 0. Sums wrap
    // at 256, as 250 + 10 gives 4, and the row above must already be restored.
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
        // The sum is an int, so it doesn't wrap before it is halved.
        return addExpected([](int left, int up, int) { return (left + up) / 2; });
    case 4:
        return addExpected(predict);
    }
    return false;
}

int layOnWhite(int light, int opacity)
{
    // Opacity 0 gives 255 and opacity 255 leaves the light as it is. Light 100 at opacity 51 gives
    // 255 - 155 * 51 / 255 = 224.
    return 255 - (255 - light) * opacity / 255;
}

// The bytes of the one pixel value that counts as transparent; empty: there is none.
CBytes getTransparentPixel(const CPng& png)
{
    CBytes pixel;
    const std::size_t size = 2 * png.GetSamplesPerPixel(); // always 16 bits a sample
    // Up to 8 bits a sample, only the low byte of each pair counts: 0 16 0 32 0 48 becomes 16 32
    // 48. With 16 bits both bytes stay, to be compared with the pixel as it stands in the file. A
    // chunk of another size is ignored.
    if (!png.HasPalette && !png.HasAlpha && png.Transparent.size() == size)
        for (std::size_t i = png.BitsPerSample == 16 ? 0 : 1; i < size; i += png.BitsPerSample == 16 ? 1 : 2)
            pixel.push_back(png.Transparent[i]);
    return pixel;
}

// Pixels of whole bytes: grays into bytes, colours into words.
void unpackPixels(const CPng& png, const CBytes& transparent, const unsigned char* pixel, int width, l_uint32* words)
{
    const int sampleSize = png.BitsPerSample / 8, colors = png.HasColors ? 3 : 1;
    for (int x = 0; x < width; ++x, pixel += png.GetSamplesPerPixel() * sampleSize) {
        // Samples of 16 bits are cut to their first byte, the high one. Opacity follows the
        // colours.
        int opacity = png.HasAlpha ? pixel[colors * sampleSize] : 255;
        if (!transparent.empty() && std::equal(transparent.begin(), transparent.end(), pixel))
            opacity = 0;
        const auto light = [&](int color) { return layOnWhite(pixel[color * sampleSize], opacity); };
        if (png.HasColors)
            composeRGBPixel(light(0), light(1), light(2), &words[x]);
        else
            SET_DATA_BYTE(words, x, light(0));
    }
}

// A row of bytes begins with the number of its filter. Returns the end, or null: damaged.
unsigned char* readRows(const CPng& png, const CBytes& transparent, unsigned char* row, const CPix& pix)
{
    const int width = pixGetWidth(pix.get()), height = pixGetHeight(pix.get()), rowSize = png.GetRowSize(width);
    const int pixelSize = std::max(1, png.GetSamplesPerPixel() * png.BitsPerSample / 8);
    // Stands for the row above the first one, which counts as zeros. Each pass starts anew with
    // it.
    const CBytes nothing(rowSize);
    const unsigned char* above = nothing.data();
    l_uint32* words = pixGetData(pix.get());
    for (int y = 0; y < height; ++y, words += pixGetWpl(pix.get()), row += rowSize) {
        const int filter = *row++;
        if (!undoFilter(filter, row, above, rowSize, pixelSize))
            return nullptr;
        if (png.IsPlain())
            std::memcpy(words, row, rowSize);
        else
            unpackPixels(png, transparent, row, width, words);
        // The row was restored in place, so the next one can be predicted from it.
        above = row;
    }
    // Copied rows are still in the byte order of the file, while unpackPixels has already put its
    // pixels in their place within the words.
    if (png.IsPlain())
        pixEndianByteSwap(pix.get());
    return row;
}

// What each number stands for. Grays have a palette, too, when one of them is transparent.
PIXCMAP* createPalette(const CPng& png, const CBytes& transparent)
{
    PIXCMAP* const palette = pixcmapCreate(png.BitsPerSample);
    const std::size_t count = std::size_t{1} << png.BitsPerSample;
    for (std::size_t i = 0; i < count; ++i) {
        int colors[3] = {}; // black when the file has too few
        // Grays are stretched to the full range: 2 bits give 0, 85, 170 and 255. The transparent
        // one turns white. Without a palette in the file, transparent must not be empty here.
        if (!png.HasPalette)
            std::ranges::fill(colors, i == transparent[0] ? 255 : static_cast<int>(i * 255 / (count - 1)));
        else if (3 * i + 2 < png.Palette.size())
            for (int color = 0; color < 3; ++color)
                colors[color] =
                    layOnWhite(png.Palette[3 * i + color], i < png.Transparent.size() ? png.Transparent[i] : 255);
        pixcmapAddColor(palette, colors[0], colors[1], colors[2]);
    }
    return palette;
}

// Pixels that stand together in the file: the first one, and the steps to the next.
struct CPass {
    int Left, Top, StepX, StepY;

    Vtl::CSize GetSize(const CPng& png) const
    {
        // Rounded up, and 0 if the image ends before the first pixel of the pass: with Left 4 and
        // StepX 8, width 5 gives 8 / 8 = 1 and width 4 gives 7 / 8 = 0.
        return {(png.Width - Left + StepX - 1) / StepX, (png.Height - Top + StepY - 1) / StepY};
    }
};
constexpr CPass wholeImage[] = {{0, 0, 1, 1}};
// The seven passes in the order of the file. Together they meet each pixel once.
constexpr CPass interlaced[] = {
    {0, 0, 8, 8}, {4, 0, 8, 8}, {0, 4, 4, 8}, {2, 0, 4, 4}, {0, 2, 2, 4}, {1, 0, 2, 2}, {0, 1, 1, 2}};

void spread(const CPix& part, const CPass& pass, const CPix& pix)
{
    const int width = pixGetWidth(part.get()), height = pixGetHeight(part.get());
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            l_uint32 pixel;
            pixGetPixel(part.get(), x, y, &pixel);
            pixSetPixel(pix.get(), pass.Left + x * pass.StepX, pass.Top + y * pass.StepY, pixel);
        }
}

// Null: damaged.
CPix readPasses(const CPng& png, const CBytes& transparent)
{
    const std::span<const CPass> passes = png.IsInterlaced ? std::span<const CPass>(interlaced) : wholeImage;
    std::size_t size = 0;
    // One byte more a row for the filter number: 4 rows of 10 pixels with 1 bit take 4 * (1 + 2) =
    // 12 bytes. A pass without columns has no filter bytes either.
    for (const CPass& pass : passes)
        if (const auto [width, height] = pass.GetSize(png); width > 0)
            size += std::size_t{1} * height * (1 + png.GetRowSize(width));
    const auto bytes = std::make_unique_for_overwrite<unsigned char[]>(size);
    CPix pix(pixCreate(png.Width, png.Height, png.GetDepth()));
    if (!pix || !unpack(png.Packed, bytes.get(), size))
        return nullptr;

    unsigned char* row = bytes.get();
    for (const CPass& pass : passes) {
        const auto [width, height] = pass.GetSize(png);
        if (width == 0 || height == 0)
            continue;
        // A clone shares its pixels with pix, so without interlacing the rows land there directly.
        // Otherwise each pass gets an image of its own, which spread then distributes.
        const CPix part(png.IsInterlaced ? pixCreate(width, height, png.GetDepth()) : pixClone(pix.get()));
        row = part ? readRows(png, transparent, row, part) : nullptr;
        if (!row)
            return nullptr;
        if (png.IsInterlaced)
            spread(part, pass, pix);
    }
    return pix;
}

}

// Reads nothing behind the first chunk, so a result doesn't mean that ReadPng will succeed. Width
// and height are those before any turning.
std::optional<CImageHeader> ReadPngHeader(const CBytes& file)
{
    const std::optional<CPng> png = readHeader(file);
    return png ? std::optional(CImageHeader{png->Width, png->Height, png->GetDepth()}) : std::nullopt;
}

CPix ReadPng(const CBytes& file)
{
    std::optional<CPng> png = parse(file);
    if (!png || (png->HasPalette && png->Palette.empty()))
        return nullptr;
    const CBytes transparent = getTransparentPixel(*png);
    CPix pix = readPasses(*png, transparent);
    if (!pix)
        return nullptr;
    // A palette already says which number is black, so an image of 1 bit that gets one must not be
    // inverted as well.
    if (png->IsPlain() && (png->HasPalette || !transparent.empty()))
        pixSetColormap(pix.get(), createPalette(*png, transparent));
    else if (png->GetDepth() == 1)
        pixInvert(pix.get(), pix.get()); // 0 is black in the file
    // A metre has 39.37 inches: 11811 pixels per metre give 300 per inch, and 0, not known, stays
    // 0.
    const auto toPixelsPerInch = [](std::uint32_t perMeter) { return static_cast<int>(perMeter / 39.37 + 0.5); };
    pixSetResolution(pix.get(), toPixelsPerInch(png->PixelsPerMeter[0]), toPixelsPerInch(png->PixelsPerMeter[1]));
    return TurnUpright(std::move(pix), TakeOrientation(png->Exif));
}

}
