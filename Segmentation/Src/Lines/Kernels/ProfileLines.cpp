#include "Lines/Kernels/ProfileLines.h"

#include "Platform/Language/LanguageGroup.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

#include <numeric>

namespace Velmora::Kernels {

namespace {

using Vtl::rational;

rational tuned(double value)
{
    return rational(value, 1e-6);
}

// Shares of a line's peak.
const rational cutRatio = tuned(0.5754285045825832);         // a dip below it ends the line
const rational topRatio = tuned(0.6407805395343161);         // the line begins behind the last row that is no higher
const rational bottomDropRatio = tuned(0.25522444993744087); // its fall ends below this
const rational bottomRatio = tuned(0.5455776693959993);      // and its last row still reaches this

struct CRatioRange {
    rational Low, High;
};

struct CInterlineLimits {
    CRatioRange Darkness;  // of the gap's lightest row, against the weaker line's darkest one
    CRatioRange LightRows; // of the gap; in heights of the thinner line for Low, of the thicker one for High
    CRatioRange Gap;       // likewise
    CQuality MergeLimit;
};
const CInterlineLimits usualLimits{{{1, 7}, {1, 2}}, {{1, 30}, {1, 16}}, {{1, 10}, {1, 2}}, CQuality(317)};
const CInterlineLimits arabicOrBurmeseLimits{{{3, 200}, tuned(0.31841044866146356)},
    {tuned(0.0141378284354), tuned(0.1323918947786)}, {{1, 3}, tuned(0.9626679687102648)}, CQuality(38)};

constexpr int maxCountedHeightInPoints = 10;
constexpr int minTextQualityOfStrongWord = 409, minPunctuationQualityOfWeakWord = 683;

const CInterlineLimits& getLimits(const CProfiledArea& area)
{
    return area.IsArabicOrBurmese() ? arabicOrBurmeseLimits : usualLimits;
}

// The line around a peak, within the cells start to end - 1 of the area's runs.
CProfileLine createLine(const CProfiledArea& area, CHistogramView runs, int start, int end, int peakCell)
{
    const int peak = runs[peakCell];
    const auto shareOfPeak = [peak](const rational& ratio) {
        return std::min(FloorRational(ratio * peak), (peak - 3) / 2);
    };
    const int top = HistogramFindLastNotGreater(runs, start, peakCell, std::max(shareOfPeak(topRatio), 0)) + 1;
    const int fallEnd =
        HistogramFindFirstNotGreater(runs, peakCell, end, std::max(shareOfPeak(bottomDropRatio) - 1, 0));
    const int bottom = HistogramFindLastNotLess(runs, peakCell, fallEnd, FloorRational(bottomRatio * peak)) + 1;
    return MeasureRows(area, area.Rect.top + top, area.Rect.top + bottom);
}

// Whether the profile rises again behind the cell. The dots of Arabic make rises of one row, which don't count.
bool isBottomOfDip(CHistogramView runs, int cell, int languageGroup)
{
    const auto isBelow = [&](int next) { return next >= std::ssize(runs) || runs[cell] < runs[next]; };
    return isBelow(cell + 1) && (languageGroup != Glossaro::LG_Arabic || isBelow(cell + 2));
}

// Whether the faint line is no more than the marks and tails of the other one: every strong word that
// crosses its top crosses that of the other one as well.
bool isFringeOf(const CProfiledArea& area, const CProfileLine& faint, const CProfileLine& line)
{
    if (4 * faint.PeakRuns > line.PeakRuns)
        return false;
    return std::ranges::all_of(area.FindWords(faint.Top, faint.Top), [&](const CWordFragment* word) {
        const bool isWeak = word->TextQuality < minTextQualityOfStrongWord &&
                            word->PunctuationQuality >= minPunctuationQualityOfWeakWord;
        return isWeak || (word->GetRect().top < line.Top && line.Top < word->GetRect().bottom);
    });
}

}

CProfileLines CutProfileLines(const CProfiledArea& area)
{
    const CHistogramView runs = area.GetRuns(area.Rect.top, area.Rect.bottom);
    const int size = area.Rect.Height();
    CProfileLines lines;
    for (int start = 0; start < size;) {
        int peak = 0, peakCell = 0, threshold = 0, cut = start;
        for (; cut < size; ++cut) {
            if (runs[cut] > peak) {
                peak = runs[cut];
                peakCell = cut;
                threshold = RoundRational(cutRatio * peak);
            } else if (runs[cut] < threshold && isBottomOfDip(runs, cut, area.LanguageGroup)) {
                break;
            }
        }
        if (peak > 0)
            lines.Add(createLine(area, runs, start, cut, peakCell));
        start = cut + 1;
    }
    return lines;
}

std::optional<CProfileLine> FindStrongestLine(const CProfiledArea& area)
{
    const CHistogramView runs = area.GetRuns(area.Rect.top, area.Rect.bottom);
    const int peakCell = HistogramFindMaximum(runs, 0, area.Rect.Height());
    if (runs[peakCell] == 0)
        return std::nullopt;
    return createLine(area, runs, 0, area.Rect.Height(), peakCell);
}

CProfileLine MeasureRows(const CProfiledArea& area, int top, int bottom)
{
    Vtl::CheckInternal(top < bottom);
    const CHistogramView pixels = area.GetPixels(top, bottom);
    return {{top, bottom}, std::ranges::max(pixels), std::ranges::max(area.GetRuns(top, bottom)),
        std::accumulate(pixels.begin(), pixels.end(), 0)};
}

CQuality CalculateInterlineQuality(const CProfiledArea& area, const CProfileLine& upper, const CProfileLine& lower)
{
    const CInterlineLimits& limits = getLimits(area);
    const int peak = std::min(upper.MaxPixels, lower.MaxPixels);
    const CHistogramView gap = area.GetPixels(upper.Bottom, lower.Top);
    const int lightest = std::ranges::min(gap);
    const auto lightRows =
        std::ranges::count_if(gap, [&](int pixels) { return pixels <= lightest + (peak - lightest) / 4; });

    const int maxCounted = PointsToPixels(maxCountedHeightInPoints, area.Resolution);
    const int minHeight = std::min({upper.GetHeight(), lower.GetHeight(), maxCounted});
    const int maxHeight = std::min(std::max(upper.GetHeight(), lower.GetHeight()), maxCounted);
    const auto rateRows = [&](long long rows, const CRatioRange& range) {
        return CalculateAscendingQuality(
            rows, FloorRational(range.Low * minHeight), CeilRational(range.High * maxHeight));
    };
    const CQuality lightness = CalculateDescendingQuality(
        lightest, RoundRational(limits.Darkness.Low * peak) - 1, CeilRational(limits.Darkness.High * peak));
    const CQuality quality = lightness * rateRows(lightRows, limits.LightRows) * rateRows(std::ssize(gap), limits.Gap);

    const bool isFringe = area.IsArabicOrBurmese() && quality >= limits.MergeLimit &&
                          (isFringeOf(area, upper, lower) || isFringeOf(area, lower, upper));
    return isFringe ? CQuality(quality.Value() / 2) : quality;
}

CQuality GetMergeLimit(const CProfiledArea& area)
{
    return getLimits(area).MergeLimit;
}

}
