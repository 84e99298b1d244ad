#include "Platform/Document/Src/PageObjects/PrintTones.h"

#include <array>

namespace Velmora::PageObjects {

CPrintTones::CPrintTones(const Vtl::CPtr<Image::IImage>& gray)
    : page(Image::GetImageRect(*gray)), reader(Vtl::CheckedCast<Image::IGrayImageReader>(gray->GetReader()))
{
}

// The tone below which that share of the pixels lies.
static int findQuantile(const std::array<int, 256>& counts, double share, int all)
{
    int tone = 0;
    for (int below = counts[0]; below < share * all; below += counts[tone])
        ++tone;
    return tone;
}

bool CPrintTones::IsPrint(const CSRect& rect) const
{
    constexpr double minShare = 0.375, outliers = 0.05;
    constexpr int maxRows = 12, minSpread = 4;
    const int margin = rect.Height() / 4; // the ground around small blurred letters is larger than that between them
    Vtl::CRect place(rect);
    place.InflateRect(margin, margin);
    place = place & page;

    std::array<int, 256> counts{};
    int all = 0;
    const int step = (place.Height() + maxRows - 1) / maxRows;
    for (int y = place.top + step / 2; y < place.bottom; y += step) {
        const unsigned char* const row = reader->GetRow(y);
        for (int x = place.left; x < place.right; ++x)
            ++counts[row[x]];
        all += place.Width();
    }

    // Even is what varies by a fifth of the contrast.
    const int contrast = findQuantile(counts, 1 - outliers, all) - findQuantile(counts, outliers, all);
    const int spread = std::max(contrast / 5, minSpread);
    int even = 0, most = 0;
    for (int tone = 0; tone < 256; ++tone) {
        even += counts[tone] - (tone >= spread ? counts[tone - spread] : 0);
        most = std::max(most, even);
    }
    return most >= minShare * all;
}

}
