/*
 * Tests functions that search, split and transform arrays of counts. Ranges are half-open, and
 * results are positions in the whole array, not offsets into the range. The first tests cover
 * searches, runs and transforms; then come a profile built from intervals and the extrema, peaks
 * and valleys found in a histogram. Most cells beside a tested range are chosen so that a search
 * that strays over its ends gives a different answer.
 */
#include "Toolset/Src/Numbers/HistogramExtrema.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

using namespace Velmora;
using CInts = Vtl::CArray<int>;

TEST(Histogram, SearchesKeepToTheirRange)
{
    //                0  1  2  3  4  5  6  7
    const CInts cells{9, 3, 5, 1, 5, 1, 3, 0};
    EXPECT_EQ(HistogramFindMinimum(cells, 1, 7), 3);
    EXPECT_EQ(HistogramFindLastMinimum(cells, 1, 7), 5);
    EXPECT_EQ(HistogramFindMaximum(cells, 1, 7), 2);
    EXPECT_EQ(HistogramFindLastMaximum(cells, 1, 7), 4);

    // When nothing is found, a search for the first returns the end, 7, and a search for the last
    // returns the place before the start, 0. A rise compares a cell with the one before it, so 2
    // is the earliest place for one, and the last rise reports 1 for none.
    const struct {
        const char* What;
        int (*Find)(CHistogramView, int, int, int);
        int Value, Position;
    } cases[] = {
        {"first equal", HistogramFindFirstEqual, 1, 3},
        {"first equal: none", HistogramFindFirstEqual, 9, 7},
        {"first not equal", HistogramFindFirstNotEqual, 3, 2},
        {"first not less", HistogramFindFirstNotLess, 5, 2},
        {"first not greater", HistogramFindFirstNotGreater, 1, 3},
        {"last not equal", HistogramFindLastNotEqual, 3, 5},
        {"last not less", HistogramFindLastNotLess, 5, 4},
        {"last not greater", HistogramFindLastNotGreater, 1, 5},
        {"last not greater: none", HistogramFindLastNotGreater, 0, 0},
        {"first rise", HistogramFindFirstRise, 2, 2},
        {"first rise: none", HistogramFindFirstRise, 5, 7},
        {"last rise", HistogramFindLastRise, 4, 4},
        {"last rise: none", HistogramFindLastRise, 5, 1},
    };
    for (const auto& [what, find, value, position] : cases)
        EXPECT_EQ(find(cells, 1, 7, value), position) << what;
}

TEST(Histogram, EmptyAndWrongRanges)
{
    const CInts cells{1, 2};
    // The same rule holds for empty ranges: the first search gives the end, 2, the last one gives
    // 0 - 1 = -1.
    EXPECT_EQ(HistogramFindFirstNotLess(cells, 2, 2, 0), 2);
    EXPECT_EQ(HistogramFindLastNotLess(cells, 0, 0, 0), -1);
    // A start beyond the end counts as an empty range, even where it lies outside the cells.
    EXPECT_EQ(HistogramSum(cells, 5, 3), 0);
    EXPECT_EQ(HistogramFindNonZeroRuns(cells, 2, 1), CIntervals());
    // An extremum of no cells has no position, so this is an error and not a special value.
    EXPECT_EQ(ThrownError([&] { HistogramFindMaximum(cells, 1, 1); }), "InternalError");
    EXPECT_EQ(ThrownError([&] { HistogramSum(cells, 0, 3); }), "InternalError");
    EXPECT_EQ(ThrownError([&] { HistogramFindZeroRuns(cells, -1, 2); }), "InternalError");
}

TEST(Histogram, RunsEndWithTheRange)
{
    // Runs are cut where the range ends: the zeros at 0 and 1 give only 1 to 2, and the sixes at 5
    // and 6 only 5 to 6.
    const CInts cells{0, 0, 5, 1, 0, 6, 6};
    EXPECT_EQ(HistogramFindZeroRuns(cells, 1, 6), (CIntervals{{1, 2}, {4, 5}}));
    EXPECT_EQ(HistogramFindNonZeroRuns(cells, 1, 6), (CIntervals{{2, 4}, {5, 6}}));
    EXPECT_EQ(HistogramFindRunsAbove(cells, 0, 7, 1), (CIntervals{{2, 3}, {5, 7}}));
    EXPECT_EQ(HistogramFindRunsNotAbove(cells, 0, 7, 1), (CIntervals{{0, 2}, {3, 5}}));
}

TEST(Histogram, Transforms)
{
    CInts cells{1, 2, 3, 4};
    HistogramAccumulate(cells);
    EXPECT_EQ(cells, (CInts{1, 3, 6, 10}));
    HistogramDifferentiate(cells);
    CalculateWindowSums(cells, 4);
    EXPECT_EQ(cells, (CInts{1, 2, 3, 4}));
    // With 2, a cell becomes the sum of the two before it, itself and the next, as far as they
    // exist: cell 2 gets 1 + 2 + 3 + 4 = 10, cell 3 gets 2 + 3 + 4 = 9.
    CalculateWindowSums(cells, 2);
    EXPECT_EQ(cells, (CInts{3, 6, 10, 9}));

    // At the ends the mean is taken over the cells that exist and is rounded down: (9 + 0) / 2
    // gives 4, while inside (0 + 0 + 11) / 3 gives 3.
    CInts spikes{9, 0, 0, 11, 0};
    HistogramSmooth(spikes, 1);
    EXPECT_EQ(spikes, (CInts{4, 3, 3, 3, 5}));

    // Each mean fits into an int, but the sums behind it don't.
    CInts large(3, 2'000'000'000);
    HistogramSmooth(large, 5);
    EXPECT_EQ(HistogramSum(large, 0, 3), 6'000'000'000);
}

TEST(Histogram, AProfileCutsItsIntervalsToTheRange)
{
    // Cells 10 and 11 get 1, cells 11 to 14 get 5, so 11 has 6. The interval at 15 lies outside,
    // and the reversed one adds nothing.
    CProfileBuilder profile({10, 15});
    profile.Add({0, 12});
    profile.Add({11, 40}, 5);
    profile.Add({15, 20});
    profile.Add({14, 12});
    EXPECT_EQ(profile.Build(), (CInts{1, 6, 5, 5, 5}));
    EXPECT_EQ(CProfileBuilder({3, 1}).Build(), CInts());
}

TEST(HistogramExtrema, MonotoneRuns)
{
    constexpr TExtremum min = TExtremum::Minimum, max = TExtremum::Maximum;
    // Of equal neighbours the last one is reported: 1, 2, 2, 1 has its maximum at 2. The ends of
    // the range appear only where their kind fits the wanted first and last: the outer cells of
    // the zigzag are minima and are left out for max, max.
    const struct {
        const char* What;
        CInts Cells;
        TExtremum First, Last;
        Vtl::CArray<CHistogramExtremum> Extrema;
    } cases[] = {
        {"never turns", {1, 2, 2}, max, max, {}},
        {"a flat top belongs to the rise", {1, 2, 2, 1}, max, max, {{2, max}}},
        {"zigzag", {0, 3, 1, 4, 2}, max, max, {{1, max}, {2, min}, {3, max}}},
        {"the ends complete it", {1, 3, 1, 2, 2}, min, max, {{0, min}, {1, max}, {2, min}, {4, max}}},
        {"only falls", {3, 2, 1}, max, min, {{0, max}, {2, min}}},
    };
    for (const auto& [what, cells, first, last, extrema] : cases)
        EXPECT_EQ(HistogramFindMonotoneRuns(cells, 0, cells.Size(), first, last), extrema) << what;
}

TEST(HistogramExtrema, PaddingMakesPeaksOfTheEnds)
{
    using CPeaks = Vtl::CArray<CHistogramPeak>;
    // The outer nines must not be looked at: with padding, 5 and 2 are peaks only because the
    // cells beside them in the range are lower.
    const CInts cells{9, 5, 1, 4, 0, 2, 9};
    EXPECT_EQ(HistogramFindLocalMaxima(cells, 1, 6, false), (CPeaks{{3, 4}}));
    EXPECT_EQ(HistogramFindLocalMaxima(cells, 1, 6, true), (CPeaks{{1, 5}, {3, 4}, {5, 2}}));
}

TEST(HistogramExtrema, DeepestValley)
{
    // A valley is given as left peak, bottom, right peak. Depth is measured from the lower peak: 4
    // below 7 is 3 deep and beats 0 below 1. The middle of an even flat bottom is rounded up: 2 to
    // 5 gives 4.
    const struct {
        const char* What;
        CInts Cells;
        std::optional<CHistogramValley> Valley;
    } cases[] = {
        {"no cells", {}, {}},
        {"one hill", {1, 2, 2, 5, 1}, {}},
        {"the middle of a flat bottom", {5, 1, 1, 1, 5, 9}, {{0, 2, 5}}},
        {"the same on the right", {9, 5, 1, 1, 1, 1, 5}, {{0, 4, 6}}},
        {"deepest, not lowest", {1, 0, 7, 4, 9}, {{2, 3, 4}}},
        {"the wider bottom", {5, 1, 9, 1, 1, 5}, {{2, 4, 5}}},
        {"the left one of two alike", {5, 1, 9, 1, 5}, {{0, 1, 2}}},
        {"the outer one of two alike", {5, 1, 5, 1, 9}, {{0, 1, 4}}},
    };
    for (const auto& [what, cells, valley] : cases)
        EXPECT_EQ(HistogramFindDeepestValley(cells, 0, cells.Size()), valley) << what;
}
