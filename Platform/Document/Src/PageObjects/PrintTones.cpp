#include "Platform/Document/Src/PageObjects/PrintTones.h"

#include "Platform/Document/Src/PageObjects/Grain.h"
#include "Platform/Document/Src/PageObjects/Tones.h"

#include <numeric>

namespace Velmora::PageObjects {

CPrintTones::CPrintTones(const Vtl::CPtr<Image::IImage>& gray, bool isLightInk)
    : page(Image::GetImageRect(*gray)),
      reader(Vtl::CheckedCast<Image::IGrayImageReader>(gray->GetReader())),
      isLightInk(isLightInk)
{
    // Paper whose tone lies between two grays shows both, unless it was smoothed or blurred.
    if (const int step = FindToneStep(*gray); !isLightInk && !IsGrain(step))
        minSpread = std::max(minSpread, step + 1);
}

// The tone below which that share of the pixels lies.
static int findQuantile(const std::array<int, 256>& counts, double share, int all)
{
    int tone = 0;
    for (int below = counts[0]; below < share * all; below += counts[tone])
        ++tone;
    return tone;
}

// The most pixels whose tones differ by less than the spread, from a tone on.
static int countEven(const std::array<int, 256>& counts, int from, int spread)
{
    int even = 0, most = 0;
    for (int tone = from; tone < 256; ++tone) {
        even += counts[tone] - (tone - spread >= from ? counts[tone - spread] : 0);
        most = std::max(most, even);
    }
    return most;
}

std::array<int, 256> CPrintTones::countTones(const Vtl::CRect& place, int maxRows) const
{
    std::array<int, 256> counts{};
    const int step = (place.Height() + maxRows - 1) / maxRows;
    for (int y = place.top + step / 2; y < place.bottom; y += step) {
        const unsigned char* const row = reader->GetRow(y);
        for (int x = place.left; x < place.right; ++x)
            ++counts[row[x]];
    }
    return counts;
}

int CPrintTones::MeasureEvenness(const CSRect& rect) const
{
    constexpr double outliers = 0.05;
    const int margin = rect.Height() / 4; // the ground around small blurred letters is larger than that between them
    Vtl::CRect place(rect);
    place.InflateRect(margin, margin);
    const std::array<int, 256> counts = countTones(place & page, /*maxRows*/ 12);
    const int all = std::accumulate(counts.begin(), counts.end(), 0);

    // Even is what varies by a fifth of the contrast.
    const int contrast = findQuantile(counts, 1 - outliers, all) - findQuantile(counts, outliers, all);
    return all > 0 ? 1000 * countEven(counts, 0, std::max(contrast / 5, minSpread)) / all : 0;
}

bool CPrintTones::HasEvenInk(const CSRect& rect) const
{
    constexpr double outliers = 0.02;
    std::array<int, 256> counts = countTones(Vtl::CRect(rect) & page, /*maxRows*/ 48);
    if (isLightInk)
        std::ranges::reverse(counts);
    const int all = std::accumulate(counts.begin(), counts.end(), 0);
    const int lightest = findQuantile(counts, outliers, all), darkest = findQuantile(counts, 1 - outliers, all);
    const int lightestInk = (lightest + darkest) / 2;
    const int ink = std::accumulate(counts.begin() + lightestInk, counts.end(), 0);
    return 3 * countEven(counts, lightestInk, std::max((darkest - lightest) / 5, minSpread)) >= 2 * ink;
}

}
