#pragma once

#include "Toolset/Src/Geometry/Intervals.h"

#include <span>

// Profiles: one count for each row or column, and the search for their gaps and bounds. Functions look at the
// cells from to to - 1 and answer with indices of the whole array. Cells outside the array are an internal error, and
// so is an empty range unless said otherwise.

namespace Velmora {

using CHistogramView = std::span<const int>;

// None in an empty range, wherever it lies.
CHistogramView HistogramGetCells(CHistogramView histogram, int from, int to);

int HistogramFindMinimum(CHistogramView histogram, int from, int to); // the first one
int HistogramFindMaximum(CHistogramView histogram, int from, int to);
int HistogramFindLastMinimum(CHistogramView histogram, int from, int to);
int HistogramFindLastMaximum(CHistogramView histogram, int from, int to);

// None, or an empty range: to.
int HistogramFindFirstEqual(CHistogramView histogram, int from, int to, int value);
int HistogramFindFirstNotEqual(CHistogramView histogram, int from, int to, int value);
int HistogramFindFirstNotLess(CHistogramView histogram, int from, int to, int value);
int HistogramFindFirstNotGreater(CHistogramView histogram, int from, int to, int value);
// None, or an empty range: from - 1.
int HistogramFindLastNotEqual(CHistogramView histogram, int from, int to, int value);
int HistogramFindLastNotLess(CHistogramView histogram, int from, int to, int value);
int HistogramFindLastNotGreater(CHistogramView histogram, int from, int to, int value);
// A cell that exceeds the one before it by at least the rise; the first one of the range has none before it.
int HistogramFindFirstRise(CHistogramView histogram, int from, int to, int rise); // none: to
int HistogramFindLastRise(CHistogramView histogram, int from, int to, int rise);  // none: from

// The longest possible runs of such cells, in ascending order; none in an empty range.
CIntervals HistogramFindZeroRuns(CHistogramView histogram, int from, int to);
CIntervals HistogramFindNonZeroRuns(CHistogramView histogram, int from, int to);
CIntervals HistogramFindRunsAbove(CHistogramView histogram, int from, int to, int threshold);
CIntervals HistogramFindRunsNotAbove(CHistogramView histogram, int from, int to, int threshold);

long long HistogramSum(CHistogramView histogram, int from, int to); // 0 for an empty range

// Each cell becomes the sum up to it, and back.
void HistogramAccumulate(std::span<int> histogram);
void HistogramDifferentiate(std::span<int> histogram);
// Each cell becomes the truncated mean of those at most the radius away.
void HistogramSmooth(std::span<int> histogram, int radius);
// Cell i becomes the sum of the cells i - radius to i + radius - 1. No more cells than the radius are left as they are.
void CalculateWindowSums(std::span<int> histogram, int radius);

// Builds the profile of intervals over a stretch of an axis, in time linear in their number and its length.
class CProfileBuilder {
public:
    explicit CProfileBuilder(CSInterval range) : range(range), steps(std::max(range.Length(), 0) + 1) {}

    // What lies outside the range is cut off.
    void Add(CSInterval interval, int weight = 1)
    {
        const int start = std::max(interval.start, range.start), end = std::min(interval.end, range.end);
        if (start < end) {
            steps[start - range.start] += weight;
            steps[end - range.start] -= weight;
        }
    }
    // Cell 0 is the start of the range.
    Vtl::CArray<int> Build() const;

private:
    const CSInterval range;
    Vtl::CArray<int> steps; // each cell less the one before it
};

}
