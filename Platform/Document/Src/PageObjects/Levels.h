#pragma once

#include "Toolset/Inc/Medians.h"

#include <span>

namespace Velmora::PageObjects {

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
