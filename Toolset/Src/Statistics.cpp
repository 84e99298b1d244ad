/*
 * Picks medians and quantiles as actual elements, never as averages. Functions for unsorted values
 * take a copy, as selecting or sorting reorders it; those for sorted ones index directly and rely
 * on ascending order.
 */
#include "Toolset/Src/Statistics.h"

namespace Velmora {

namespace {

bool isProperFraction(const Vtl::rational& fraction)
{
    return 0 < fraction.Numerator() && fraction.Numerator() < fraction.Denominator();
}

int getQuantileIndex(int count, const Vtl::rational& fraction)
{
    Vtl::CheckInternal(isProperFraction(fraction));
    // Exact arithmetic and a fraction below 1 keep the index below the count. A quarter of 10
    // values gives 2.5, so index 2.
    return static_cast<int>((fraction * count).Floor());
}

// The element that sorting would bring to the index.
int select(Vtl::CArray<int>& values, int index)
{
    std::ranges::nth_element(values, values.begin() + index);
    return values[index];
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
    // Needs no end condition, as the weights add up to at least what is sought. For value 1 with
    // weight 1, 4 with 2 and 9 with 4, half of 7 is 3, which is used up at 4.
    for (int i = 0;; ++i) {
        weight -= values[i].Weight;
        if (weight <= 0)
            return values[i].Value;
    }
}

}

int GetMedian(Vtl::CArray<int> values)
{
    return select(values, values.Size() / 2);
}

int GetMedianOfSorted(const Vtl::CArray<int>& values)
{
    return values[values.Size() / 2];
}

int GetQuantile(Vtl::CArray<int> values, const Vtl::rational& fraction)
{
    return select(values, getQuantileIndex(values.Size(), fraction));
}

int GetQuantileOfSorted(const Vtl::CArray<int>& values, const Vtl::rational& fraction)
{
    return values[getQuantileIndex(values.Size(), fraction)];
}

Vtl::rational GetQuantileRankOfSorted(const Vtl::CArray<int>& values, int value)
{
    Vtl::CheckInternal(!values.empty());
    const auto equal = std::ranges::equal_range(values, value);
    // Doubling both parts keeps the halves whole. In 1, 3, 3, 7 the value 3 gets (2 + 2) / 8 =
    // 1/2; the absent 5 gets 6/8.
    return {2 * (equal.begin() - values.begin()) + std::ssize(equal), 2 * std::ssize(values)};
}

int GetWeightedMedian(Vtl::CArray<CWeightedValue> values)
{
    return findValueReachingWeight(values, getTotalWeight(values) / 2);
}

}
