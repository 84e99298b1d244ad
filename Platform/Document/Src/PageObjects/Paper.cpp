// Gray paper and pale ink leave a page less contrast, and the light may change from one side to the other. What is told
// by differences of darkness, such as tinted cells, boxes and the outlines of pale drawings, would be missed there.

#include "Platform/Document/Src/PageObjects/Paper.h"

#include "Platform/Document/Src/PageObjects/Tones.h"
#include "Platform/Image/ImageServices.h"
#include "Platform/Vantle/Rational.h"
#include "Platform/Vantle/Registry.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numeric>

namespace Velmora::PageObjects {

namespace {

constexpr int cells = 20; // along each side of the page

using CCounts = std::array<int, 256>; // of pixels, by their darkness

// How dark the paper is. The light changes evenly across the page, whose sides lie at -1 and 1.
struct CPaper {
    std::array<double, 4> Terms{};

    static std::array<double, 4> GetFactors(double x, double y) { return {1, x, y, x * y}; }
    double At(double x, double y) const
    {
        const auto factors = GetFactors(x, y);
        return std::inner_product(factors.begin(), factors.end(), Terms.begin(), 0.);
    }
};

}

static double findPlace(int index, int count)
{
    return (2 * index + 1.) / count - 1;
}

// Row by row, from a sample of the page's.
static std::vector<CCounts> countTones(const Image::IImage& gray, Image::IGrayImageReader& reader)
{
    constexpr int maxRows = 256;
    const int width = gray.GetWidth(), height = gray.GetHeight();
    std::vector<CCounts> counts(cells * cells);
    for (int y = 0, step = height / maxRows + 1; y < height; y += step) {
        const unsigned char* const row = reader.GetRow(y);
        CCounts* cell = &counts[cells * (cells * y / height)];
        for (int i = 0; i < cells; ++i, ++cell)
            for (int x = width * i / cells; x < width * (i + 1) / cells; ++x)
                ++(*cell)[row[x]];
    }
    return counts;
}

static CCounts add(CCounts counts, const CCounts& others)
{
    std::ranges::transform(counts, others, counts.begin(), std::plus());
    return counts;
}

// The least that is darker than the given share of the pixels.
static int findTone(const CCounts& counts, double share)
{
    const int all = std::accumulate(counts.begin(), counts.end(), 0);
    int tone = 0;
    for (int lighter = counts[0]; lighter <= share * all && tone < 255;)
        lighter += counts[++tone];
    return tone;
}

// Much of a page may be tinted or lie under pictures: the paper is where the lighter cells agree. In each round, a cell
// counts the less the more it differed, and one that is darker less than one that is lighter.
static CPaper findPaper(const std::vector<int>& tones)
{
    constexpr int rounds = 50;
    constexpr double weightIfDarker = 0.3, leastDifference = 0.5;
    CPaper paper{{static_cast<double>(*std::ranges::min_element(tones))}};
    for (int round = 0; round < rounds; ++round) {
        for (size_t term = 0; term < paper.Terms.size(); ++term) {
            double sum = 0, weights = 0;
            for (int i = 0; i < cells * cells; ++i) {
                const double x = findPlace(i % cells, cells), y = findPlace(i / cells, cells);
                const double factor = CPaper::GetFactors(x, y)[term], difference = tones[i] - paper.At(x, y);
                const double weight = (difference > 0 ? weightIfDarker : 1 - weightIfDarker) /
                                      std::max(std::abs(difference), leastDifference);
                sum += weight * factor * difference;
                weights += weight * factor * factor;
            }
            paper.Terms[term] += sum / weights;
        }
    }
    return paper;
}

// A hundredth of the places where paper shows is ink. The outermost ones may show what lies around the sheet.
static int findInk(const std::vector<CCounts>& counts, const std::vector<int>& tones, const CPaper& paper)
{
    constexpr int margin = 2;
    constexpr double maxDifference = 6;
    CCounts onPaper{};
    for (int row = margin; row < cells - margin; ++row)
        for (int column = margin; column < cells - margin; ++column) {
            const int i = cells * row + column;
            if (std::abs(tones[i] - paper.At(findPlace(column, cells), findPlace(row, cells))) <= maxDifference)
                onPaper = add(onPaper, counts[i]);
        }
    return findTone(onPaper, 0.99);
}

// The new tones of a page, by the darkness of the paper and their own.
static std::vector<std::array<unsigned char, 256>> spreadTones(int ink)
{
    constexpr int leastContrast = 128; // a page with next to no ink isn't spread as far
    std::vector<std::array<unsigned char, 256>> spread(256);
    for (int paper = 0; paper < 256; ++paper) {
        const double factor = 255. / std::max(ink - paper, leastContrast);
        for (int tone = paper; tone < 256; ++tone)
            spread[paper][tone] = static_cast<unsigned char>(std::min(Vtl::Round(factor * (tone - paper)), 255));
    }
    return spread;
}

Vtl::CPtr<Image::IImage> WhitenPaper(const Vtl::CPtr<Image::IImage>& gray, Image::IImage& source)
{
    constexpr int leastGray = 16, mostGray = 110; // less does no harm; more is the ground of light print
    constexpr int maxStep = 8;                    // of a few grays, the grain of paper would become as strong as print
    const auto reader = Vtl::CheckedCast<Image::IGrayImageReader>(gray->GetReader());
    if (std::min(gray->GetWidth(), gray->GetHeight()) < cells)
        return gray;
    const std::vector<CCounts> counts = countTones(*gray, *reader);
    const int lightest = findTone(std::accumulate(counts.begin(), counts.end(), CCounts(), add), 0.1);
    if (lightest < leastGray || lightest > mostGray || FindToneStep(source) > maxStep)
        return gray;

    std::vector<int> tones;
    for (const CCounts& cell : counts)
        tones.push_back(findTone(cell, 0.25));
    const CPaper paper = findPaper(tones);
    const auto spread = spreadTones(findInk(counts, tones, paper));
    const int width = gray->GetWidth(), height = gray->GetHeight();
    const auto result = Vtl::CreateObject<Image::IImageServices>(u"Image.ImageServices")
                            ->CreateGrayImage(width, height, gray->GetInfo().HorizontalResolution, 0);
    const auto writer = Vtl::CheckedCast<Image::IGrayImageWriter>(result->GetWriter());
    for (int y = 0; y < height; ++y) {
        const unsigned char* const row = reader->GetRow(y);
        unsigned char* const output = writer->GetWritableRow(y);
        const double start = paper.At(-1, findPlace(y, height)), end = paper.At(1, findPlace(y, height));
        for (int x = 0; x < width; ++x) {
            const int tone = static_cast<int>(start + (end - start) * x / width + 0.5);
            output[x] = spread[std::clamp(tone, 0, 255)][row[x]];
        }
    }
    return result;
}

}
