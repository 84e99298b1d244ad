/*
 * Picks typical values from lists, weighted lists and histograms, and measures their spread. A
 * fraction, or the half for medians, becomes an index or a weight, which is then looked up by
 * partial sorting, directly in sorted input, or by running down the weights. Mean and variance
 * come from CMoments, which gathers exact integer sums and divides only at the end. Functions that
 * reorder their values work on a copy of their own.
 */
#include "Toolset/Src/Numbers/Statistics.h"

#include "Toolset/Src/Numbers/Histogram.h"

#include <cmath>

namespace Velmora {

namespace {

bool isProperFraction(const Vtl::rational& fraction)
{
    return 0 < fraction.Numerator() && fraction.Numerator() < fraction.Denominator();
}

int getQuantileIndex(int count, const Vtl::rational& fraction)
{
    // A fraction below 1 keeps the index below the count: 1/4 of 10 values is 2.5 and gives index
    // 2.
    Vtl::CheckInternal(isProperFraction(fraction));
    return static_cast<int>((fraction * count).Floor());
}

long long getTotalWeight(const Vtl::CArray<CWeightedValue>& values)
{
    long long total = 0;
    for (const CWeightedValue& value : values) {
        Vtl::CheckInternal(value.Weight >= 0);
        total += value.Weight;
    }
    return total;
}

// The weight is at most the total.
int findValueReachingWeight(Vtl::CArray<CWeightedValue>& values, long long weight)
{
    std::ranges::sort(values);
    // Needs no end test when there are values: the weights add up to at least the given weight, so
    // the rest reaches 0 in time. For weights 1, 2, 3 and weight 3 it goes 2, 0, and the second
    // value is returned.
    for (int i = 0;; ++i) {
        weight -= values[i].Weight;
        if (weight <= 0)
            return values[i].Value;
    }
}

// Exact sums, so that equal values have no deviation at all.
class CMoments {
public:
    void Add(long long value, int times)
    {
        Vtl::CheckInternal(times >= 0);
        count += times;
        sum += static_cast<CWide>(value) * times;
        // The square of any int fits into long long; the product with times may not, so the
        // widening comes between the two.
        sumOfSquares += static_cast<CWide>(value * value) * times;
    }
    double GetVariance() const
    {
        // The mean of the squares minus the square of the mean, over one denominator. For 1 and 3:
        // (2 * 10 - 4 * 4) / 4 = 1. Subtracting whole numbers loses no digits.
        return count == 0 ? 0
                          : static_cast<double>(count * sumOfSquares - sum * sum) / static_cast<double>(count * count);
    }
    CMeanAndDeviation GetMeanAndDeviation() const
    {
        Vtl::CheckInternal(count > 0);
        return {static_cast<double>(sum) / static_cast<double>(count), std::sqrt(GetVariance())};
    }

private:
    __extension__ typedef __int128 CWide;
    CWide count = 0, sum = 0, sumOfSquares = 0;
};

CMoments getMomentsOfIndices(CHistogramView histogram)
{
    CMoments moments;
    for (int i = 0; i < std::ssize(histogram); ++i)
        moments.Add(i, histogram[i]);
    return moments;
}

}

int GetNthSmallest(Vtl::CArray<int> values, int index)
{
    Vtl::CheckInternal(0 <= index && index < values.Size());
    // Only the element at the index is sure to be in its final place; the others are merely split
    // around it.
    std::ranges::nth_element(values, values.begin() + index);
    return values[index];
}

int GetMedian(Vtl::CArray<int> values)
{
    // Read before the move, which may leave the array empty.
    const int index = values.Size() / 2;
    return GetNthSmallest(std::move(values), index);
}

int GetMedianOfSorted(const Vtl::CArray<int>& values)
{
    return values[values.Size() / 2];
}

int GetQuantile(Vtl::CArray<int> values, const Vtl::rational& fraction)
{
    const int index = getQuantileIndex(values.Size(), fraction);
    return GetNthSmallest(std::move(values), index);
}

int GetQuantileOfSorted(const Vtl::CArray<int>& values, const Vtl::rational& fraction)
{
    return values[getQuantileIndex(values.Size(), fraction)];
}

Vtl::rational GetQuantileRankOfSorted(const Vtl::CArray<int>& values, int value)
{
    Vtl::CheckInternal(!values.empty());
    const auto equal = std::ranges::equal_range(values, value);
    // Numerator and denominator are doubled to keep the halves whole: in 1, 2, 2, 5 the value 2
    // has rank (2 * 1 + 2) / 8 = 1/2. A missing value has an empty equal range, which starts where
    // it would be inserted.
    return {2 * (equal.begin() - values.begin()) + std::ssize(equal), 2 * std::ssize(values)};
}

int GetWeightedMedian(Vtl::CArray<CWeightedValue> values)
{
    return findValueReachingWeight(values, getTotalWeight(values) / 2);
}

int GetWeightedQuantile(Vtl::CArray<CWeightedValue> values, const Vtl::rational& fraction)
{
    Vtl::CheckInternal(isProperFraction(fraction));
    // A proper fraction, even rounded up, never exceeds the total, as findValueReachingWeight
    // requires.
    return findValueReachingWeight(values, (fraction * getTotalWeight(values)).Round());
}

CMeanAndDeviation GetMeanAndDeviation(const Vtl::CArray<int>& values)
{
    CMoments moments;
    for (const int value : values)
        moments.Add(value, 1);
    return moments.GetMeanAndDeviation();
}

CMeanAndDeviation HistogramGetMeanAndDeviation(CHistogramView histogram)
{
    return getMomentsOfIndices(histogram).GetMeanAndDeviation();
}

double HistogramCalculateVariance(CHistogramView histogram, int from, int to)
{
    // Indices are counted from 0 within the cells, not from the start of the range. That shifts
    // the mean but leaves the variance as it is.
    return getMomentsOfIndices(HistogramGetCells(histogram, from, to)).GetVariance();
}

int HistogramFindQuantile(CHistogramView histogram, const Vtl::rational& fraction)
{
    Vtl::CheckInternal(!histogram.empty() && (fraction == 0 || isProperFraction(fraction)));
    const int last = static_cast<int>(histogram.size()) - 1;
    const long long total = HistogramSum(histogram, 0, last + 1);
    // At most total - 1, so that the last occupied cell still passes it, and empty cells behind
    // that are never returned. In cells 2, 0, 3 the fraction 2/5 gives 2; cell 0 only uses that
    // up, and the answer is 2. Without any counts this is -1, and cell 0 passes at once.
    long long countToPass = std::min((fraction * total).Round(), total - 1);
    for (int i = 0; i < last; ++i) {
        countToPass -= histogram[i];
        if (countToPass < 0)
            return i;
    }
    return last;
}

}
