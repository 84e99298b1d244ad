/*
 * Makes a small map of darkness from a page, and measures how coarse the tones of a gray image
 * are. ReadTones chooses by image type: readGray has a gray page shrunk by the stretch
 * transformer, while readInk counts ink pixels in squares, and the caller's converter goes along
 * on both ways. FindToneStep is independent of that map: countTones samples the image into a
 * histogram, and findStepOfPaper gets a say only when tones next to each other occur.
 */
#include "Platform/Document/Src/PageObjects/Tones.h"

#include "Platform/Image/RunList.h"
#include "Platform/Image/Transformers.h"
#include "Platform/Vantle/Registry.h"

#include <algorithm>
#include <array>
#include <numeric>

namespace Velmora::PageObjects {

static constexpr int resolution = 75;

static CTones readGray(
    const Vtl::CPtr<Image::IImage>& gray, const Vtl::CPtr<Image::ICompoundCoordinatesConverter>& converter)
{
    // A page of 75 dpi or less is taken as it is, and the converter then stays untouched.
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
    // Rounded to whole pixels, and never 0: 300 dpi gives 4, 200 gives 3, and 100 gives 1, so the
    // result is only near 75 dpi.
    const int side = std::max(1, (blackWhite.GetInfo().HorizontalResolution + resolution / 2) / resolution);
    // Pixels at the right and bottom that fill no whole square are dropped.
    const int width = blackWhite.GetWidth() / side, height = blackWhite.GetHeight() / side;
    CTones tones{width, height, std::vector<unsigned char>(static_cast<size_t>(width) * height)};
    const auto reader = Vtl::CheckedCast<Image::IRLEImageReader>(blackWhite.GetReader());
    // Indexed by the count of ink pixels: with a side of 4, 8 of 16 give 127 and all 16 give 255.
    std::vector<unsigned char> darkness; // by how much of a square is ink
    for (int ink = 0; ink <= side * side; ++ink)
        darkness.push_back(static_cast<unsigned char>(255 * ink / (side * side)));
    std::vector<int> squares(blackWhite.GetWidth()); // that each pixel of a row lies in
    for (int x = 0; x < std::ssize(squares); ++x)
        squares[x] = x / side;
    // Runs can reach into the leftover, whose pixels have the square number width, hence one
    // counter more.
    std::vector<int> inks(width + 1); // and what is left over at the right
    for (int y = 0; y < height; ++y) {
        bool hasInk = false;
        for (int row = y * side; row < (y + 1) * side; ++row) {
            const CSInterval* run = reader->GetRow(row);
            hasInk = hasInk || !Image::IsEndOfRuns(*run);
            for (; !Image::IsEndOfRuns(*run); ++run) {
                const int first = squares[run->start], last = squares[run->end - 1];
                // Counts every square before the last as full, then corrects both ends. With a
                // side of 4, a run from 2 to 9 adds 4 and 4, takes 2 off the first and adds 1 to
                // the last: 2 + 4 + 1 = 7 pixels. It also holds when first and last are the same
                // square.
                for (int square = first; square < last; ++square)
                    inks[square] += side;
                inks[first] -= run->start - first * side;
                inks[last] += run->end - last * side;
            }
            reader->ReleaseRow(row);
        }
        // The pixels were created as 0 and the counters are still 0, so there is nothing to write
        // or reset.
        if (!hasInk)
            continue;
        unsigned char* const pixels = tones.Pixels.data() + static_cast<size_t>(y) * width;
        // The counter of the leftover is not written, but it must be cleared with the others.
        std::transform(inks.begin(), inks.end() - 1, pixels, [&](int ink) { return darkness[ink]; });
        std::ranges::fill(inks, 0);
    }
    // Without the leftover the scale is exactly side in both directions; the full page size would
    // shift positions slightly.
    const Vtl::CSize size{width, height}, covered{width * side, height * side};
    converter->Add(Vtl::CreateObject<Image::ICoordinatesConvertersCreator>(u"Image.CoordinatesConvertersCreator")
                       ->CreateStretch(size, covered));
    return tones;
}

CTones CTones::Transpose() const
{
    CTones result{Height, Width, std::vector<unsigned char>(Pixels.size())};
    for (int y = 0; y < Height; ++y) {
        const unsigned char* const row = Row(y);
        // Row y becomes column y: the target starts at y and moves down by one row of the result,
        // which is Height pixels wide.
        unsigned char* pixel = result.Pixels.data() + y;
        for (int x = 0; x < Width; ++x, pixel += Height)
            *pixel = row[x];
    }
    return result;
}

CTones ReadTones(const Vtl::CPtr<Image::IImage>& page, const Vtl::CPtr<Image::ICompoundCoordinatesConverter>& converter)
{
    // Any type but gray goes to readInk, which needs a reader of runs.
    return page->GetType() == Image::IT_Gray ? readGray(page, converter) : readInk(*page, converter);
}

static std::array<int, 256> countTones(Image::IImage& gray)
{
    constexpr int maxRows = 64;
    const auto reader = Vtl::CheckedCast<Image::IGrayImageReader>(gray.GetReader());
    std::array<int, 256> counts{};
    // Rounded up, so at most 64 rows are read, starting half a step down: of 1000 rows every 16th
    // from row 8 on. Up to 64 rows are all read.
    const int step = (gray.GetHeight() + maxRows - 1) / maxRows;
    for (int y = step / 2; y < gray.GetHeight(); y += step) {
        const unsigned char* const row = reader->GetRow(y);
        for (int x = 0; x < gray.GetWidth(); ++x)
            ++counts[row[x]];
    }
    return counts;
}

// A page that was resized or turned after it was kept in few grays has all others, too. But where its paper shows two
// of them, both still stand out, and much of it lies between them. Between the tones of a tinted page there is little.
static int findStepOfPaper(const std::array<int, 256>& counts)
{
    constexpr int leastStep = 8, greatestStep = 60, softness = 2; // of a tone that stands out
    // Tones beyond either end count as absent, so a peak near 0 or 255 can be tested like the
    // others.
    const auto countAt = [&](int tone) { return tone < 0 || tone > 255 ? 0 : counts[tone]; };
    const auto standsOut = [&](int tone) {
        int around = 0;
        for (const int distance : {softness + 1, softness + 2})
            around = std::max({around, countAt(tone - distance), countAt(tone + distance)});
        // A peak must have over one and a half times the count of each tone 3 or 4 away. Those 1
        // or 2 away are ignored, since a softened peak spreads to them.
        return 2 * countAt(tone) > 3 * around;
    };
    const int paper = static_cast<int>(std::ranges::max_element(counts) - counts.begin());
    const int all = std::accumulate(counts.begin(), counts.end(), 0);
    if (paper == 0 || !standsOut(paper)) // white paper is even
        return 0;
    // From near to far on both sides, the first tone that has at least one in 250 of the pixels
    // and stands out decides, even if the answer is then 0.
    for (int step = leastStep; step <= greatestStep; ++step)
        for (const int tone : {paper - step, paper + step}) {
            if (250 * countAt(tone) < all || !standsOut(tone))
                continue;
            const auto [first, last] = std::minmax(paper, tone);
            // Leaves out both peaks with their soft flanks: for paper 20 and tone 37 it sums 23 to
            // 34.
            const int between =
                std::accumulate(counts.begin() + first + softness + 1, counts.begin() + last - softness, 0);
            return between >= countAt(tone) ? step : 0;
        }
    return 0;
}

int FindToneStep(Image::IImage& gray)
{
    const std::array<int, 256> counts = countTones(gray);
    int least = 0;
    // Only neighbours among the tones that occur are compared: 0, 17 and 51 give 17. A single tone
    // leaves 0.
    for (int tone = 0, last = -1; tone < 256; ++tone) {
        if (counts[tone] == 0)
            continue;
        if (last >= 0)
            least = least == 0 ? tone - last : std::min(least, tone - last);
        last = tone;
    }
    // A difference of 1 can come from resizing, so the paper is asked; if it shows no step, the 1
    // stands.
    return least == 1 ? std::max(least, findStepOfPaper(counts)) : least;
}

}
