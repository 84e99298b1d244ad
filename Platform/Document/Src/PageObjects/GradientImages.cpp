#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Image/ImageServices.h"
#include "Platform/Image/PackRuns.h"
#include "Platform/Vantle/Registry.h"

namespace Velmora {

// 1 where the two rows differ much in darkness.
static void compareRows(const unsigned char* __restrict first, const unsigned char* __restrict second, int count,
    unsigned char* __restrict differs)
{
    constexpr int maxDifference = 32;
    for (int x = 0; x < count; ++x) {
        const unsigned char difference = std::max(first[x], second[x]) - std::min(first[x], second[x]);
        differs[x] = difference > maxDifference;
    }
}

// A pixel at the page's edge lacks a neighbour and stays white.
void IObjectsExtraction::CreateGradientImages(
    const Vtl::CPtr<Image::IImage>& grayImage, Vtl::CPtr<const CGradientRleImage> (&images)[2]) const
{
    const int width = grayImage->GetWidth(), height = grayImage->GetHeight();
    const auto gray = Vtl::CheckedCast<Image::IGrayImageReader>(grayImage->GetReader());
    const auto services = Vtl::CreateObject<Image::IImageServices>(u"Image.ImageServices");
    for (const bool isBetweenRows : {false, true}) {
        const Vtl::CPtr<Image::IImage> image =
            services->CreateBWImage(width, height, grayImage->GetInfo().HorizontalResolution);
        const auto writer = Vtl::CheckedCast<Image::IRLEImageWriter>(image->GetWriter());
        std::vector<unsigned char> differs(width + Image::PackBytesPadding);
        for (int y = 0; y < height; ++y) {
            if (!isBetweenRows)
                compareRows(gray->GetRow(y), gray->GetRow(y) + 2, width - 2, differs.data() + 1);
            else if (0 < y && y < height - 1)
                compareRows(gray->GetRow(y - 1), gray->GetRow(y + 1), width, differs.data());
            else
                std::ranges::fill(differs, 0);
            writer->SetRowEnd(Image::PackBytes(width, differs.data(), writer->GetRowBuffer()));
            writer->CloseRow();
        }
        images[isBetweenRows] = new CGradientRleImage(image);
    }
}

}
