#include "Platform/Image/Pix.h"
#include "Platform/Image/Test/Drawings.h"

#include <fstream>
#include <gtest/gtest.h>
#include <libdeflate.h>
#include <random>
#include <sys/resource.h>
#include <unistd.h>

namespace {

using namespace Image;

std::string Encode(const CPix& pix, int format)
{
    l_uint8* bytes = nullptr;
    size_t size = 0;
    EXPECT_EQ(pixWriteMem(&bytes, &size, pix.get(), format), 0);
    const std::string file(reinterpret_cast<char*>(bytes), size);
    lept_free(bytes);
    return file;
}

// Page text would do as well; noise makes every format write many bytes.
CPix CreateNoise(int width, int height, int depth)
{
    CPix pix(pixCreate(width, height, depth));
    std::mt19937 random(7);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            pixSetPixel(pix.get(), x, y, depth == 32 ? random() & 0xFFFFFF00 : random() & ((1u << depth) - 1));
    return pix;
}

Vtl::CPtr<IImage> Load(const std::filesystem::path& path, int resolution = 0)
{
    return Vtl::CreateObject<IImageServices>(u"Image.ImageServices")->LoadImage(path, resolution);
}

Vtl::CPtr<IImage> LoadBytes(const std::string& bytes, int resolution = 0)
{
    struct CFile {
        const std::string path = testing::TempDir() + "ImageFileTest" + std::to_string(getpid());
        ~CFile() { std::filesystem::remove(path); }
    } const file;
    std::ofstream(file.path, std::ios::binary) << bytes;
    return Load(file.path, resolution);
}

// Why a file is refused; empty when it isn't. Nothing may appear on standard error meanwhile.
template<class TLoad>
std::string WhyRefused(const TLoad& load)
{
    std::string reason;
    testing::internal::CaptureStderr();
    try {
        load();
    } catch (Vtl::CException* e) {
        const std::unique_ptr<Vtl::CException> exception(e);
        EXPECT_EQ(exception->Name, ERR_BAD_IMAGE.Name);
        reason = Vtl::ToUtf8(exception->Texts[1]);
    }
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "");
    return reason;
}

TEST(LoadImage, PixelsOfAnyDepth)
{
    constexpr int withAlpha = 4; // samples
    const struct {
        const char* what;
        int depth;
        std::vector<l_uint32> palette, pixels;
        int samples, format;
        TImageType type;
        std::vector<int> expected;
    } cases[] = {
        {"black-and-white", 1, {}, {0, 1}, 1, IFF_PNG, IT_BlackWhite, {0, 255}},
        {"2 bits", 2, {}, {0, 1, 3}, 1, IFF_PNG, IT_Gray, {255, 170, 0}},
        {"4 bits", 4, {}, {0, 5, 15}, 1, IFF_PNG, IT_Gray, {255, 170, 0}},
        {"8 bits", 8, {}, {0, 100, 255}, 1, IFF_PNG, IT_Gray, {255, 155, 0}},
        {"16 bits", 16, {}, {0, 0x6400, 0xFFFF}, 1, IFF_TIFF, IT_Gray, {255, 155, 0}},
        {"colour", 32, {}, {0x11223300, 0xFFFFFF00}, 3, IFF_PNG, IT_Color, {0x112233, 0xFFFFFF}},
        {"transparent black", 32, {}, {0x000000FF, 0x00000000}, withAlpha, IFF_PNG, IT_Color, {0x000000, 0xFFFFFF}},
        {"palette of colours", 8, {0xFF0000FF, 0x00FF00FF}, {0, 1}, 1, IFF_PNG, IT_Color, {0xFF0000, 0x00FF00}},
        {"palette of grays", 4, {0x101010FF, 0xF0F0F0FF, 0x404040FF}, {0, 1, 2}, 1, IFF_PNG, IT_Gray, {239, 15, 191}},
        {"palette, white first", 1, {0xFFFFFFFF, 0x000000FF}, {0, 1}, 1, IFF_PNG, IT_BlackWhite, {0, 255}},
        {"palette, black first", 1, {0x000000FF, 0xFFFFFFFF}, {0, 1}, 1, IFF_PNG, IT_BlackWhite, {255, 0}},
        {"palette of two colours", 1, {0xFFFFFFFF, 0xFF0000FF}, {0, 1}, 1, IFF_PNG, IT_Color, {0xFFFFFF, 0xFF0000}},
        {"palette with transparent black", 8, {0x000000FF, 0x00000000}, {0, 1}, 1, IFF_PNG, IT_Gray, {255, 0}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        const CPix pix(pixCreate(static_cast<int>(c.pixels.size()), 1, c.depth));
        pixSetSpp(pix.get(), c.samples);
        if (!c.palette.empty()) {
            PIXCMAP* const palette = pixcmapCreate(c.depth);
            for (const l_uint32 color : c.palette)
                pixcmapAddRGBA(palette, color >> 24, color >> 16 & 255, color >> 8 & 255, color & 255);
            pixSetColormap(pix.get(), palette);
        }
        for (size_t x = 0; x < c.pixels.size(); ++x)
            pixSetPixel(pix.get(), static_cast<int>(x), 0, c.pixels[x]);
        const auto image = LoadBytes(Encode(pix, c.format));
        EXPECT_EQ(image->GetType(), c.type);
        EXPECT_EQ(GetPixels(image), c.expected);
    }
}

TEST(LoadImage, BlackRunsOfAnyWidth)
{
    for (const int width : {1, 31, 32, 33, 64, 95}) {
        SCOPED_TRACE(width);
        const CPix pix = CreateNoise(width, 20, 1);
        std::vector<int> expected;
        for (int i = 0; i < width * 20; ++i) {
            l_uint32 isBlack;
            pixGetPixel(pix.get(), i % width, i / width, &isBlack);
            expected.push_back(isBlack ? 255 : 0);
        }
        EXPECT_EQ(GetPixels(LoadBytes(Encode(pix, IFF_TIFF_G4))), expected);
    }
}

// Numbers with the lowest byte first.
std::string Bytes(std::initializer_list<int> numbers, int size)
{
    std::string bytes;
    for (const int number : numbers)
        for (int i = 0; i < size; ++i)
            bytes += static_cast<char>(number >> 8 * i);
    return bytes;
}

// PNG files keep their numbers with the highest byte first.
std::string PngNumber(std::size_t number)
{
    return {static_cast<char>(number >> 24), static_cast<char>(number >> 16), static_cast<char>(number >> 8),
        static_cast<char>(number)};
}

std::string PngChunk(const std::string& name, const std::string& data)
{
    const std::string checked = name + data;
    return PngNumber(data.size()) + checked + PngNumber(libdeflate_crc32(0, checked.data(), checked.size()));
}

constexpr int gray = 0, colors = 2, grayWithAlpha = 4; // PNG's numbers of the kinds of pixels

struct CPng {
    int Width, Height, BitsPerSample = 8, Kind = gray, IsInterlaced = 0;
    std::vector<std::vector<unsigned char>> Rows; // each begins with the number of its filter
    std::string MoreChunks = {};
};

std::string Encode(const CPng& png)
{
    std::string pixels, packed(1000, 0);
    for (const auto& row : png.Rows)
        pixels.append(row.begin(), row.end());
    libdeflate_compressor* const compressor = libdeflate_alloc_compressor(1);
    packed.resize(libdeflate_zlib_compress(compressor, pixels.data(), pixels.size(), packed.data(), packed.size()));
    libdeflate_free_compressor(compressor);
    return "\x89PNG\r\n\x1A\n" +
           PngChunk("IHDR", PngNumber(png.Width) + PngNumber(png.Height) +
                                Bytes({png.BitsPerSample, png.Kind, 0, 0, png.IsInterlaced}, 1)) +
           png.MoreChunks + PngChunk("IDAT", packed) + PngChunk("IEND", "");
}

TEST(LoadImage, PixelsOfPng)
{
    const struct {
        const char* what;
        CPng png;
        std::vector<int> lights; // or colours
    } cases[] = {
        {"filters",
            {4, 7, 8, gray, 0,
                {{0, 10, 11, 12, 13}, {1, 10, 1, 1, 1}, {2, 5, 5, 5, 5}, {3, 0, 0, 0, 0}, {4, 1, 1, 1, 1},
                    {4, 250, 0, 0, 253}, {4, 8, 0, 0, 0}}},
            {10, 11, 12, 13, 10, 11, 12, 13, 15, 16, 17, 18, 7, 11, 14, 16, 8, 12, 15, 17, 2, 8, 12, 12, 10, 10, 12,
                12}},
        {"filters of colours", {2, 2, 8, colors, 0, {{1, 1, 2, 3, 10, 10, 10}, {4, 0, 0, 0, 1, 0, 0}}},
            {0x010203, 0x0B0C0D, 0x010203, 0x0C0C0D}},
        {"interlaced",
            {5, 5, 8, gray, 1,
                {{0, 0}, {0, 4}, {0, 20, 24}, {0, 2}, {0, 22}, {0, 10, 12, 14}, {0, 1, 3}, {0, 11, 13}, {0, 21, 23},
                    {0, 5, 6, 7, 8, 9}, {0, 15, 16, 17, 18, 19}}},
            {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20, 21, 22, 23, 24}},
        {"interlaced bits", {2, 2, 1, gray, 1, {{0, 0x80}, {0, 0}, {0, 0x40}}}, {255, 0, 0, 255}},
        {"16 bits", {2, 1, 16, gray, 0, {{1, 100, 200, 1, 100}}}, {100, 101}}, // each byte by itself
        {"colours of 16 bits", {1, 1, 16, colors, 0, {{0, 1, 9, 2, 9, 3, 9}}}, {0x010203}},
        {"half transparent black", {2, 1, 8, grayWithAlpha, 0, {{0, 0, 51, 0, 255}}}, {204, 0}},
        {"a transparent gray", {4, 1, 2, gray, 0, {{0, 0b00011011}}, PngChunk("tRNS", {0, 1})}, {0, 255, 170, 255}},
        {"a transparent colour", {2, 1, 8, colors, 0, {{0, 1, 2, 3, 1, 2, 4}}, PngChunk("tRNS", {0, 1, 0, 2, 0, 3})},
            {0xFFFFFF, 0x010204}},
    };
    for (const auto& [what, png, lights] : cases) {
        SCOPED_TRACE(what);
        std::vector<int> expected = lights;
        if (png.Kind != colors)
            for (int& light : expected)
                light = 255 - light;
        EXPECT_EQ(GetPixels(LoadBytes(Encode(png))), expected);
    }
}

// The picture shows 1 and 2 above 3 and 4 once it is held as the file says.
TEST(LoadImage, TurnedPictures)
{
    const struct {
        int orientation;
        std::vector<unsigned char> pixels;
    } cases[] = {
        {0, {1, 2, 3, 4}}, // there is no such one
        {1, {1, 2, 3, 4}},
        {2, {2, 1, 4, 3}},
        {3, {4, 3, 2, 1}},
        {4, {3, 4, 1, 2}},
        {5, {1, 3, 2, 4}},
        {6, {2, 4, 1, 3}},
        {7, {4, 2, 3, 1}},
        {8, {3, 1, 4, 2}},
        {9, {1, 2, 3, 4}},
    };
    for (const auto& [orientation, p] : cases) {
        SCOPED_TRACE(orientation);
        const std::string entry = Bytes({274, 3}, 2) + Bytes({1, orientation}, 4);
        const std::string exif = "II" + Bytes({42}, 2) + Bytes({8}, 4) + Bytes({1}, 2) + entry;
        const CPng png{2, 2, 8, gray, 0, {{0, p[0], p[1]}, {0, p[2], p[3]}}, PngChunk("eXIf", exif)};
        EXPECT_EQ(GetPixels(LoadBytes(Encode(png))), (std::vector{254, 253, 252, 251}));

        const CPix pix(pixCreate(2, 2, 32));
        for (int i = 0; i < 4; ++i)
            pixSetPixel(pix.get(), i % 2, i / 2, p[i] << L_BLUE_SHIFT);
        std::string tiff = Encode(pix, IFF_TIFF);
        tiff.replace(tiff.find(entry.substr(0, 4)), entry.size(), entry);
        EXPECT_EQ(GetPixels(LoadBytes(tiff)), (std::vector{1, 2, 3, 4}));
    }

    std::string jpeg = Encode(CreateNoise(10, 20, 8), IFF_JFIF_JPEG);
    const std::string exif =
        std::string("Exif\0\0MM\0\x2A\0\0\0\x08\0\1", 16) + std::string("\1\x12\0\3\0\0\0\1\0\6\0\0", 12);
    jpeg.insert(2, "\xFF\xE1" + std::string{0, static_cast<char>(exif.size() + 2)} + exif);
    EXPECT_EQ(LoadBytes(jpeg)->GetWidth(), 20);
}

TEST(LoadImage, PixelsAsText)
{
    const std::vector<int> expected{0, 255, 255, 0};
    for (const char* file : {"P1\n2 2\n0110\n", "P1 # a comment\n2 2\n01\n10", "P1 2 2 0 1 1 0"})
        EXPECT_EQ(GetPixels(LoadBytes(file)), expected) << file;
}

TEST(LoadImage, PixelsBecomeSquare)
{
    const struct {
        const char* what;
        int x, y, argument;
        Vtl::CSize size;
        int resolution;
    } cases[] = {
        {"as the file says", 200, 200, 0, {20, 10}, 200},
        {"as the caller says", 200, 100, 600, {20, 10}, 600},
        {"none", 0, 0, 0, {20, 10}, 96},
        {"that of a screen, not of a page", 71, 71, 0, {20, 10}, 96},
        {"more than any scanner has", 20000, 20000, 0, {20, 10}, 96},
        {"a caller who doesn't know either", 200, 200, 1, {20, 10}, 96},
        {"one axis lacks", 200, 0, 0, {20, 10}, 200},
        {"fax", 204, 98, 0, {20, 21}, 204}, // 10 * 204 / 98 = 20.8
        {"more rows than columns", 100, 200, 0, {40, 10}, 200},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        const CPix pix = CreateNoise(20, 10, 1);
        pixSetResolution(pix.get(), c.x, c.y);
        const CImageInfo info = LoadBytes(Encode(pix, IFF_BMP), c.argument)->GetInfo();
        EXPECT_EQ((Vtl::CSize{info.Width, info.Height}), c.size);
        EXPECT_EQ(info.HorizontalResolution, c.resolution);
        EXPECT_EQ(info.VerticalResolution, c.resolution);
    }
}

TEST(LoadImage, ResolutionByLength)
{
    const struct {
        const char* what;
        int length, inFile, argument, expected;
    } cases[] = {
        {"a screen's for 20 inches", 1920, 96, 0, 96},
        {"a screen's for more than any page", 1921, 96, 0, 175}, // 1921 / 11 = 174.6
        {"a screen's that the caller vouches for", 1921, 96, 96, 96},
        {"none, 8 inches at 300", 2400, 0, 0, 300},
        {"none, less than that", 2399, 0, 0, 218},
        {"none, 20 inches at 300", 6000, 0, 0, 300},
        {"none, more than that", 6001, 0, 0, 546},
        {"none, a small picture", 1000, 0, 0, 96},
        {"none, a plan", 7000, 0, 0, 600},
    };
    for (const auto& [what, length, inFile, argument, expected] : cases) {
        SCOPED_TRACE(what);
        for (const auto& [width, height] : {std::pair{length, 10}, {10, length}}) {
            const CPix pix(pixCreate(width, height, 1));
            pixSetResolution(pix.get(), inFile, inFile);
            EXPECT_EQ(LoadBytes(Encode(pix, IFF_PNG), argument)->GetInfo().HorizontalResolution, expected);
        }
    }
}

// By some programs: the fourth sample means nothing there.
TEST(LoadImage, FourthSampleZero)
{
    const std::string bmp = "BM" + Bytes({58, 0, 54, 40, 1, 1}, 4) + Bytes({1, 32}, 2) + Bytes({0, 4, 0, 0, 0, 0}, 4) +
                            Bytes({3, 2, 1, 0}, 1);
    EXPECT_EQ(GetPixels(LoadBytes(bmp)), std::vector{0x010203});

    const CPix pix(pixCreate(1, 1, 32));
    pixSetSpp(pix.get(), 4);
    pixSetPixel(pix.get(), 0, 0, 0x01020300);
    EXPECT_EQ(GetPixels(LoadBytes(Encode(pix, IFF_TIFF))), std::vector{0x010203});
}

const char* const damaged = "The image is damaged, cut off or of a rare kind.";

TEST(LoadImage, FilesCutOff)
{
    const struct {
        int format;
        std::vector<int> depths;
    } cases[] = {
        {IFF_PNG, {1, 8, 32}},
        {IFF_JFIF_JPEG, {8, 32}},
        {IFF_TIFF, {1, 8, 32}},
        {IFF_TIFF_G4, {1}},
        {IFF_TIFF_LZW, {8, 32}},
        {IFF_TIFF_JPEG, {8, 32}},
        {IFF_BMP, {1, 8, 32}},
        {IFF_PNM, {1, 8, 32}},
        {IFF_GIF, {8}},
        {IFF_WEBP, {32}},
        {IFF_JP2, {8, 32}},
    };
    for (const auto& [format, depths] : cases)
        for (const int depth : depths) {
            const std::string file = Encode(CreateNoise(100, 80, depth), format);
            for (const int percent : {10, 50, 95, 100}) {
                SCOPED_TRACE(
                    testing::Message() << "format " << format << ", " << depth << " bits, " << percent << " %");
                EXPECT_EQ(WhyRefused([&] { LoadBytes(file.substr(0, file.size() * percent / 100)); }),
                    percent < 100 ? damaged : "");
            }
        }
}

// 100 x 80 grays in four strips. Scanners write the directory first, so it survives when the pixels are cut off.
std::string CreateTiffWithDirectoryFirst()
{
    constexpr int width = 100, height = 80, strips = 4, stripSize = width * height / strips, values = 122, pixels = 200;
    std::string file = "II" + Bytes({42}, 2) + Bytes({8}, 4) + Bytes({9}, 2);
    const int entries[][4] = {{256, 4, 1, width}, {257, 4, 1, height}, {258, 4, 1, 8}, {259, 4, 1, 1}, {262, 4, 1, 1},
        {273, 4, strips, values}, {277, 4, 1, 1}, {278, 4, 1, height / strips}, {279, 4, strips, values + 4 * strips}};
    for (const auto& [tag, type, count, value] : entries)
        file += Bytes({tag, type}, 2) + Bytes({count, value}, 4);
    file += Bytes({0}, 4);
    for (int i = 0; i < strips; ++i)
        file += Bytes({pixels + i * stripSize}, 4);
    for (int i = 0; i < strips; ++i)
        file += Bytes({stripSize}, 4);
    file.resize(pixels + width * height);
    return file;
}

TEST(LoadImage, PixelsBehindTheDirectoryAreNoPartOfIt)
{
    std::string tiff = CreateTiffWithDirectoryFirst();
    const std::string pixels = Bytes({274, 3}, 2) + Bytes({1, 6}, 4); // would turn the picture
    constexpr int firstEntry = 10, firstPixel = 200, place = firstEntry + 16 * 12;
    tiff.replace(place, pixels.size(), pixels);
    const auto loaded = GetPixels(LoadBytes(tiff));
    for (int i = 0; i < std::ssize(pixels); ++i)
        EXPECT_EQ(loaded[place - firstPixel + i], 255 - static_cast<unsigned char>(pixels[i]));
}

TEST(LoadImage, UsableFiles)
{
    const std::string png = Encode(CreateNoise(10, 10, 8), IFF_PNG);
    const std::string badGamma{"\0\0\0\4gAMA\0\0\0\0\x8B\x25\x60\x4D", 16};
    const struct {
        const char* what;
        std::string file;
    } cases[] = {
        {"PNG", png},
        {"directory first", CreateTiffWithDirectoryFirst()},
        {"comments", "P2 # gray\n#\n 1 1 255 7"},
        {"a pixel", "P1 1 1 1"},
        {"3 x 3 pixels", "P4 3 3 \xA0\x40\xA0"},
        {"named sides", "P7\nWIDTH 1\nHEIGHT 1\nDEPTH 1\nMAXVAL 255\nTUPLTYPE GRAYSCALE\nENDHDR\n?"},
        {"something behind the picture", png + "more"},
        {"a part that libpng dislikes", png.substr(0, 33) + badGamma + png.substr(33)},
    };
    for (const auto& [what, file] : cases)
        EXPECT_EQ(WhyRefused([&] { LoadBytes(file); }), "") << what;
}

TEST(LoadImage, UnusableFiles)
{
    const char* const noImage = "The file is not an image, or of an unknown format.";
    const char* const noPixels = "The image has no pixels.";
    const char* const tooLong = "A side of the image is longer than 32767 pixels.";
    const std::string png = Encode(CreateNoise(10, 10, 8), IFF_PNG);
    std::string flippedBit = png;
    flippedBit[png.size() / 2] ^= 1;
    std::string lostBytes = Encode(CreateNoise(100, 80, 8), IFF_JFIF_JPEG);
    lostBytes.erase(lostBytes.size() / 2, lostBytes.size() / 4);
    const std::string tiff = CreateTiffWithDirectoryFirst();
    const CPix fax(pixCreate(10, 20000, 1));
    pixSetResolution(fax.get(), 200, 100);
    const struct {
        const char* what;
        std::string file, reason;
    } cases[] = {
        {"empty", "", "The file is empty."},
        {"text", "Dear Sir or Madam,", noImage},
        {"PDF", "%PDF-1.4 and so on", noImage},
        {"signature only", png.substr(0, 8), damaged},
        {"flipped bit", flippedBit, damaged},
        {"no header first", png.substr(0, 8) + PngChunk("tEXt", "by hand, no scanner") + png.substr(8), damaged},
        {"no such filter", Encode(CPng{1, 1, 8, gray, 0, {{5, 0}}}), damaged},
        {"no such kind of pixels", Encode(CPng{1, 1, 8, 5, 0, {{0, 0}}}), damaged},
        {"no palette", Encode(CPng{1, 1, 8, 3, 0, {{0, 0}}}), damaged},
        {"fewer rows than said", Encode(CPng{1, 3, 8, gray, 0, {{0, 0}, {0, 0}}}), damaged},
        {"a JPEG whose middle is lost, but not its end", lostBytes, damaged},
        {"two of three rows", "P4 3 3 \xA0\x40", damaged},
        {"half the strips", tiff.substr(0, tiff.size() / 2), damaged},
        {"no columns", "P5 0 10 255 ", noPixels},
        {"no rows", "P5\n# by hand\n10 0 255 ", noPixels},
        {"wide", Encode(CPix(pixCreate(32768, 1, 1)), IFF_PNG), tooLong},
        {"high", Encode(CPix(pixCreate(1, 32768, 8)), IFF_TIFF), tooLong},
        {"wide BMP", Encode(CPix(pixCreate(32768, 1, 1)), IFF_BMP), tooLong},
        {"high once its pixels are square", Encode(fax, IFF_TIFF_G4), tooLong},
    };
    for (const auto& [what, file, reason] : cases)
        EXPECT_EQ(WhyRefused([&] { LoadBytes(file); }), reason) << what;

    EXPECT_EQ(WhyRefused([] { Load("/no/such/file.png"); }), "There is no such file.");
    EXPECT_EQ(WhyRefused([] { Load("/tmp"); }), "This is a directory, not a file.");
    EXPECT_EQ(WhyRefused([] { Load("/proc/self/mem"); }), "The file can't be read."); // opens, but can't be read
}

// Changes a few bytes, or cuts the file off. The parts of PNG files get right checksums again, so that decoders see
// them.
void Damage(std::string& file, std::mt19937& random)
{
    for (int changes = 1 + random() % 4; changes > 0; --changes)
        file[random() % (random() % 2 ? file.size() : 60)] = static_cast<char>(random());
    if (random() % 4 == 0)
        file.resize(60 + random() % (file.size() - 60));
    if (!file.starts_with("\x89PNG"))
        return;
    const auto bytes = reinterpret_cast<const unsigned char*>(file.data());
    for (std::size_t i = 8; i + 12 <= file.size();) {
        const std::size_t size = 4 + (bytes[i] << 24 | bytes[i + 1] << 16 | bytes[i + 2] << 8 | bytes[i + 3]);
        if (size > file.size() - i - 8)
            return;
        file.replace(i + 4 + size, 4, PngNumber(libdeflate_crc32(0, bytes + i + 4, size)));
        i += 8 + size;
    }
}

TEST(LoadImage, FilesDamagedByLot)
{
    std::mt19937 random(1);
    for (const int format : {IFF_PNG, IFF_JFIF_JPEG, IFF_TIFF, IFF_TIFF_LZW, IFF_TIFF_ZIP, IFF_TIFF_JPEG, IFF_BMP,
             IFF_PNM, IFF_GIF, IFF_WEBP, IFF_JP2}) {
        const std::string file = Encode(CreateNoise(40, 30, format == IFF_GIF ? 8 : 32), format);
        for (int i = 0; i < 200; ++i) {
            SCOPED_TRACE(testing::Message() << "format " << format << ", file " << i);
            std::string damagedFile = file;
            Damage(damagedFile, random);
            WhyRefused([&] { LoadBytes(damagedFile); });
        }
    }
}

TEST(LoadImage, EndlessScansOfJpeg)
{
    l_uint8* bytes = nullptr;
    size_t size = 0;
    ASSERT_EQ(pixWriteMemJpeg(&bytes, &size, CreateNoise(8, 8, 8).get(), 75, /*progressive*/ 1), 0);
    const std::string endMark = "\xFF\xD9", picture(reinterpret_cast<char*>(bytes), size - endMark.size());
    lept_free(bytes);
    // In this code one bit says that a scan adds nothing to a block.
    const std::string code = std::string("\xFF\xC4\0\x14\x10\1", 6) + std::string(16, 0);
    const std::string scan("\xFF\xDA\0\x08\1\1\0\1\x3F\0\x7F", 11);
    const auto repeatScan = [&](int count) {
        std::string file = picture + code;
        for (; count > 0; --count)
            file += scan;
        return file + endMark;
    };
    EXPECT_EQ(WhyRefused([&] { LoadBytes(repeatScan(20)); }), "");
    EXPECT_EQ(WhyRefused([&] { LoadBytes(repeatScan(1000)); }), damaged);
}

TEST(LoadImage, DamagedHeaderTakesNoMemory)
{
    const auto getPeakInMB = [] {
        rusage usage;
        getrusage(RUSAGE_SELF, &usage);
        return usage.ru_maxrss / 1024;
    };
    const long before = getPeakInMB();
    std::string file = "P6 20000 20000 255 ";
    file.resize(1000);
    EXPECT_EQ(WhyRefused([&] { LoadBytes(file); }), damaged);
    EXPECT_LT(getPeakInMB(), before + 100);
}

}
