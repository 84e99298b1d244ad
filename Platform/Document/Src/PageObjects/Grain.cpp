// Grain is told from print by its size: it changes from pixel to pixel, strokes are wider. So each pixel takes the mean
// of those around it whose own surroundings are about as dark. On paper and within strokes these are nearly all, and
// the grain goes; beside an edge they are those on the same side, and print stays as sharp as it was.

#include "Platform/Document/Src/PageObjects/Grain.h"

#include "Platform/Document/Src/PageObjects/Tones.h"
#include "Platform/Image/ImageServices.h"
#include "Platform/Vantle/Rational.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Inc/Medians.h"

#include <cmath>
#include <cstdint>

namespace Velmora::PageObjects {

namespace {

constexpr int reach = 2; // pixels on each side that are looked at

// The pixels of a page. Beyond its edges the outermost ones go on for as far as is looked.
class CPixels {
public:
    CPixels(int width, int height)
        : width(width), height(height), pixels(static_cast<size_t>(width + 2 * reach) * (height + 2 * reach))
    {
    }

    unsigned char* Row(int y) { return &pixels[static_cast<size_t>(width + 2 * reach) * (y + reach) + reach]; }

    // getRow(y, output) writes the pixels of a row.
    template<class TGetRow>
    void Fill(const TGetRow& getRow)
    {
        for (int y = 0; y < height; ++y) {
            unsigned char* const row = Row(y);
            getRow(y, row);
            std::fill_n(row - reach, reach, row[0]);
            std::fill_n(row + width, reach, row[width - 1]);
        }
        for (int i = 1; i <= reach; ++i) {
            std::copy_n(Row(0) - reach, width + 2 * reach, Row(-i) - reach);
            std::copy_n(Row(height - 1) - reach, width + 2 * reach, Row(height - 1 + i) - reach);
        }
    }

private:
    const int width, height;
    std::vector<unsigned char> pixels;
};

}

// How far each pixel of some rows differs from those around it. What changes evenly, such as the light, doesn't count.
static std::vector<int> findDifferences(int width, int height, Image::IGrayImageReader& reader)
{
    constexpr int maxRows = 32;
    std::vector<int> differences;
    const int step = height / maxRows + 1;
    for (int y = 1; y < height - 1; y += step) {
        const unsigned char *const above = reader.GetRow(y - 1), *const row = reader.GetRow(y),
                                   *const below = reader.GetRow(y + 1);
        for (int x = 1; x < width - 1; ++x)
            differences.push_back(std::abs(above[x - 1] + above[x + 1] + below[x - 1] + below[x + 1] + 4 * row[x] -
                                           2 * (above[x] + below[x] + row[x - 1] + row[x + 1])));
    }
    return differences;
}

// The standard deviation of the pixels where the page is even, as most of it is.
static double findDeviation(std::vector<int>& differences)
{
    constexpr double weights = 6, medianOfNormal = 0.6745; // root of the sum of squared weights; in deviations
    return std::max(FindMedian(differences), 0) / weights / medianOfNormal;
}

bool IsGrain(int toneStep)
{
    constexpr int leastStep = 24, greatestStep = 60; // less passes for even paper; more is a drawing in a few tones
    return leastStep <= toneStep && toneStep <= greatestStep;
}

// Where few grays are left, paper whose own tone lies between two of them shows both. That is the deviation of its
// pixels, for the mean of all tones. Paper that is close to one of the grays is even and would hide it, so only the
// places that aren't tell whether it still flickers: a page that was blurred since does no longer.
static double findGrainOfSteps(int step, std::vector<int>& differences)
{
    constexpr int rounding = 3; // two deviations of what it adds to a difference
    const double grain = step / std::sqrt(6);
    std::erase_if(differences, [](int difference) { return difference <= rounding; });
    return findDeviation(differences) < grain / 5 ? 0 : grain; // resizing leaves over a third, blurring next to nothing
}

// Of each pixel and its eight neighbours; the nearer, the more they count.
static void findMeans(
    const unsigned char* above, const unsigned char* row, const unsigned char* below, int width, unsigned char* means)
{
    for (int x = 0; x < width; ++x)
        means[x] =
            static_cast<unsigned char>((above[x - 1] + above[x + 1] + below[x - 1] + below[x + 1] +
                                           2 * (above[x] + below[x] + row[x - 1] + row[x + 1]) + 4 * row[x] + 8) /
                                       16);
}

// Adds the pixels whose means differ from the given ones by no more than the limit.
static void addAlike(const unsigned char* __restrict means, const unsigned char* __restrict otherMeans,
    const unsigned char* __restrict pixels, int width, unsigned char limit, std::uint16_t* __restrict sums,
    unsigned char* __restrict counts)
{
    for (int x = 0; x < width; ++x) {
        const unsigned char difference = std::max(means[x], otherMeans[x]) - std::min(means[x], otherMeans[x]);
        const unsigned char mask = difference <= limit ? 255 : 0;
        sums[x] += static_cast<unsigned char>(pixels[x] & mask);
        counts[x] -= mask;
    }
}

Vtl::CPtr<Image::IImage> SmoothGrain(const Vtl::CPtr<Image::IImage>& gray)
{
    constexpr double leastGrain = 2;      // less does no harm
    constexpr double maxDifference = 1.2; // of two means, in deviations of a pixel; grain makes 19 in 20 differ by less
    const int width = gray->GetWidth(), height = gray->GetHeight();
    const auto reader = Vtl::CheckedCast<Image::IGrayImageReader>(gray->GetReader());
    std::vector<int> differences = findDifferences(width, height, *reader);
    double grain = findDeviation(differences);
    if (const int step = FindToneStep(*gray); IsGrain(step))
        grain = std::max(grain, findGrainOfSteps(step, differences));
    if (grain < leastGrain)
        return gray;

    CPixels pixels(width, height), means(width, height);
    pixels.Fill([&](int y, unsigned char* output) { std::copy_n(reader->GetRow(y), width, output); });
    means.Fill([&](int y, unsigned char* output) {
        findMeans(pixels.Row(y - 1), pixels.Row(y), pixels.Row(y + 1), width, output);
    });

    const auto limit = static_cast<unsigned char>(std::min(Vtl::Round(maxDifference * grain), 255));
    const auto result = Vtl::CreateObject<Image::IImageServices>(u"Image.ImageServices")
                            ->CreateGrayImage(width, height, gray->GetInfo().HorizontalResolution, 0);
    const auto writer = Vtl::CheckedCast<Image::IGrayImageWriter>(result->GetWriter());
    std::vector<std::uint16_t> sums(width);
    std::vector<unsigned char> counts(width);
    for (int y = 0; y < height; ++y) {
        std::ranges::fill(sums, 0);
        std::ranges::fill(counts, 0);
        for (int near = y - reach; near <= y + reach; ++near)
            for (int shift = -reach; shift <= reach; ++shift)
                addAlike(means.Row(y), means.Row(near) + shift, pixels.Row(near) + shift, width, limit, sums.data(),
                    counts.data());
        unsigned char* const output = writer->GetWritableRow(y);
        for (int x = 0; x < width; ++x)
            output[x] = static_cast<unsigned char>(static_cast<float>(sums[x]) / static_cast<float>(counts[x]) + 0.5f);
    }
    return result;
}

}
