#pragma once

#include "Platform/Vantle/Rational.h"

namespace Velmora {

// The mean of values that come one by one. Rounded to the nearest.
class CWeightedMean {
public:
    void Add(int value, int weight)
    {
        sum += static_cast<long long>(value) * weight;
        total += weight;
    }
    // The other value is that without any weight.
    int Get(int otherwise = -1) const { return total > 0 ? static_cast<int>(Vtl::RoundDiv(sum, total)) : otherwise; }

private:
    long long sum = 0, total = 0;
};

}
