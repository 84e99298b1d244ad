// Gray paper and pale ink leave a page less contrast. What is told by differences of darkness, such as tinted cells,
// boxes and the outlines of pale drawings, would be missed there.

#include "Platform/Document/Src/PageObjects/Paper.h"

#include "Platform/Document/Src/PageObjects/Tones.h"
#include "Platform/Image/ImageServices.h"
#include "Platform/Vantle/Registry.h"

#include <algorithm>
#include <array>

namespace Velmora::PageObjects {

namespace {

struct CPrintedTones {
    int Paper = 0, Ink = 255;
};

}

// Much of a page may be tinted and little printed: a tenth of it is as light as the paper, a hundredth as dark as ink.
static CPrintedTones findPrintedTones(Image::IImage& gray)
{
    constexpr int maxRows = 256;
    const auto reader = Vtl::CheckedCast<Image::IGrayImageReader>(gray.GetReader());
    std::array<int, 256> counts{};
    int all = 0;
    for (int y = 0, step = gray.GetHeight() / maxRows + 1; y < gray.GetHeight(); y += step, all += gray.GetWidth()) {
        const unsigned char* const row = reader->GetRow(y);
        for (int x = 0; x < gray.GetWidth(); ++x)
            ++counts[row[x]];
    }
    CPrintedTones tones;
    for (int lighter = counts[0]; lighter <= all / 10 && tones.Paper < 255;)
        lighter += counts[++tones.Paper];
    for (int darker = counts[255]; darker <= all / 100 && tones.Ink > 0;)
        darker += counts[--tones.Ink];
    return tones;
}

Vtl::CPtr<Image::IImage> WhitenPaper(const Vtl::CPtr<Image::IImage>& gray, Image::IImage& source)
{
    constexpr int leastGray = 16, mostGray = 110; // less does no harm; more is the ground of light print
    constexpr int maxStep = 8;                    // of a few grays, the grain of paper would become as strong as print
    constexpr int leastContrast = 128;            // a page with next to no ink isn't spread as far
    const auto [paper, ink] = findPrintedTones(*gray);
    if (paper < leastGray || paper > mostGray || FindToneStep(source) > maxStep)
        return gray;

    const int width = gray->GetWidth(), height = gray->GetHeight(), contrast = std::max(ink - paper, leastContrast);
    std::array<unsigned char, 256> spread;
    for (int tone = 0; tone < 256; ++tone)
        spread[tone] = static_cast<unsigned char>(std::clamp(tone - paper, 0, contrast) * 255 / contrast);
    const auto reader = Vtl::CheckedCast<Image::IGrayImageReader>(gray->GetReader());
    const auto result = Vtl::CreateObject<Image::IImageServices>(u"Image.ImageServices")
                            ->CreateGrayImage(width, height, gray->GetInfo().HorizontalResolution, 0);
    const auto writer = Vtl::CheckedCast<Image::IGrayImageWriter>(result->GetWriter());
    for (int y = 0; y < height; ++y) {
        const unsigned char* const row = reader->GetRow(y);
        std::transform(row, row + width, writer->GetWritableRow(y), [&](unsigned char tone) { return spread[tone]; });
    }
    return result;
}

}
