#pragma once

#include "Platform/Vantle/Array.h"
#include "Platform/Vantle/Rational.h"

// What is usual among measures. Thresholds everywhere depend on which element is picked, so each function says it.
// No values at all are an internal error; fractions lie strictly between 0 and 1.

namespace Velmora {

// Element n / 2 in ascending order: of two in the middle, the greater.
int GetMedian(Vtl::CArray<int> values);
int GetMedianOfSorted(const Vtl::CArray<int>& values);
// Element fraction * n, rounded down.
int GetQuantile(Vtl::CArray<int> values, const Vtl::rational& fraction);
int GetQuantileOfSorted(const Vtl::CArray<int>& values, const Vtl::rational& fraction);
// The share of the values below the given one; those equal to it count half.
Vtl::rational GetQuantileRankOfSorted(const Vtl::CArray<int>& values, int value);

struct CWeightedValue {
    int Value = 0;
    int Weight = 0; // not negative
    auto operator<=>(const CWeightedValue&) const = default;
};

// The first value, in ascending order, with which the weights reach half their total, rounded down.
int GetWeightedMedian(Vtl::CArray<CWeightedValue> values);

}
