/*
 * Checks the numeric helpers against values worked out by hand: rounding and unit conversion,
 * quality ramps, medians, quantiles and histogram moments, and the restart of id counters. The
 * table-driven tests name the failing row in their output. Input without an answer is expected to
 * throw, which ThrownError turns into the name of the error so that it can be compared like a
 * value.
 */
#include "Platform/Tools/SelfRegister.h"
#include "Toolset/Src/DocumentModelObject.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Numbers/Units.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

#include <climits>

using namespace Velmora;
using Vtl::rational;
using CInts = Vtl::CArray<int>;

TEST(Units, Rounding)
{
    // Halves go up, not away from zero: 1/2 rounds to 1 but -1/2 to 0, while -5/3 is nearer to -2.
    const struct {
        rational Value;
        int Floor, Round, Ceil;
    } cases[] = {{{1, 2}, 0, 1, 1}, {{-1, 2}, -1, 0, 0}, {{1, 3}, 0, 0, 1}, {{-5, 3}, -2, -2, -1}, {4, 4, 4, 4}};
    for (const auto& [value, floor, round, ceil] : cases) {
        SCOPED_TRACE(testing::PrintToString(value));
        EXPECT_EQ(FloorRational(value), floor);
        EXPECT_EQ(RoundRational(value), round);
        EXPECT_EQ(CeilRational(value), ceil);
    }
}

TEST(Units, PointsAreTruncatedToPixels)
{
    EXPECT_EQ(PointsToPixels(6, 300), 25);
    // 71/72 of a pixel is cut to 0, not rounded to 1.
    EXPECT_EQ(PointsToPixels(1, 71), 0);
    // -3/2 * 330 / 72 is -6.875 and gives -6, so the cut goes towards zero, where a floor would
    // give -7.
    EXPECT_EQ(PointsToPixelsRational({-3, 2}, 330), -6);
    EXPECT_EQ(PixelsToPoints(10, 300), rational(12, 5));
    EXPECT_EQ(ThrownError([] { GetImageResolution({9, 9, 200, 100}); }), "InternalError");
}

TEST(Units, MinIgnoringUndefined)
{
    // -1 means undefined and loses to the other value, whereas 0 is a real value and wins as the
    // minimum.
    EXPECT_EQ(MinIgnoringUndefined(-1, 4), 4);
    EXPECT_EQ(MinIgnoringUndefined(4, -1), 4);
    EXPECT_EQ(MinIgnoringUndefined(4, 0), 0);
    EXPECT_EQ(MinIgnoringUndefined(-1, -1), -1);
}

TEST(QualityRamps, AreTheSameForIntegersAndFractions)
{
    // With 3 on the ramp from 2 to 5, 1024 * 1/3 is cut to 341 and 1024 * 2/3 to 682. They add up
    // to 1023, so one direction can't be replaced by 1024 minus the other. The widest ramp spans
    // twice INT_MAX, more than an int holds.
    const struct {
        const char* What;
        int Value, Low, High, Ascending, Descending;
    } cases[] = {
        {"at low", 2, 2, 5, 0, 1024},
        {"both truncate", 3, 2, 5, 341, 682},
        {"at high", 5, 2, 5, 1024, 0},
        {"at a step", 2, 2, 2, 0, 1024},
        {"behind a step", 3, 2, 2, 1024, 0},
        {"between reversed bounds", 3, 5, 2, 0, 1024},
        {"the widest ramp", 0, -INT_MAX, INT_MAX, 512, 512},
    };
    for (const auto& [what, value, low, high, ascending, descending] : cases) {
        SCOPED_TRACE(what);
        EXPECT_EQ(CalculateAscendingQuality(value, low, high), ascending);
        EXPECT_EQ(CalculateDescendingQuality(value, low, high), descending);
        // Dividing value and bounds by 6 keeps their proportions, so the fractions must give the
        // same qualities.
        EXPECT_EQ(CalculateAscendingQuality(rational(value, 6), rational(low, 6), rational(high, 6)), ascending);
        EXPECT_EQ(CalculateDescendingQuality(rational(value, 6), rational(low, 6), rational(high, 6)), descending);
    }
}

TEST(Statistics, MediansAndQuantilesPickTheirElement)
{
    // An even count has two middle elements and the upper one is taken, with no averaging.
    EXPECT_EQ(GetMedian({4, 1, 3, 2}), 3);
    EXPECT_EQ(GetMedianOfSorted({1, 2, 3, 4}), 3);
    // Sorted, the values are 1 to 5, and 5 * 3/4 cut to 3 is the index of 4.
    EXPECT_EQ(GetQuantile({5, 4, 3, 2, 1}, {3, 4}), 4);
    EXPECT_EQ(GetQuantileOfSorted({1, 2, 3, 4, 5}, {4, 5}), 5);
}

TEST(Statistics, EqualValuesCountHalfInARank)
{
    const CInts values{1, 2, 2, 4};
    // For 2, one value is smaller and two are equal, which makes (1 + 2/2) / 4 = 1/2.
    const std::pair<int, rational> cases[] = {{0, 0}, {1, {1, 8}}, {2, {1, 2}}, {3, {3, 4}}, {5, 1}};
    for (const auto& [value, rank] : cases)
        EXPECT_EQ(GetQuantileRankOfSorted(values, value), rank) << value;
}

TEST(Statistics, Weights)
{
    const Vtl::CArray<CWeightedValue> five{{5, 1}, {4, 1}, {3, 1}, {2, 1}, {1, 1}};
    // For the same five weights the median is 2 but the quantile at 1/2 is 3, so the two aren't
    // interchangeable.
    EXPECT_EQ(GetWeightedMedian(five), 2);
    EXPECT_EQ(GetWeightedQuantile(five, {1, 2}), 3);
    EXPECT_EQ(GetWeightedMedian({{8, 4}, {7, 0}}), 8);
    EXPECT_EQ(GetWeightedMedian({{8, 0}, {7, 0}}), 7);
    // The sum of these weights doesn't fit into an int.
    EXPECT_EQ(GetWeightedMedian({{1, INT_MAX}, {2, INT_MAX}, {3, INT_MAX}}), 2);
}

TEST(Statistics, Moments)
{
    // Both calls describe the same eight values, the histogram by counts at the index of the
    // value. The squared deviations add up to 32, and 32 / 8 = 4 gives the deviation 2.
    for (const auto [mean, deviation] : {GetMeanAndDeviation({2, 4, 4, 4, 5, 5, 7, 9}),
             HistogramGetMeanAndDeviation(CInts{0, 0, 1, 0, 3, 2, 0, 1, 0, 1})}) {
        EXPECT_DOUBLE_EQ(mean, 5);
        EXPECT_DOUBLE_EQ(deviation, 2);
    }
    EXPECT_EQ(GetMeanAndDeviation(CInts(100, INT_MAX)).Deviation, 0);
    // The range leaves out its end: the bins 1 to 3 hold 1, 1, 3, 3, and the nines outside don't
    // count.
    EXPECT_DOUBLE_EQ(HistogramCalculateVariance(CInts{9, 2, 0, 2, 9}, 1, 4), 1);
    EXPECT_EQ(HistogramCalculateVariance(CInts{9, 0, 0}, 1, 3), 0);
}

TEST(Statistics, QuantilesOfAHistogramAreValuesThatOccur)
{
    const CInts histogram{0, 3, 0, 1, 0};
    // The values are 1, 1, 1, 3. Even 5/8 gives 3, and the empty bin 2 is not an answer for these
    // fractions.
    const std::pair<rational, int> cases[] = {{0, 1}, {{1, 2}, 1}, {{5, 8}, 3}, {{9, 10}, 3}};
    for (const auto& [fraction, value] : cases)
        EXPECT_EQ(HistogramFindQuantile(histogram, fraction), value) << fraction;
    EXPECT_EQ(HistogramFindQuantile(CInts{0, 0}, {1, 2}), 0);
}

TEST(Statistics, RefuseWhatHasNoAnswer)
{
    EXPECT_EQ(ThrownError([] { GetMedian({}); }), "InternalError");
    // The ends 0 and 1 are refused here, though HistogramFindQuantile accepts 0.
    EXPECT_EQ(ThrownError([] { GetQuantile({1, 2}, 0); }), "InternalError");
    EXPECT_EQ(ThrownError([] { GetQuantile({1, 2}, 1); }), "InternalError");
    EXPECT_EQ(ThrownError([] { GetWeightedMedian({}); }), "InternalError");
    EXPECT_EQ(ThrownError([] { GetWeightedMedian({{1, -1}}); }), "InternalError");
    EXPECT_EQ(ThrownError([] { HistogramGetMeanAndDeviation(CInts{0, 0}); }), "InternalError");
}

TEST(InstanceCounters, AllStartAgainAfterAReset)
{
    Quillon::CSelfRegisterListNode lines, tables;
    // Moves both counters on, so that the reset has something to undo in each.
    lines.GenerateId();
    tables.GenerateId();
    ResetInstanceCounters();
    EXPECT_EQ(lines.GenerateId(), 0);
    EXPECT_EQ(tables.GenerateId(), 0);
}
