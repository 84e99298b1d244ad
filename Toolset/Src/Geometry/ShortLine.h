#pragma once

#include "Platform/Vantle/Errors.h"
#include "Toolset/Inc/Geometry.h"

namespace Quillon {

// The endless line through two different points.
class CShortLine {
public:
    CShortLine(CSPoint from, CSPoint to) : from(from), dx(to.x - from.x), dy(to.y - from.y)
    {
        Vtl::CheckInternal(from != to);
    }

    // Looking along the line on the page: 1 to the right, -1 to the left, 0 on it.
    int GetSide(CSPoint point) const
    {
        const long long side = dx * (point.y - from.y) - dy * (point.x - from.x);
        return (side > 0) - (side < 0);
    }

private:
    CSPoint from;
    long long dx, dy;
};

}
