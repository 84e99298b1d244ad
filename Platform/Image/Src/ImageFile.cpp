#include "Platform/Image/Src/ImageFile.h"

#include "Platform/Image/ImageServices.h"
#include "Platform/Image/Pix.h"
#include "Platform/Image/Src/Exif.h"
#include "Platform/Image/Src/FileFaults.h"
#include "Platform/Image/Src/Jpeg.h"
#include "Platform/Image/Src/Png.h"
#include "Platform/Image/Src/Stretch.h"
#include "Platform/Vantle/Rational.h"

#include <fstream>

namespace Image {

const Vtl::CError ERR_BAD_IMAGE{u"ERR_BAD_IMAGE"};

namespace {

// Returns the reason why the file can't be read, or null. Stops at the first bytes of what isn't an image.
const char16_t* readFile(const std::filesystem::path& path, std::vector<unsigned char>& bytes, int& format)
{
    std::error_code error;
    const auto type = std::filesystem::status(path, error).type();
    if (type == std::filesystem::file_type::not_found)
        return u"There is no such file.";
    if (type == std::filesystem::file_type::directory)
        return u"This is a directory, not a file.";

    std::ifstream file(path, std::ios::binary);
    format = IFF_UNKNOWN;
    for (std::size_t size = 0; file; bytes.resize(size)) {
        bytes.resize(std::max<std::size_t>(4096, 2 * size));
        file.read(reinterpret_cast<char*>(&bytes[size]), bytes.size() - size);
        size += file.gcount();
        if (format == IFF_UNKNOWN && size > 0) {
            findFileFormatBuffer(bytes.data(), &format);
            if (format == IFF_UNKNOWN || format == IFF_PS || format == IFF_LPDF)
                return u"The file is not an image, or of an unknown format.";
        }
    }
    if (!file.eof())
        return u"The file can't be read.";
    return bytes.empty() ? u"The file is empty." : nullptr;
}

void exchangeRedAndBlue(const CPix& pix)
{
    l_uint32* const words = pixGetData(pix.get());
    std::for_each(words, words + std::size_t{1} * pixGetWpl(pix.get()) * pixGetHeight(pix.get()), [](l_uint32& word) {
        int red, green, blue;
        extractRGBValues(word, &red, &green, &blue);
        composeRGBPixel(blue, green, red, &word);
    });
}

// Null: damaged.
CPix decode(std::vector<unsigned char>& file, int format)
{
    if (format == IFF_PNG)
        return ReadPng(file);
    if (format == IFF_JFIF_JPEG)
        return ReadJpeg(file);
    const int orientation = TakeOrientation(file); // of a TIFF file: Leptonica turns some the wrong way
    CPix pix(pixReadMem(file.data(), file.size()));
    constexpr int bitsPerPixelInBmp = 28;
    if (pix && format == IFF_BMP && file[bitsPerPixelInBmp] == 32)
        exchangeRedAndBlue(pix); // Leptonica takes one for the other there
    return TurnUpright(std::move(pix), orientation);
}

// Some programs write four samples a pixel and leave the last one 0, which then would hide the whole page.
bool hasAlpha(const CPix& pix)
{
    if (pixGetSpp(pix.get()) != 4)
        return false;
    const CPix alpha(pixGetRGBComponent(pix.get(), L_ALPHA_CHANNEL));
    l_int32 isEmpty = true;
    if (alpha)
        pixZero(alpha.get(), &isEmpty);
    return !isEmpty;
}

// Leaves 1, 8 or 32 bits a pixel: black-and-white, gray or colour.
CPix simplify(CPix pix)
{
    if (pix && pixGetColormap(pix.get()))
        pix.reset(pixRemoveColormap(pix.get(), REMOVE_CMAP_BASED_ON_SRC));
    if (pix && hasAlpha(pix))
        pix.reset(pixRemoveAlpha(pix.get())); // lays it on white
    if (pix && pixGetDepth(pix.get()) != 1 && pixGetDepth(pix.get()) != 8 && pixGetDepth(pix.get()) <= 16)
        pix.reset(pixConvertTo8(pix.get(), false));
    return pix;
}

constexpr int longestPageInInches = 20;

// Programs that don't know the resolution write that of a screen, which makes a poster of a letter.
bool isOfScreen(int resolution, int longestSide)
{
    constexpr int finestScreen = 96;
    return resolution <= finestScreen && longestSide > longestPageInInches * resolution;
}

// That of most scans, unless it makes a card or a poster of the page: then the one at which it is as long as a letter.
int guessResolution(int longestSide)
{
    constexpr int usual = 300, coarsest = 96, finest = 600;
    constexpr int shortestPageInInches = 8, letterInInches = 11;
    if (longestSide >= shortestPageInInches * usual && longestSide <= longestPageInInches * usual)
        return usual;
    return std::clamp(static_cast<int>(Vtl::RoundDiv(longestSide, letterInInches)), coarsest, finest);
}

// The resolution of one axis: when it makes no sense, that of the other one, or else a guess.
int chooseResolution(int own, int other, int longestSide)
{
    const auto makesSense = [](int resolution) { return resolution >= 72 && resolution <= 9600; };
    return makesSense(own) ? own : makesSense(other) ? other : guessResolution(longestSide);
}

}

Vtl::CPtr<IImage> LoadImageFile(const std::filesystem::path& path, int resolution)
{
    const auto refuseFor = [&path](const char16_t* fault) {
        if (fault)
            Vtl::GenerateCheck(ERR_BAD_IMAGE, Vtl::FromUtf8(path.native()), fault);
    };
    std::vector<unsigned char> file;
    int format;
    refuseFor(readFile(path, file, format));
    refuseFor(FindFileFault(file, format));
    CPix pix = simplify(decode(file, format));
    refuseFor(pix ? FindSidesFault(pixGetWidth(pix.get()), pixGetHeight(pix.get())) : DamagedImage);

    const int longestSide = std::max(pixGetWidth(pix.get()), pixGetHeight(pix.get()));
    const auto ask = [&](int inFile) {
        return resolution > 0 ? resolution : isOfScreen(inFile, longestSide) ? 0 : inFile;
    };
    const int x = ask(pixGetXRes(pix.get())), y = ask(pixGetYRes(pix.get()));
    const Vtl::CPtr<IImage> image =
        CreateImage(std::move(pix), chooseResolution(x, y, longestSide), chooseResolution(y, x, longestSide));

    // Fax machines scan fewer rows than columns to the inch: the coarser axis is stretched to the finer one.
    const CImageInfo& info = image->GetInfo();
    if (info.HorizontalResolution == info.VerticalResolution)
        return image;
    const int finer = std::max(info.HorizontalResolution, info.VerticalResolution);
    const long long width = Vtl::RoundDiv(1LL * info.Width * finer, info.HorizontalResolution);
    const long long height = Vtl::RoundDiv(1LL * info.Height * finer, info.VerticalResolution);
    refuseFor(FindSidesFault(width, height));
    return StretchImage(image, {static_cast<int>(width), static_cast<int>(height), finer, finer});
}

}
