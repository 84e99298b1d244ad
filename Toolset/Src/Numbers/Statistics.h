#pragma once

#include "Platform/Vantle/Array.h"
#include "Platform/Vantle/Rational.h"
#include "Toolset/Inc/Medians.h"

#include <span>

// What is usual among measures. Thresholds everywhere depend on which element is picked, so each function says it.
// No values at all are an internal error; fractions lie strictly between 0 and 1.

namespace Velmora {

// The element that sorting would bring to the index.
int GetNthSmallest(Vtl::CArray<int> values, int index);
// Element n / 2 in ascending order: of two in the middle, the greater.
int GetMedian(Vtl::CArray<int> values);
int GetMedianOfSorted(const Vtl::CArray<int>& values);
// Element fraction * n, rounded down.
int GetQuantile(Vtl::CArray<int> values, const Vtl::rational& fraction);
int GetQuantileOfSorted(const Vtl::CArray<int>& values, const Vtl::rational& fraction);
// The share of the values below the given one; those equal to it count half.
Vtl::rational GetQuantileRankOfSorted(const Vtl::CArray<int>& values, int value);

// The first value, in ascending order, with which the weights reach half their total, rounded down.
int GetWeightedMedian(Vtl::CArray<CWeightedValue> values);
// The same for the fraction of the total, but rounded to the nearest.
int GetWeightedQuantile(Vtl::CArray<CWeightedValue> values, const Vtl::rational& fraction);

struct CMeanAndDeviation {
    double Mean = 0;
    double Deviation = 0; // the root of the mean squared distance from the mean
};

CMeanAndDeviation GetMeanAndDeviation(const Vtl::CArray<int>& values);

// In the following, cell i tells how often the value i occurs.

CMeanAndDeviation HistogramGetMeanAndDeviation(std::span<const int> histogram);
// Of the values from to to - 1; 0 when none of them occurs.
double HistogramCalculateVariance(std::span<const int> histogram, int from, int to);
// The first value with which the count passes the fraction of the total, rounded to the nearest; at most the greatest
// value that occurs, and 0 when none does. The fraction may be 0.
int HistogramFindQuantile(std::span<const int> histogram, const Vtl::rational& fraction);

}
