#pragma once

#include "Platform/Objects/Quality.h"
#include "Platform/Vantle/Rational.h"

// Ramps between two bounds, to the nearest. Those of the toolset truncate.

namespace Velmora {

// The best up to low, the worst from high on.
inline CQuality CalculateRoundedFall(long long value, long long low, long long high)
{
    return value <= low    ? CQuality::BestQuality
           : value >= high ? CQuality::WorstQuality
                           : CQuality(static_cast<int>(Vtl::RoundDiv((high - value) * 1024, high - low)));
}
// The worst up to low, the best from high on.
inline CQuality CalculateRoundedRise(long long value, long long low, long long high)
{
    return CalculateRoundedFall(-value, -high, -low);
}

}
