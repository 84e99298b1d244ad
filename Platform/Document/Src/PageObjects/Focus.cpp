#include "Platform/Document/Src/PageObjects/Focus.h"

#include "Platform/Image/ImageServices.h"
#include "Platform/Image/Pix.h"
#include "Platform/Vantle/Rational.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Inc/Medians.h"

#include <algorithm>
#include <cmath>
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

// The standard deviation of the paper's pixels from the means around them. At least a quarter of a page has no print.
static double measurePaper(int width, int height, Image::IGrayImageReader& pixels, Image::IGrayImageReader& means)
{
    constexpr int side = 16; // of a square
    std::vector<double> deviations;
    for (int top = 0; top + side <= height; top += 2 * side)
        for (int left = 0; left + side <= width; left += side) {
            double squares = 0;
            for (int y = top; y < top + side; ++y) {
                const unsigned char *const row = pixels.GetRow(y), *const around = means.GetRow(y);
                for (int x = left; x < left + side; ++x)
                    squares += (row[x] - around[x]) * (row[x] - around[x]);
            }
            deviations.push_back(std::sqrt(squares) / side);
        }
    if (deviations.empty())
        return 0;
    const auto quarter = deviations.begin() + std::ssize(deviations) / 4;
    std::ranges::nth_element(deviations, quarter);
    return *quarter;
}

// Whatever differs from the mean around it is made to differ more, but for the weave of the paper: it would become as
// dark as print.
static Vtl::CPtr<Image::IImage> sharpen(const Vtl::CPtr<Image::IImage>& gray, int reach)
{
    constexpr int strength = 2;
    constexpr double mostOfPaper = 3; // deviations
    const int resolution = gray->GetInfo().HorizontalResolution;
    Image::CPix blurred(pixBlockconvGray(Image::CreatePix(gray).get(), nullptr, reach, reach));
    if (!blurred)
        throw std::bad_alloc();
    const auto means = Image::CreateImage(std::move(blurred), resolution, resolution);
    const auto result = Vtl::CreateObject<Image::IImageServices>(u"Image.ImageServices")
                            ->CreateGrayImage(gray->GetWidth(), gray->GetHeight(), resolution, 0);
    const auto reader = Vtl::CheckedCast<Image::IGrayImageReader>(gray->GetReader());
    const auto meansReader = Vtl::CheckedCast<Image::IGrayImageReader>(means->GetReader());
    const auto writer = Vtl::CheckedCast<Image::IGrayImageWriter>(result->GetWriter());
    const int ofPaper =
        Vtl::Round(mostOfPaper * measurePaper(gray->GetWidth(), gray->GetHeight(), *reader, *meansReader));
    for (int y = 0; y < gray->GetHeight(); ++y) {
        const unsigned char *const pixels = reader->GetRow(y), *const around = meansReader->GetRow(y);
        unsigned char* const output = writer->GetWritableRow(y);
        for (int x = 0; x < gray->GetWidth(); ++x) {
            const int difference = pixels[x] - around[x];
            const int ofPrint = difference - std::clamp(difference, -ofPaper, ofPaper);
            output[x] = static_cast<unsigned char>(std::clamp(pixels[x] + strength * ofPrint, 0, 255));
        }
    }
    return result;
}

Vtl::CPtr<Image::IImage> SharpenBlurred(const Vtl::CPtr<Image::IImage>& gray)
{
    constexpr double widestInFocus = 3.1; // that of sharp print is below 3
    const auto reader = Vtl::CheckedCast<Image::IGrayImageReader>(gray->GetReader());
    const double width = measureEdges(findEdgesOfStrokes(*gray, *reader));
    return width <= widestInFocus ? gray : sharpen(gray, Vtl::Round(width));
}

}
