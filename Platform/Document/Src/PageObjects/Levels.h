#pragma once

#include <algorithm>
#include <compare>
#include <span>
#include <vector>

namespace Velmora::PageObjects {

// The middle one of the sorted values, of two the higher one; -1: no values. They lose their order.
template<class T>
T FindMedian(std::vector<T>& values)
{
    if (values.empty())
        return -1;
    const auto middle = values.begin() + values.size() / 2;
    std::ranges::nth_element(values, middle);
    return *middle;
}

// One side of a letter: where it lies, and how much it counts.
struct CWeightedValue {
    int Value = 0;
    int Weight = 0;
    auto operator<=>(const CWeightedValue&) const = default;
};

// The place at which most of the values agree, as the bottoms of letters do on their base line: the weighted median of
// the heaviest group that lies within `spread`. Weight is that group's; 0: no values. Of equal groups the first counts.
// The values must be sorted.
inline CWeightedValue FindLevel(std::span<const CWeightedValue> values, int spread)
{
    size_t groupStart = 0, groupEnd = 0;
    int groupWeight = 0;
    int weight = 0;
    for (size_t start = 0, end = 0; end < values.size(); weight -= values[start++].Weight) {
        while (end < values.size() && values[end].Value - values[start].Value <= spread)
            weight += values[end++].Weight;
        if (weight > groupWeight) {
            groupStart = start;
            groupEnd = end;
            groupWeight = weight;
        }
    }
    int below = 0;
    for (size_t i = groupStart; i < groupEnd; ++i) {
        below += values[i].Weight;
        if (2 * below >= groupWeight)
            return {values[i].Value, groupWeight};
    }
    return {};
}

}
