#pragma once

#include "Platform/Objects/Quality.h"
#include "Toolset/Src/Geometry/Rects.h"

// Whether two things were found in one place, and when one of them clearly outdoes the other.

namespace Velmora {

// All sides differ by no more than the tolerance.
constexpr bool AreRectsClose(const CSRect& a, const CSRect& b, int tolerance)
{
    return Contains(Inflated(a, tolerance, tolerance), b) && Contains(Inflated(b, tolerance, tolerance), a);
}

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
