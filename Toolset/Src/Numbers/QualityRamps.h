#pragma once

#include "Platform/Objects/Quality.h"
#include "Platform/Vantle/Rational.h"

#include <concepts>

// How a measure becomes a quality: evenly between two bounds, truncated. The low bound is tested first, so a ramp with
// high <= low is a step behind low.

namespace Velmora {

// The worst up to low, the best from high on.
CQuality CalculateAscendingQuality(std::integral auto value, std::integral auto low, std::integral auto high)
{
    return value <= low    ? CQuality::WorstQuality
           : value >= high ? CQuality::BestQuality
                           : QualityOfRatio(1LL * value - low, 1LL * high - low);
}
CQuality CalculateAscendingQuality(const Vtl::rational& value, const Vtl::rational& low, const Vtl::rational& high);

// The best up to low, the worst from high on.
CQuality CalculateDescendingQuality(std::integral auto value, std::integral auto low, std::integral auto high)
{
    return value <= low    ? CQuality::BestQuality
           : value >= high ? CQuality::WorstQuality
                           : QualityOfRatio(1LL * high - value, 1LL * high - low);
}
CQuality CalculateDescendingQuality(const Vtl::rational& value, const Vtl::rational& low, const Vtl::rational& high);

}
