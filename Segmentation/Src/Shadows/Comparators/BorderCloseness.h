#pragma once

#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

// How close an object lies to the nearer one of two opposite borders: the best up to the first distance, the worst from the
// second on.
inline CQuality RateBorderCloseness(CSInterval borders, CSInterval object, int best, int worst)
{
    const int distance = std::min(std::abs(borders.start - object.start), std::abs(borders.end - object.end));
    return CalculateDescendingQuality(distance, best, worst);
}

}
