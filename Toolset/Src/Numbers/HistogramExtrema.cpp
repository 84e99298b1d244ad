/*
 * Finds the turning points of a profile: ends of monotone runs, local maxima and the deepest
 * valley between two peaks. Maxima are filtered out of an alternating list of extrema, which is
 * built by searching for run ends in alternating directions. The valley search walks from both
 * ends of the range towards the highest cell and keeps the better find.
 */
#include "Toolset/Src/Numbers/HistogramExtrema.h"

#include <tuple>

namespace Velmora {

namespace {

struct CValley {
    int Depth = 0; // 0: there is none
    int Width = 0; // of the flat bottom
    int Position = 0, OuterPeak = 0;

    bool IsBetterThan(const CValley& other) const
    {
        return std::tie(Depth, Width) > std::tie(other.Depth, other.Width);
    }
};

// On the way from an end of the range to its maximum.
CValley findDeepestValley(CHistogramView histogram, int start, int maximum)
{
    const int step = start < maximum ? 1 : -1;
    CValley best;
    int peak = start, width = 0, previousDepth = 0;
    for (int i = start; i != maximum; i += step) {
        // Equal cells move the peak on, so the one nearest the valley is reported.
        if (histogram[i] >= histogram[peak])
            peak = i;
        const int depth = histogram[peak] - histogram[i];
        width = depth == previousDepth ? width + 1 : 1;
        previousDepth = depth;
        // In 5 2 2 2 7 the width grows to 3 at cell 3, and the position becomes 3 - 1 = 2, the
        // middle of the bottom. Each wider stage beats the one before it.
        const CValley valley{depth, width, i - step * (width / 2), peak};
        if (depth > 0 && valley.IsBetterThan(best))
            best = valley;
    }
    return best;
}

}

int HistogramFindMonotoneRunEnd(CHistogramView histogram, int from, int to, bool isAscending)
{
    const CHistogramView cells = HistogramGetCells(histogram, from, to);
    // Equal neighbours don't end a run: ascending through 1 3 3 2 stops at the second 3.
    const auto turn = std::ranges::adjacent_find(cells, [=](int a, int b) { return isAscending ? b < a : b > a; });
    return turn == cells.end() ? -1 : from + static_cast<int>(turn - cells.begin());
}

Vtl::CArray<CHistogramExtremum> HistogramFindMonotoneRuns(
    CHistogramView histogram, int from, int to, TExtremum first, TExtremum last)
{
    Vtl::CArray<CHistogramExtremum> extrema;
    bool isAscending = first == TExtremum::Maximum;
    // The next search starts at the turn itself, whose following pair already goes the new way, so
    // each end lies beyond the last.
    for (int end = from; (end = HistogramFindMonotoneRunEnd(histogram, end, to, isAscending)) != -1;) {
        extrema.Add({end, isAscending ? TExtremum::Maximum : TExtremum::Minimum});
        isAscending = !isAscending;
    }
    // For 1 4 2 with minima at both ends, the turns are cells 0 and 1, and cell 2 is added here.
    if (!extrema.empty() && extrema.back().Kind != last)
        extrema.Add({to - 1, last});
    return extrema;
}

Vtl::CArray<CHistogramPeak> HistogramFindLocalMaxima(CHistogramView histogram, int from, int to, bool padWithZeros)
{
    const CHistogramView range = HistogramGetCells(histogram, from, to);
    // A zero on each side lets a maximum at the border count: 5 3 has no rise, but 0 5 3 0 has its
    // peak at the 5.
    const int padding = padWithZeros ? 1 : 0;
    Vtl::CArray<int> cells(range.size() + 2 * padding);
    std::ranges::copy(range, cells.begin() + padding);

    Vtl::CArray<CHistogramPeak> peaks;
    for (const auto [position, kind] :
        HistogramFindMonotoneRuns(cells, 0, cells.Size(), TExtremum::Minimum, TExtremum::Minimum)) {
        if (kind == TExtremum::Maximum)
            peaks.Add({from + position - padding, cells[position]});
    }
    return peaks;
}

std::optional<CHistogramValley> HistogramFindDeepestValley(CHistogramView histogram, int from, int to)
{
    // The search for the maximum would treat an empty range as an internal error.
    if (from >= to)
        return std::nullopt;
    const int maximum = HistogramFindMaximum(histogram, from, to);
    const CValley left = findDeepestValley(histogram, from, maximum),
                  right = findDeepestValley(histogram, to - 1, maximum);
    // Peaks are given from left to right, and a tie goes to the left valley. In 9 2 9 the first 9
    // is the maximum, so the valley is found from the right.
    if (right.IsBetterThan(left))
        return CHistogramValley{maximum, right.Position, right.OuterPeak};
    if (left.Depth > 0)
        return CHistogramValley{left.OuterPeak, left.Position, maximum};
    return std::nullopt;
}

}
