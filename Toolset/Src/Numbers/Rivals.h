#pragma once

#include "Platform/Objects/Quality.h"

// When one of two things that were found in one place clearly outdoes the other.

namespace Velmora {

// Of sizes, such as areas.
constexpr bool IsMoreThanTwoAndHalfTimes(long long a, long long b)
{
    return a > 5 * b / 2;
}

// Whether the second quality is below seven eighths of the first.
inline bool IsBelowSevenEighths(CQuality a, CQuality b)
{
    return b < a * CQuality(896);
}

}
