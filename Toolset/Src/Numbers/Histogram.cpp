/*
 * Searches, sums and transforms profiles of int cells. The public searches mostly just choose a
 * comparison or predicate for a few shared helpers, which take their cells through one
 * bounds-checked view and turn positions in it back into indices of the whole array. Smoothing and
 * window sums share one pass over prefix sums, and the profile builder gets its cells by
 * accumulating recorded steps. The transforms overwrite the array they are given.
 */
#include "Toolset/Src/Numbers/Histogram.h"

#include <functional>
#include <numeric>

namespace Velmora {

namespace {

// Of the cells that no other one beats, the first or the last: that depends on what the test makes of equal ones.
int findBest(CHistogramView histogram, int from, int to, auto beats)
{
    // Also checks the bounds, which the plain indexing below doesn't do. A strict test keeps the
    // first of equal cells, one that accepts equality moves on to the last.
    Vtl::CheckInternal(!HistogramGetCells(histogram, from, to).empty());
    int best = from;
    for (int i = from + 1; i < to; ++i) {
        if (beats(histogram[i], histogram[best]))
            best = i;
    }
    return best;
}

// Counts back from the end, so that no match and an empty range both give to, even if from is
// greater. For cells 3 to 7 with a match in cell 5, the distance to the end is 3, and 8 - 3 = 5.
int findFirst(CHistogramView histogram, int from, int to, auto isWanted)
{
    const CHistogramView cells = HistogramGetCells(histogram, from, to);
    return to - static_cast<int>(cells.end() - std::ranges::find_if(cells, isWanted));
}

// The mirror image: a match in cell 5 of cells 3 to 7 is 3 steps from the reverse end, and 3 - 1 +
// 3 = 5. Without a match the distance is 0, which leaves from - 1.
int findLast(CHistogramView histogram, int from, int to, auto isWanted)
{
    const CHistogramView cells = HistogramGetCells(histogram, from, to);
    return from - 1 + static_cast<int>(cells.rend() - std::find_if(cells.rbegin(), cells.rend(), isWanted));
}

CIntervals findRuns(CHistogramView histogram, int from, int to, auto isWanted)
{
    CIntervals runs;
    // The cell at start is a wanted one, so end lies beyond it and the loop advances. Zero runs of
    // 0 0 5 0 are {0, 2} and {3, 4}; a run that reaches to is closed there.
    for (int start = findFirst(histogram, from, to, isWanted); start < to;) {
        const int end = findFirst(histogram, start, to, std::not_fn(isWanted));
        runs.Add({start, end});
        start = findFirst(histogram, end, to, isWanted);
    }
    return runs;
}

// Each cell becomes combine(sum, count) of the cells from so many before it to so many after it.
void combineWindows(std::span<int> histogram, int before, int after, auto combine)
{
    // Together with an equal reach forwards, as in smoothing, this keeps the cell itself in its
    // window, so the count to divide by is at least 1.
    Vtl::CheckInternal(before >= 0);
    const int size = static_cast<int>(histogram.size());
    // Element i is the sum of the first i cells. As the sums are kept apart, cells can be
    // overwritten without spoiling later windows; the 0LL makes the scan add in long long.
    Vtl::CArray<long long> sumsBefore(size + 1);
    std::inclusive_scan(histogram.begin(), histogram.end(), sumsBefore.begin() + 1, std::plus(), 0LL);
    for (int i = 0; i < size; ++i) {
        // At the ends the window is cut off and the count shrinks with it: smoothing 3 6 9 with
        // radius 1 gives 9 / 2 = 4, 18 / 3 = 6 and 15 / 2 = 7.
        const int start = std::max(i - before, 0), end = std::min(i + after + 1, size);
        histogram[i] = static_cast<int>(combine(sumsBefore[end] - sumsBefore[start], end - start));
    }
}

}

CHistogramView HistogramGetCells(CHistogramView histogram, int from, int to)
{
    // Must come before the check of bounds, since an empty range may lie outside the array.
    if (from >= to)
        return {};
    Vtl::CheckInternal(0 <= from && to <= std::ssize(histogram));
    return histogram.subspan(from, to - from);
}

int HistogramFindMinimum(CHistogramView histogram, int from, int to)
{
    return findBest(histogram, from, to, std::less());
}

int HistogramFindMaximum(CHistogramView histogram, int from, int to)
{
    return findBest(histogram, from, to, std::greater());
}

int HistogramFindLastMinimum(CHistogramView histogram, int from, int to)
{
    return findBest(histogram, from, to, std::less_equal());
}

int HistogramFindLastMaximum(CHistogramView histogram, int from, int to)
{
    return findBest(histogram, from, to, std::greater_equal());
}

int HistogramFindFirstEqual(CHistogramView histogram, int from, int to, int value)
{
    return findFirst(histogram, from, to, [=](int cell) { return cell == value; });
}

int HistogramFindFirstNotEqual(CHistogramView histogram, int from, int to, int value)
{
    return findFirst(histogram, from, to, [=](int cell) { return cell != value; });
}

int HistogramFindFirstNotLess(CHistogramView histogram, int from, int to, int value)
{
    return findFirst(histogram, from, to, [=](int cell) { return cell >= value; });
}

int HistogramFindFirstNotGreater(CHistogramView histogram, int from, int to, int value)
{
    return findFirst(histogram, from, to, [=](int cell) { return cell <= value; });
}

int HistogramFindLastNotEqual(CHistogramView histogram, int from, int to, int value)
{
    return findLast(histogram, from, to, [=](int cell) { return cell != value; });
}

int HistogramFindLastNotLess(CHistogramView histogram, int from, int to, int value)
{
    return findLast(histogram, from, to, [=](int cell) { return cell >= value; });
}

int HistogramFindLastNotGreater(CHistogramView histogram, int from, int to, int value)
{
    return findLast(histogram, from, to, [=](int cell) { return cell <= value; });
}

int HistogramFindFirstRise(CHistogramView histogram, int from, int to, int rise)
{
    const CHistogramView cells = HistogramGetCells(histogram, from, to);
    for (int i = 1; i < std::ssize(cells); ++i) {
        if (cells[i] - cells[i - 1] >= rise)
            return from + i;
    }
    return to;
}

int HistogramFindLastRise(CHistogramView histogram, int from, int to, int rise)
{
    const CHistogramView cells = HistogramGetCells(histogram, from, to);
    // An empty range starts below 1, so the loop is skipped. The earliest possible rise is at from
    // + 1, so from can't be mistaken for one.
    for (int i = to - from - 1; i > 0; --i) {
        if (cells[i] - cells[i - 1] >= rise)
            return from + i;
    }
    return from;
}

CIntervals HistogramFindZeroRuns(CHistogramView histogram, int from, int to)
{
    return findRuns(histogram, from, to, [](int cell) { return cell == 0; });
}

CIntervals HistogramFindNonZeroRuns(CHistogramView histogram, int from, int to)
{
    return findRuns(histogram, from, to, [](int cell) { return cell != 0; });
}

CIntervals HistogramFindRunsAbove(CHistogramView histogram, int from, int to, int threshold)
{
    return findRuns(histogram, from, to, [=](int cell) { return cell > threshold; });
}

CIntervals HistogramFindRunsNotAbove(CHistogramView histogram, int from, int to, int threshold)
{
    return findRuns(histogram, from, to, [=](int cell) { return cell <= threshold; });
}

long long HistogramSum(CHistogramView histogram, int from, int to)
{
    const CHistogramView cells = HistogramGetCells(histogram, from, to);
    return std::accumulate(cells.begin(), cells.end(), 0LL);
}

void HistogramAccumulate(std::span<int> histogram)
{
    // Works in place and adds in int, so each running sum must fit.
    std::partial_sum(histogram.begin(), histogram.end(), histogram.begin());
}

void HistogramDifferentiate(std::span<int> histogram)
{
    // The first cell keeps its value, which is what makes this reversible: 3 5 4 becomes 3 2 -1.
    std::adjacent_difference(histogram.begin(), histogram.end(), histogram.begin());
}

void HistogramSmooth(std::span<int> histogram, int radius)
{
    combineWindows(histogram, radius, radius, std::divides());
}

void CalculateWindowSums(std::span<int> histogram, int radius)
{
    // The window has 2 * radius cells and is centred on the border between cells i - 1 and i.
    // Radius 1 turns 1 2 3 4 into 1 3 5 7.
    if (std::ssize(histogram) > radius)
        combineWindows(histogram, radius, radius - 1, [](long long sum, int) { return sum; });
}

Vtl::CArray<int> CProfileBuilder::Build() const
{
    // The last step only takes the ends of intervals that reach the end of the range, and has no
    // cell of its own. In the range 10 to 14, the intervals {11, 13} and {12, 20} leave steps 0 1
    // 1 -1 -1 and give the profile 0 1 2 1. The steps are copied, so more intervals can be added
    // afterwards.
    Vtl::CArray<int> profile(steps.begin(), steps.end() - 1);
    HistogramAccumulate(profile);
    return profile;
}

}
