#include "Platform/Document/Src/PageObjects/Focus.h"

#include "Platform/Image/Pix.h"
#include "Platform/Vantle/Rational.h"
#include "Toolset/Inc/Medians.h"

#include <algorithm>
#include <cstdlib>
#include <vector>

namespace Velmora::PageObjects {

namespace {

// Where a row of pixels grows only darker, or only lighter.
struct CEdge {
    int Start = 0, End = 0;
    int Contrast = 0;
    int SteepestStep = 0; // between two pixels
};

}

// Those of strokes, which have another edge close by. The edges of a sheet or a picture may be soft on a sharp page.
static std::vector<CEdge> findEdgesOfStrokes(const Image::IImage& gray, Image::IGrayImageReader& reader)
{
    constexpr int maxRows = 128, leastContrast = 40;
    const int maxStroke = gray.GetInfo().HorizontalResolution / 24;
    std::vector<CEdge> edges;
    const int step = gray.GetHeight() / maxRows + 1;
    for (int y = step / 2; y < gray.GetHeight(); y += step) {
        const unsigned char* const row = reader.GetRow(y);
        int lastEnd = -maxStroke - 1;
        for (int x = 1; x < gray.GetWidth();) {
            CEdge edge{.Start = x, .End = x};
            const bool isRising = row[x] > row[x - 1];
            for (; edge.End < gray.GetWidth() && row[edge.End] != row[edge.End - 1] &&
                   (row[edge.End] > row[edge.End - 1]) == isRising;
                 ++edge.End)
                edge.SteepestStep = std::max(edge.SteepestStep, std::abs(row[edge.End] - row[edge.End - 1]));
            edge.Contrast = std::abs(row[edge.End - 1] - row[x - 1]);
            x = std::max(edge.End, x + 1);
            if (edge.Contrast < leastContrast)
                continue;
            if (edge.Start - lastEnd <= maxStroke)
                edges.push_back(edge);
            lastEnd = edge.End;
        }
    }
    return edges;
}

// How many pixels it takes from paper to ink. Small and pale strokes tell less than the others.
static double measureEdges(std::vector<CEdge> edges)
{
    constexpr size_t minEdges = 100;
    if (edges.size() < minEdges)
        return 0;
    const auto strong = edges.begin() + static_cast<std::ptrdiff_t>(edges.size() * 9 / 10);
    std::ranges::nth_element(edges, strong, {}, &CEdge::Contrast);
    const int usual = strong->Contrast;
    std::vector<double> widths;
    for (const CEdge& edge : edges)
        if (5 * edge.Contrast >= 3 * usual)
            widths.push_back(static_cast<double>(edge.Contrast) / edge.SteepestStep);
    return FindMedian(widths);
}

Vtl::CPtr<Image::IImage> SharpenBlurred(const Vtl::CPtr<Image::IImage>& gray)
{
    constexpr double widestInFocus = 3.1; // that of sharp print is below 3
    constexpr float strength = 2;
    const auto reader = Vtl::CheckedCast<Image::IGrayImageReader>(gray->GetReader());
    const double width = measureEdges(findEdgesOfStrokes(*gray, *reader));
    if (width <= widestInFocus)
        return gray;
    Image::CPix sharp(pixUnsharpMaskingGray(Image::CreatePix(gray).get(), Vtl::Round(width), strength));
    if (!sharp)
        throw std::bad_alloc();
    const int resolution = gray->GetInfo().HorizontalResolution;
    return Image::CreateImage(std::move(sharp), resolution, resolution);
}

}
