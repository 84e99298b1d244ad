#include "TableGrid/SplitPoints/RowGapsFinder.h"

#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Src/Numbers/HistogramExtrema.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Numbers/Units.h"

// A gap is a valley of a profile that is much lower than the peaks on both sides. Peaks that hardly rise above the
// ground are noise. A gap reaches as far to each side as the profile has climbed only a small part of the way to the
// peak there.

namespace Velmora {

namespace {

// Unit fractions: 3 stands for a third.
struct CValleyLimits {
    int Noise;  // of the mean of the profile: peaks up to it don't count
    int Depth;  // of each peak beside it: a valley lies below it
    int Margin; // of the way up to the peak: still a gap
};

// Relative to the profile; from <= valley < to. The peaks' heights may be lower than those in the range.
CSInterval widenValley(CHistogramView profile, int from, int valley, int to, int leftRise, int rightRise)
{
    const int ground = profile[valley];
    return {HistogramFindLastNotLess(profile, from, valley, ground + leftRise) + 1,
        HistogramFindFirstNotLess(profile, valley, to, ground + rightRise)};
}

// Peaks and valleys in turn, peaks first and last.
Vtl::CArray<int> findClearExtrema(CHistogramView profile, int noiseFraction)
{
    const int size = static_cast<int>(profile.size());
    Vtl::CArray<int> extrema;
    for (const CHistogramExtremum& extremum :
        HistogramFindMonotoneRuns(profile, 0, size, TExtremum::Maximum, TExtremum::Maximum))
        extrema.Add(extremum.Position);
    if (extrema.empty())
        return extrema;

    const int noise = RoundRational({HistogramSum(profile, 0, size), 1LL * noiseFraction * size});
    for (int i = extrema.Size() - 3; i > 0; i -= 2) {
        // The lower valley stays.
        if (profile[extrema[i]] <= noise)
            extrema.DeleteAt(profile[extrema[i - 1]] < profile[extrema[i + 1]] ? i : i - 1, 2);
    }
    if (extrema.Size() > 1 && profile[extrema[0]] <= noise)
        extrema.DeleteAt(0, 2);
    if (extrema.Size() > 1 && profile[extrema.back()] <= noise)
        extrema.SetSize(extrema.Size() - 2);
    return extrema;
}

CIntervals findValleys(CHistogramView profile, const CValleyLimits& limits)
{
    const Vtl::CArray<int> extrema = findClearExtrema(profile, limits.Noise);
    CIntervals valleys;
    for (int i = 1; i < extrema.Size(); i += 2) {
        const int left = extrema[i - 1], valley = extrema[i], right = extrema[i + 1];
        const int ground = profile[valley], lowerPeak = std::min(profile[left], profile[right]);
        if (1LL * limits.Depth * ground < lowerPeak) {
            valleys.Add(widenValley(profile, left, valley, right, (profile[left] - ground) / limits.Margin,
                (profile[right] - ground) / limits.Margin));
        }
    }
    DeleteEmptyIntervals(valleys);
    return valleys;
}

CSInterval shifted(CSInterval interval, int distance)
{
    return {interval.start + distance, interval.end + distance};
}

}

CRowGapsFinder::CRowGapsFinder(const CSRect& tableRect, const Vtl::CArray<CSRect>& words, int lineHeight)
    : tableRect(tableRect), lineHeight(lineHeight), coverage(tableRect.Height()), weightedCoverage(tableRect.Height())
{
    for (const CSRect& word : words) {
        const CSRect rect = word & tableRect;
        for (int y = rect.top; y < rect.bottom; ++y) {
            coverage[y - tableRect.top] += rect.Width();
            weightedCoverage[y - tableRect.top] += rect.Width() * std::min(y - rect.top + 1, rect.bottom - y);
        }
    }
}

CIntervals CRowGapsFinder::Find() const
{
    CIntervals gaps = findValleys(coverage, {.Noise = 10, .Depth = 3, .Margin = 4});
    gaps.AppendArray(findValleys(weightedCoverage, {.Noise = 6, .Depth = 2, .Margin = 8}));
    IntervalsSortAndUniteClose(gaps, 0);
    std::erase_if(gaps, [&](CSInterval gap) { return gap.start <= 0 || gap.end >= tableRect.Height(); });
    for (CSInterval& gap : gaps)
        gap = shifted(gap, tableRect.top);
    return gaps;
}

void CRowGapsFinder::SplitHighGaps(CIntervals& gaps) const
{
    Vtl::CArray<int> rowHeights;
    for (const CSInterval row : GetIntervalsGaps(gaps))
        rowHeights.Add(row.Length());
    const int rowHeight = std::max(lineHeight, GetMedian(rowHeights));

    // The white at the table's top and bottom may hold a row, too.
    const int top = HistogramFindLastNotGreater(coverage, 0, gaps[0].start - tableRect.top, lineHeight / 2);
    const int bottom =
        HistogramFindFirstNotGreater(coverage, gaps.back().end - tableRect.top, coverage.Size(), lineHeight / 2);
    gaps.insert(gaps.begin(), CSInterval(tableRect.top, tableRect.top + top));
    gaps.Add({tableRect.top + bottom, tableRect.bottom});

    for (int i = 0; i < gaps.Size();) {
        const CIntervals parts = splitGap(shifted(gaps[i], -tableRect.top), rowHeight);
        if (parts.empty()) {
            ++i;
            continue;
        }
        gaps[i] = shifted(parts[0], tableRect.top);
        gaps.insert(gaps.begin() + i + 1, shifted(parts[1], tableRect.top));
    }
    gaps.DeleteAt(gaps.Size() - 1);
    gaps.DeleteAt(0);
}

// Relative to the table. Two gaps, or none if it stays whole.
CIntervals CRowGapsFinder::splitGap(CSInterval gap, int rowHeight) const
{
    if (gap.Length() <= rowHeight)
        return {};
    const int minHeight = (rowHeight + 1) / 2, middle = GetCenter(gap), low = coverage[middle] / 4;
    const int from = HistogramFindFirstNotGreater(coverage, gap.start, middle, low) + 1;
    const int to = HistogramFindLastNotGreater(coverage, middle, gap.end, low) - 1;
    if (to - from < minHeight)
        return {};
    const int peak = HistogramFindMaximum(coverage, from, to);
    if (peak <= from + 1 || peak >= to - 1)
        return {};

    const int left = HistogramFindMinimum(coverage, from, peak), right = HistogramFindMinimum(coverage, peak, to);
    if (std::max(coverage[left], coverage[right]) >= RoundRational({coverage[peak], 3}))
        return {};
    const auto widen = [&](int start, int valley, int end) {
        const int rise = (coverage[peak] - coverage[valley]) / 8;
        return widenValley(coverage, start, valley, end, rise, rise);
    };
    const CSInterval above = widen(from, left, peak), below = widen(peak, right, to);
    if (above.IsEmpty() || below.IsEmpty() || below.start - above.end <= minHeight)
        return {};
    return {above, below};
}

}
