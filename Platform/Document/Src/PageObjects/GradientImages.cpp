#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Document/Src/PageObjects/Gradients.h"
#include "Platform/Image/ImageServices.h"
#include "Platform/Image/PackRuns.h"
#include "Platform/Vantle/Registry.h"

namespace Velmora {

using PageObjects::CEdgeImages;

namespace {

// Which places count as edges, by the darkness of two neighbouring pixels.
struct CEdgeLimits {
    int MaxDifference; // that is still none
    int MaxDarkness;   // of both
};
constexpr CEdgeLimits clearEdges{32, 255}, paleEdges{12, 64};

// 1 where there is an edge between the two rows.
void compareRows(const unsigned char* __restrict first, const unsigned char* __restrict second, int count,
    const CEdgeLimits& limits, unsigned char* __restrict isEdge)
{
    const auto maxDifference = static_cast<unsigned char>(limits.MaxDifference);
    const auto maxDarkness = static_cast<unsigned char>(limits.MaxDarkness);
    for (int x = 0; x < count; ++x) {
        const unsigned char darker = std::max(first[x], second[x]), lighter = std::min(first[x], second[x]);
        const unsigned char difference = darker - lighter;
        isEdge[x] = (difference > maxDifference) & (darker <= maxDarkness);
    }
}

// A pixel at the page's edge lacks a neighbour and stays white.
void createEdgeImages(const Vtl::CPtr<Image::IImage>& grayImage, const CEdgeLimits& limits, CEdgeImages& images)
{
    const int width = grayImage->GetWidth(), height = grayImage->GetHeight();
    const auto gray = Vtl::CheckedCast<Image::IGrayImageReader>(grayImage->GetReader());
    const auto services = Vtl::CreateObject<Image::IImageServices>(u"Image.ImageServices");
    for (const bool isBetweenRows : {false, true}) {
        const Vtl::CPtr<Image::IImage> image =
            services->CreateBWImage(width, height, grayImage->GetInfo().HorizontalResolution);
        const auto writer = Vtl::CheckedCast<Image::IRLEImageWriter>(image->GetWriter());
        std::vector<unsigned char> isEdge(width + Image::PackBytesPadding);
        for (int y = 0; y < height; ++y) {
            if (!isBetweenRows)
                compareRows(gray->GetRow(y), gray->GetRow(y) + 2, width - 2, limits, isEdge.data() + 1);
            else if (0 < y && y < height - 1)
                compareRows(gray->GetRow(y - 1), gray->GetRow(y + 1), width, limits, isEdge.data());
            else
                std::ranges::fill(isEdge, 0);
            writer->SetRowEnd(Image::PackBytes(width, isEdge.data(), writer->GetRowBuffer()));
            writer->CloseRow();
        }
        images[isBetweenRows] = new CGradientRleImage(image);
    }
}

// Whether as much of the page as a small picture takes is neither white nor dark. The blurred edges of letters are too
// thin to count. A sample of rows will do.
bool hasPaleGround(const Vtl::CPtr<Image::IImage>& grayImage)
{
    constexpr int minDarkness = 8, step = 4, minSize = 64; // the last two in points
    const int resolution = grayImage->GetInfo().HorizontalResolution, reach = std::max(step * resolution / 72, 1);
    const auto gray = Vtl::CheckedCast<Image::IGrayImageReader>(grayImage->GetReader());
    const auto isPale = [](unsigned char darkness) {
        return static_cast<unsigned char>(darkness - minDarkness) <= paleEdges.MaxDarkness - minDarkness;
    };
    long long pixels = 0;
    for (int y = 0; y < grayImage->GetHeight(); y += reach) {
        const unsigned char* const row = gray->GetRow(y);
        int count = 0;
        for (int x = 0; x < grayImage->GetWidth() - reach; ++x)
            count += isPale(row[x]) & isPale(row[x + reach]);
        pixels += count;
    }
    const int size = minSize * resolution / 72;
    return pixels * reach >= static_cast<long long>(size) * size;
}

}

void IObjectsExtraction::CreateGradientImages(
    const Vtl::CPtr<Image::IImage>& grayImage, Vtl::CPtr<const CGradientRleImage> (&images)[2]) const
{
    createEdgeImages(grayImage, clearEdges, images);
}

void PageObjects::CreatePaleEdgeImages(const Vtl::CPtr<Image::IImage>& grayImage, CEdgeImages& images)
{
    if (hasPaleGround(grayImage))
        createEdgeImages(grayImage, paleEdges, images);
}

}
