#include "Platform/Document/Src/PageObjects/Tones.h"

#include "Platform/Image/RunList.h"
#include "Platform/Image/Transformers.h"
#include "Platform/Vantle/Registry.h"

#include <bitset>

namespace Velmora::PageObjects {

static constexpr int resolution = 75;

static CTones readGray(
    const Vtl::CPtr<Image::IImage>& gray, const Vtl::CPtr<Image::ICompoundCoordinatesConverter>& converter)
{
    Vtl::CPtr<Image::IImage> small = gray;
    const Image::CImageInfo& info = gray->GetInfo();
    if (info.HorizontalResolution > resolution) {
        const auto params = Vtl::CreateObject<Image::IStretchParams>(u"Image.StretchParams");
        params->Factor = Vtl::rational(resolution, info.HorizontalResolution);
        params->HorizontalResolution = params->VerticalResolution = resolution;
        Vtl::CreateObject<Image::IImageTransformer>(u"Image.StretchTransformer")
            ->Transform(small, gray, params, converter);
    }
    CTones tones{small->GetWidth(), small->GetHeight(), {}};
    const auto reader = Vtl::CheckedCast<Image::IGrayImageReader>(small->GetReader());
    for (int y = 0; y < tones.Height; ++y)
        tones.Pixels.insert(tones.Pixels.end(), reader->GetRow(y), reader->GetRow(y) + tones.Width);
    return tones;
}

static CTones readInk(Image::IImage& blackWhite, const Vtl::CPtr<Image::ICompoundCoordinatesConverter>& converter)
{
    const int side = std::max(1, (blackWhite.GetInfo().HorizontalResolution + resolution / 2) / resolution);
    const int width = blackWhite.GetWidth() / side, height = blackWhite.GetHeight() / side;
    CTones tones{width, height, std::vector<unsigned char>(static_cast<size_t>(width) * height)};
    const auto reader = Vtl::CheckedCast<Image::IRLEImageReader>(blackWhite.GetReader());
    std::vector<unsigned char> darkness; // by how much of a square is ink
    for (int ink = 0; ink <= side * side; ++ink)
        darkness.push_back(static_cast<unsigned char>(255 * ink / (side * side)));
    std::vector<int> squares(blackWhite.GetWidth()); // that each pixel of a row lies in
    for (int x = 0; x < std::ssize(squares); ++x)
        squares[x] = x / side;
    std::vector<int> inks(width + 1); // and what is left over at the right
    for (int y = 0; y < height; ++y) {
        bool hasInk = false;
        for (int row = y * side; row < (y + 1) * side; ++row) {
            const CSInterval* run = reader->GetRow(row);
            hasInk = hasInk || !Image::IsEndOfRuns(*run);
            for (; !Image::IsEndOfRuns(*run); ++run) {
                const int first = squares[run->start], last = squares[run->end - 1];
                for (int square = first; square < last; ++square)
                    inks[square] += side;
                inks[first] -= run->start - first * side;
                inks[last] += run->end - last * side;
            }
            reader->ReleaseRow(row);
        }
        if (!hasInk)
            continue;
        unsigned char* const pixels = tones.Pixels.data() + static_cast<size_t>(y) * width;
        std::transform(inks.begin(), inks.end() - 1, pixels, [&](int ink) { return darkness[ink]; });
        std::ranges::fill(inks, 0);
    }
    const Vtl::CSize size{width, height}, covered{width * side, height * side};
    converter->Add(Vtl::CreateObject<Image::ICoordinatesConvertersCreator>(u"Image.CoordinatesConvertersCreator")
                       ->CreateStretch(size, covered));
    return tones;
}

CTones CTones::Transpose() const
{
    CTones result{Height, Width, std::vector<unsigned char>(Pixels.size())};
    for (int y = 0; y < Height; ++y) {
        const unsigned char* const row = Row(y);
        unsigned char* pixel = result.Pixels.data() + y;
        for (int x = 0; x < Width; ++x, pixel += Height)
            *pixel = row[x];
    }
    return result;
}

CTones ReadTones(const Vtl::CPtr<Image::IImage>& page, const Vtl::CPtr<Image::ICompoundCoordinatesConverter>& converter)
{
    return page->GetType() == Image::IT_Gray ? readGray(page, converter) : readInk(*page, converter);
}

int FindToneStep(Image::IImage& gray)
{
    constexpr int maxRows = 64;
    const auto reader = Vtl::CheckedCast<Image::IGrayImageReader>(gray.GetReader());
    std::bitset<256> tones;
    const int step = (gray.GetHeight() + maxRows - 1) / maxRows;
    for (int y = step / 2; y < gray.GetHeight(); y += step) {
        const unsigned char* const row = reader->GetRow(y);
        for (int x = 0; x < gray.GetWidth(); ++x)
            tones.set(row[x]);
    }
    int least = 255;
    for (int tone = 0, last = -1; tone < 256; ++tone) {
        if (!tones[tone])
            continue;
        if (last >= 0)
            least = std::min(least, tone - last);
        last = tone;
    }
    return tones.count() > 1 ? least : 0;
}

}
