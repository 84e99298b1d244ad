#pragma once

#include <algorithm>
#include <compare>
#include <vector>

namespace Velmora {

// Element n / 2 in ascending order: of two in the middle, the greater; -1: no values. They lose their order.
template<class T>
T FindMedian(std::vector<T>& values)
{
    if (values.empty())
        return -1;
    const auto middle = values.begin() + values.size() / 2;
    std::ranges::nth_element(values, middle);
    return *middle;
}

struct CWeightedValue {
    int Value = 0;
    int Weight = 0; // not negative
    auto operator<=>(const CWeightedValue&) const = default;
};

}
