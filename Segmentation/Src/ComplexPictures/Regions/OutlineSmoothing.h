#pragma once

#include "Toolset/Src/Images/Regions.h"

#include <functional>

namespace Velmora {

struct COutlineObstacle {
    CSRect Rect;
    const Image::IRegion* Shape = nullptr; // null: it fills the rectangle
};
// Gives those that lie in a place.
using CObstaclesInPlace = std::function<Vtl::CArray<COutlineObstacle>(const CSRect& place)>;

// Fills the bays of the outline that open to the left or to the right, as far out as no obstacle lies in them. False:
// the region stays as it is.
bool FillBays(Image::IRegion& region, const CObstaclesInPlace& findObstacles);

}
