#pragma once

#include "Toolset/Src/Geometry/Rects.h"

// How far outside a chart things beside one of its sides lie, in pixels; negative inside.

namespace Velmora {

constexpr int GetDistanceOutside(const CSRect& chart, TSide side, int coordinate)
{
    const int own = GetSideCoordinate(chart, side);
    return IsStartSide(side) ? own - coordinate : coordinate - own;
}
constexpr int GetNearDistance(const CSRect& chart, TSide side, const CSRect& rect)
{
    return GetDistanceOutside(chart, side, GetSideCoordinate(rect, GetOppositeSide(side)));
}
constexpr int GetFarDistance(const CSRect& chart, TSide side, const CSRect& rect)
{
    return GetDistanceOutside(chart, side, GetSideCoordinate(rect, side));
}

}
