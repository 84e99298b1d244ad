/*
 * Turns the letters of lines into numbers that tell fixed pitch from proportional type. The
 * constructor does all the measuring: it collects letter boxes word by word, from text characters
 * where the word has them and otherwise from connected components, and counts them into histograms
 * of widths, distances and centre positions. A second pass over the same words counts the good
 * distances, which need the median width of all letters. The feature methods then only read the
 * histograms, and the table at the top ties them to the feature names of the classifier.
 */
#include "Lines/MonospaceFeaturesCalculator.h"

#include "Platform/Classification/FeatureInfo.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Punctuation/Characters.h"

namespace Velmora {

namespace {

using CCalculator = CMonospaceFeaturesCalculator;

// The names are keys, and the methods tell what is really measured:
// DiffMeanDistanceAnd1Percentile, for one, is the step from the lower quartile to the median.
// Lambdas stand where a method takes a parameter, here the fractions 0.1 and 0.5 and the radii 1
// and 2.
const CFeatureRow<double, CCalculator> features[] = {
    {"DiffGoodWidthLetterDistanceAndMedianPlus2", &CCalculator::GoodDistancesPeak,
        "Number of most popular distances between \"reliable width\" letters minus close to this number distances. "
        "Larger value points to monospace column."},
    {"DiffMeanDistanceAnd1Percentile", &CCalculator::DistancesSpread,
        "Median x-distance between letters minus 1/4-symedian distance.\t"
        "For monospaced column these distances are very close"},
    {"DiffMedianDistanceAndMedianPlus2", &CCalculator::DistancesPeak,
        "Number of most popular distances minus close to this number distances"},
    {"DistanceDeviation", &CCalculator::DistancesDeviation, "Standard deviation of distances between letters"},
    {"GoodWidthLetterDistanceDeviation", &CCalculator::GoodDistancesDeviation,
        "Standard deviation of distances between letters with reliable width"},
    {"LowerPartLengthOfXProjectionsHisto01", [](const CCalculator& c) { return c.LowPartOfProjection(0.1); },
        "length of low part (lower 0.1 from maximum) of x-centers histogram.\t"
        "The projection of monospaced column consists of sharp peaks, so this value expected to be larger, than in "
        "general column. "},
    {"LowerPartLengthOfXProjectionsHisto05", [](const CCalculator& c) { return c.LowPartOfProjection(0.5); },
        "length of low part (lower 0.5 from maximum) of x-centers histogram.\t"
        "The projection of monospaced column consists of sharp peaks, so this value expected to be larger, than in "
        "general column."},
    {"PercentageGoodLettersDistanceAroundMedian", [](const CCalculator& c) { return c.GoodDistancesAroundMedian(1); },
        "Percentage of interletter distances around median distance. Larger value points to monospace column."},
    {"PercentageGoodLettersDistanceAroundMedian2", [](const CCalculator& c) { return c.GoodDistancesAroundMedian(2); },
        "Percentage of interletter distances around (radius = 2) median distance. Larger value points to monospace "
        "column."},
    {"WidthsDeviation", &CCalculator::WidthsDeviation, "Standard deviation of letter widths"},
};
// Must stay below the table: objects at namespace scope are constructed in the order of their
// definitions.
const CFeaturesRegistration registration("Monospace", features);

constexpr int projectionCellWidth = 8; // pixels

long long getTotal(const Vtl::CArray<int>& histogram)
{
    return HistogramSum(histogram, 0, histogram.Size());
}

int getMedian(const Vtl::CArray<int>& histogram)
{
    return HistogramFindQuantile(histogram, {1, 2});
}

double getRelativeDeviation(const Vtl::CArray<int>& histogram)
{
    const auto [mean, deviation] = HistogramGetMeanAndDeviation(histogram);
    // A mean of 24 pixels with a deviation of 6 gives 0.25, so sizes of print compare. The lower
    // bound of 1 avoids a division by zero for an empty histogram.
    return deviation / std::max(mean, 1.0);
}

double getPeakAtMedian(const Vtl::CArray<int>& histogram)
{
    const long long total = getTotal(histogram);
    if (total == 0)
        return 0;
    const int median = getMedian(histogram);
    std::optional<int> beside;
    // The higher of the two neighbours counts. With 20 distances, 10 of them at the median, 3 two
    // pixels below and 1 two pixels above, the peak is (10 - 3) / 20 = 0.35. It turns negative if
    // a neighbour is higher than the median's own cell.
    for (const int i : {median - 2, median + 2}) {
        if (0 <= i && i < histogram.Size())
            beside = std::max(beside.value_or(0), histogram[i]);
    }
    return beside ? static_cast<double>(histogram[median] - *beside) / total : 0;
}

// Each line counts with the width that its words fill.
int calculateMeanHeight(const CLineObjects& lines)
{
    long long sum = 0, totalWeight = 0;
    for (const auto& line : lines) {
        // At least 1, so that the total weight can't be 0. Lines of height 20 and 40 with 300 and
        // 100 pixels of words give (6000 + 4000) / 400 = 25.
        const int weight = std::max(line->GetRect().Width() - line->GetRegularSpacesSum(), 1);
        sum += 1LL * line->GetHeight() * weight;
        totalWeight += weight;
    }
    return lines.empty() ? 0 : static_cast<int>(Vtl::RoundDiv(sum, totalWeight));
}

}

// The initializers build on each other in the order in which the header declares the fields. A
// mean line height of 20 gives a limit of 51, and sizes up to 50 are counted. An area 800 pixels
// wide gets 101 cells of projection; the extra one takes centres at the right edge. The letters of
// all words are kept because the good distances can be judged only when the widths are complete.
CMonospaceFeaturesCalculator::CMonospaceFeaturesCalculator(
    const Corvaine::IPageObjects& page, const CLineObjects& lines)
    : area(GetBoundingRect(lines)),
      lineHeight(calculateMeanHeight(lines)),
      distanceLimit(5 * lineHeight / 2 + 1),
      widths(distanceLimit + 1),
      distances(distanceLimit + 1),
      projection(area.Width() / projectionCellWidth + 1)
{
    Vtl::CArray<CLetters> words;
    for (const auto& line : lines) {
        for (const auto& word : line->GetFragments()) {
            words.Add(getLetters(*word, page));
            Vtl::QuickSort(words.back(), ByLeft);
            countLetters(words.back());
        }
    }
    if (HasDistances())
        countGoodDistances(words);
}

bool CMonospaceFeaturesCalculator::HasDistances() const
{
    return getTotal(distances) > 0;
}

double CMonospaceFeaturesCalculator::WidthsDeviation() const
{
    return getRelativeDeviation(widths);
}

double CMonospaceFeaturesCalculator::DistancesDeviation() const
{
    return getRelativeDeviation(distances);
}

double CMonospaceFeaturesCalculator::GoodDistancesDeviation() const
{
    return getTotal(goodDistances) == 0 ? 1 : getRelativeDeviation(goodDistances);
}

double CMonospaceFeaturesCalculator::DistancesPeak() const
{
    return getPeakAtMedian(distances);
}

double CMonospaceFeaturesCalculator::GoodDistancesPeak() const
{
    return getPeakAtMedian(goodDistances);
}

double CMonospaceFeaturesCalculator::DistancesSpread() const
{
    const int median = getMedian(distances);
    return static_cast<double>(median - HistogramFindQuantile(distances, {1, 4})) / std::max(median, 1);
}

double CMonospaceFeaturesCalculator::GoodDistancesAroundMedian(int radius) const
{
    const long long total = getTotal(goodDistances);
    if (total == 0)
        return 0;
    const int median = getMedian(goodDistances);
    // The upper end is exclusive: a median of 20 with radius 1 covers the sizes 19, 20 and 21.
    const int from = std::max(median - radius, 0), to = std::min(median + radius + 1, goodDistances.Size());
    return static_cast<double>(HistogramSum(goodDistances, from, to)) / total;
}

// Looks at one stretch of the projection, in which high cells follow each other closely: the longest but for the last.
double CMonospaceFeaturesCalculator::LowPartOfProjection(double fraction) const
{
    const int threshold = Vtl::Round(std::ranges::max(projection) * fraction);
    const int reach = getMedian(distances); // taken as a number of cells
    CIntervals stretches;
    for (int i = 0; i < projection.Size(); ++i) {
        if (projection[i] < threshold)
            continue;
        // The last high cell of a stretch is end - 1; a high cell less than reach cells behind it
        // extends the stretch over the low ones between. With a reach of 20 and high cells at 0,
        // 3, 6 and so on up to 30, there is one stretch of 31 cells, 20 of them low, which gives
        // 0.65.
        if (!stretches.empty() && i < stretches.back().end - 1 + reach)
            stretches.back() = {stretches.back().start, i + 1};
        else
            stretches.Add({i, i + 1});
    }
    if (stretches.Size() > 1)
        stretches.pop_back();

    // There is a stretch to choose: for fractions up to 1 the highest cell reaches the threshold,
    // and the last stretch is dropped only if another remains.
    const CSInterval stretch = std::ranges::max(stretches, {}, &CSInterval::Length);
    if (stretch.Length() <= reach)
        return 0;
    const auto lowCells = std::count_if(projection.begin() + stretch.start, projection.begin() + stretch.end,
        [&](int count) { return count < threshold; });
    return static_cast<double>(lowCells) / stretch.Length();
}

CMonospaceFeaturesCalculator::CLetters CMonospaceFeaturesCalculator::getLetters(
    const CWordFragment& word, const Corvaine::IPageObjects& page) const
{
    if (word.XInfo != nullptr && !word.XInfo->Items.empty())
        return getLettersOfText(*word.XInfo, page);
    CLetters letters;
    if (word.RasterInfo != nullptr) {
        for (const auto& component : word.RasterInfo->Components) {
            const CSRect& rect = component->GetRect();
            // Leaves out dots, accents and pieces that span several lines: at a line height of 20,
            // components 11 to 79 pixels high remain. The width limit also keeps the index into
            // widths in range.
            if (rect.Width() < std::min(distanceLimit, 3 * lineHeight) && rect.Height() > lineHeight / 2 &&
                rect.Height() < 4 * lineHeight)
                letters.Add(rect);
        }
    }
    return letters;
}

CMonospaceFeaturesCalculator::CLetters CMonospaceFeaturesCalculator::getLettersOfText(
    const CXObjectInfo& text, const Corvaine::IPageObjects& page) const
{
    CLetters letters;
    for (const auto& item : text.Items) {
        const auto* run = dynamic_cast<const CXTextRunObjectInfo*>(&*item);
        if (run == nullptr)
            continue;
        for (int i = run->From; i < run->To; ++i) {
            auto [code, place] = run->Source->Characters[i];
            if (Vtl::IsSpace(code) || IsPunctuationMark(code))
                continue;
            page.ConvertToPage(place);
            // The character was copied above, so the conversion to page coordinates leaves the
            // source as it is. Cutting the box to the area keeps its centre within the projection.
            const CSRect rect = CSRect(place) & area;
            if (!rect.IsEmpty() && rect.Width() < distanceLimit)
                letters.Add(rect);
        }
    }
    return letters;
}

void CMonospaceFeaturesCalculator::countLetters(const CLetters& letters)
{
    Vtl::CArray<int> centers;
    for (const CSRect& letter : letters) {
        centers.Add(GetCenterX(letter));
        ++widths[letter.Width()];
        ++projection[(centers.back() - area.left) / projectionCellWidth];
    }
    // The letters come sorted by their left edges, which need not be the order of their centres.
    // Sorting these anew keeps the distances from becoming negative.
    std::ranges::sort(centers);
    for (int i = 1; i < centers.Size(); ++i) {
        if (const int distance = centers[i] - centers[i - 1]; distance < distanceLimit)
            ++distances[distance];
    }
}

void CMonospaceFeaturesCalculator::countGoodDistances(const Vtl::CArray<CLetters>& words)
{
    const int usualWidth = getMedian(widths), maxDistance = 2 * usualWidth;
    const auto hasGoodWidth = [&](const CSRect& letter) { return letter.Width() < 3 * usualWidth / 2; };
    goodDistances.SetSize(maxDistance + 2);
    for (const CLetters& letters : words) {
        for (int i = 1; i < letters.Size(); ++i) {
            // Here the order by left edge stays, as the widths of both letters are needed. A
            // narrow letter above a wide one can have its centre farther left, which counts as
            // distance 0. At a usual width of 20, letters below 30 pixels are good and distances
            // up to 40 count.
            const int distance = std::max(GetCenterX(letters[i]) - GetCenterX(letters[i - 1]), 0);
            if (hasGoodWidth(letters[i - 1]) && hasGoodWidth(letters[i]) && distance <= maxDistance)
                ++goodDistances[distance];
        }
    }
}

}
