// Where rows of text are level, the number of black pixels changes most from one row of pixels to the next. So the page
// is tried at all whole degrees on a rough copy, and then on a finer one at ever smaller steps around the best.

#include "Platform/Document/Src/PageObjects/SkewSearch.h"

#include "Platform/Vantle/Array.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <limits>

namespace Velmora::PageObjects {

namespace {

// Neither copies nor shears the page for an angle: it only counts the pixels where they would come to lie. Strips of
// eight columns are counted at once, over all rows, which the compiler turns into vector instructions.
class CShearedPage {
public:
    explicit CShearedPage(const Image::CPix& ink);

    // The sum of the squared changes when the right end is moved down by the angle, or up by a negative one.
    float RateRows(float degrees) const;

private:
    using CBytes = Vtl::CArray<std::uint8_t>;
    using CRowCounts = Vtl::CArray<std::uint16_t>;

    CRowCounts countPixels(float degrees) const;
    void addColumns(int from, int to, int shift, CRowCounts& rows) const;

    static std::uint8_t countBits(std::uint8_t bits);

    const int width, height;
    CBytes strips;      // strip after strip a byte for each row; the highest bit is the left column
    CBytes stripCounts; // the black pixels in each of them
};

CShearedPage::CShearedPage(const Image::CPix& ink)
    : width(static_cast<int>(pixGetWidth(ink.get()))), height(static_cast<int>(pixGetHeight(ink.get())))
{
    const int stripsCount = (width + 7) / 8;
    strips.resize(static_cast<std::size_t>(stripsCount) * height);
    const l_uint32* const pixels = pixGetData(ink.get());
    const int wordsPerRow = pixGetWpl(ink.get());
    std::uint8_t* next = strips.data();
    for (int strip = 0; strip < stripsCount; ++strip) {
        for (int y = 0; y < height; ++y)
            *next++ = GET_DATA_BYTE(pixels + static_cast<std::size_t>(y) * wordsPerRow, strip);
    }
    stripCounts.resize(strips.size());
    std::ranges::transform(strips, stripCounts.begin(), countBits);
}

float CShearedPage::RateRows(float degrees) const
{
    // At the top and bottom a dark page moved up or down would make an edge of its own.
    const int margin = std::max(std::min(height / 10, width / 20) / 2, 1);
    const CRowCounts rows = countPixels(degrees);
    float sum = 0;
    for (int y = margin; y < height - margin; ++y) {
        const auto change = static_cast<float>(rows[y] - rows[y - 1]);
        sum += change * change;
    }
    return sum;
}

CShearedPage::CRowCounts CShearedPage::countPixels(float degrees) const
{
    constexpr auto radiansPerDegree = static_cast<float>(M_PI / 180);
    CRowCounts rows(height);
    if (degrees == 0) {
        addColumns(0, width, 0, rows);
        return rows;
    }
    const double radians = degrees * radiansPerDegree;
    const float columnsPerRow = 1 / std::abs(static_cast<float>(std::tan(radians)));
    int from = 0, to = static_cast<int>(columnsPerRow / 2);
    for (int shift = 0; from < width; ++shift) {
        addColumns(from, std::min(to, width), degrees > 0 ? shift : -shift, rows);
        from = to;
        to = static_cast<int>(columnsPerRow * (shift + 1.5) + 0.5);
    }
    return rows;
}

void CShearedPage::addColumns(int from, int to, int shift, CRowCounts& rows) const
{
    const int top = std::max(0, -shift), bottom = std::min(height, height - shift);
    for (int left = from / 8 * 8; left < to; left += 8) {
        const auto add = [&, target = rows.data() + shift](const CBytes& source, const auto& count) {
            const std::uint8_t* const strip = source.data() + static_cast<std::size_t>(left / 8) * height;
            for (int y = top; y < bottom; ++y)
                target[y] += count(strip[y]);
        };
        if (from <= left && left + 8 <= to) {
            add(stripCounts, std::identity());
        } else {
            const int columns = 0xFF >> std::max(0, from - left) & 0xFF << std::max(0, left + 8 - to);
            add(strips, [columns](std::uint8_t bits) { return countBits(bits & columns); });
        }
    }
}

std::uint8_t CShearedPage::countBits(std::uint8_t bits)
{
    const int pairs = bits - (bits >> 1 & 0x55), quads = (pairs & 0x33) + (pairs >> 2 & 0x33);
    return (quads + (quads >> 4)) & 0x0F;
}

// Half as wide and high; black wherever one pixel of four was. Null: nothing is left.
Image::CPix reduce(const Image::CPix& ink)
{
    return Image::CPix(pixReduceRankBinaryCascade(ink.get(), 1, 0, 0, 0));
}

bool isBlank(const Image::CPix& ink)
{
    l_int32 isWhite = 0;
    return pixZero(ink.get(), &isWhite) != 0 || isWhite;
}

}

CSkew SearchSkew(const Image::CPix& ink)
{
    constexpr int maxDegrees = 7; // the outermost only show that the best one isn't yet further out
    const Image::CPix fine = reduce(ink), rough = fine ? reduce(fine) : nullptr;
    if (!rough || isBlank(fine))
        return {};

    const CShearedPage roughPage(rough);
    int bestDegrees = -maxDegrees;
    float bestRate = roughPage.RateRows(-maxDegrees);
    for (int degrees = 1 - maxDegrees; degrees <= maxDegrees; ++degrees) {
        if (const float rate = roughPage.RateRows(degrees); rate > bestRate) {
            bestRate = rate;
            bestDegrees = degrees;
        }
    }
    if (std::abs(bestDegrees) == maxDegrees)
        return {};

    const CShearedPage page(fine);
    float worstRate = std::numeric_limits<float>::max();
    const auto rate = [&](float angle) {
        const float result = page.RateRows(angle);
        worstRate = std::min(worstRate, result);
        return result;
    };
    auto angle = static_cast<float>(bestDegrees);
    bestRate = rate(angle);
    rate(angle - 1);
    rate(angle + 1);
    constexpr float minStep = 0.01f;
    for (float step = 0.5f; step >= minStep; step /= 2) {
        const float center = angle, left = rate(center - step), right = rate(center + step);
        // Ties go to the left.
        if (left >= bestRate) {
            bestRate = left;
            angle = center - step;
        }
        if (right > bestRate) {
            bestRate = right;
            angle = center + step;
        }
    }

    // Slanting edges of a nearly black page count at all angles but the level one.
    constexpr float minBestRate = 10000, minWorstRate = 2e-6f; // the latter for each pixel in a row, squared, and row
    const auto width = static_cast<float>(pixGetWidth(fine.get())),
               height = static_cast<float>(pixGetHeight(fine.get()));
    if (std::abs(angle) > maxDegrees - 1 || bestRate < minBestRate ||
        worstRate <= minWorstRate * width * width * height)
        return {};
    return {angle, bestRate / worstRate};
}

}
