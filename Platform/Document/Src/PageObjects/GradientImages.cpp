#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Image/ImageServices.h"
#include "Platform/Image/RunList.h"
#include "Platform/Vantle/Registry.h"

#include <cstring>

namespace Velmora {

// Writes the run list of the places where the two rows differ much in darkness, moved right by `shift`. Returns its end.
static CSInterval* compareRows(
    const unsigned char* first, const unsigned char* second, int count, int shift, CSInterval* output)
{
    constexpr int maxDifference = 32;
    std::vector<unsigned char> differs(std::max(count, 0));
    for (int x = 0; x < count; ++x)
        differs[x] = std::abs(first[x] - second[x]) > maxDifference;
    const auto find = [&](bool value, int from) {
        const void* const place = from < count ? std::memchr(&differs[from], value, count - from) : nullptr;
        return place ? static_cast<int>(static_cast<const unsigned char*>(place) - differs.data()) : count;
    };
    for (int start = find(true, 0); start < count;) {
        const int end = find(false, start);
        *output++ = CSInterval(start + shift, end + shift);
        start = find(true, end);
    }
    *output++ = Image::EndOfRuns;
    return output;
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
        for (int y = 0; y < height; ++y) {
            CSInterval* const output = writer->GetRowBuffer();
            if (!isBetweenRows)
                writer->SetRowEnd(compareRows(gray->GetRow(y), gray->GetRow(y) + 2, width - 2, 1, output));
            else if (0 < y && y < height - 1)
                writer->SetRowEnd(compareRows(gray->GetRow(y - 1), gray->GetRow(y + 1), width, 0, output));
            else
                writer->SetRowEnd(compareRows(nullptr, nullptr, 0, 0, output));
            writer->CloseRow();
        }
        images[isBetweenRows] = new CGradientRleImage(image);
    }
}

}
