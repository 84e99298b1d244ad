#include "Platform/Document/Src/PageObjects/Tones.h"

#include "Platform/Image/RunList.h"
#include "Platform/Image/Transformers.h"
#include "Platform/Vantle/Registry.h"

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
    CTones tones{blackWhite.GetWidth() / side, blackWhite.GetHeight() / side, {}};
    const auto reader = Vtl::CheckedCast<Image::IRLEImageReader>(blackWhite.GetReader());
    std::vector<int> inks(tones.Width + 1); // and what is left over at the right
    for (int y = 0; y < tones.Height * side; ++y) {
        for (const CSInterval* run = reader->GetRow(y); !Image::IsEndOfRuns(*run); ++run) {
            for (int x = run->start, end; x < run->end; x = end) {
                const int square = std::min(x / side, tones.Width);
                end = square < tones.Width ? std::min<int>((square + 1) * side, run->end) : run->end;
                inks[square] += end - x;
            }
        }
        reader->ReleaseRow(y);
        if ((y + 1) % side != 0)
            continue;
        for (int x = 0; x < tones.Width; ++x)
            tones.Pixels.push_back(static_cast<unsigned char>(255 * inks[x] / (side * side)));
        std::ranges::fill(inks, 0);
    }
    const Vtl::CSize size{tones.Width, tones.Height}, covered{tones.Width * side, tones.Height * side};
    converter->Add(Vtl::CreateObject<Image::ICoordinatesConvertersCreator>(u"Image.CoordinatesConvertersCreator")
                       ->CreateStretch(size, covered));
    return tones;
}

CTones CTones::Transpose() const
{
    CTones result{Height, Width, std::vector<unsigned char>(Pixels.size())};
    for (int y = 0; y < Height; ++y)
        for (int x = 0; x < Width; ++x)
            result.Pixels[static_cast<size_t>(x) * Height + y] = Row(y)[x];
    return result;
}

CTones ReadTones(const Vtl::CPtr<Image::IImage>& page, const Vtl::CPtr<Image::ICompoundCoordinatesConverter>& converter)
{
    return page->GetType() == Image::IT_Gray ? readGray(page, converter) : readInk(*page, converter);
}

}
