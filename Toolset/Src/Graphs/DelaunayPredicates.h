#pragma once

#include "Toolset/Inc/Geometry.h"

namespace Velmora {

// A point of the page, or one infinitely far out in a direction.
struct CDelaunayTriangulationPoint {
    CSPoint Place;
    bool IsInfinite = false; // then the place is the direction, one step along an axis
    bool operator==(const CDelaunayTriangulationPoint&) const = default;
};

// Both are exact. With infinite points they give the answer that holds once these are far enough out, all equally far.

// The sign of the cross product (b - a) x (c - a).
int GetOrientation(CDelaunayTriangulationPoint a, CDelaunayTriangulationPoint b, CDelaunayTriangulationPoint c);
// Strictly inside the circle through a, b and c, whose orientation is positive.
bool IsInCircle(CDelaunayTriangulationPoint a, CDelaunayTriangulationPoint b, CDelaunayTriangulationPoint c,
    CDelaunayTriangulationPoint point);

}
