#pragma once

#include "Toolset/Src/Geometry/RectOrders.h"

namespace Velmora {

// Goes down two columns side by side, whose things are ordered from top to bottom, and visits pairs that may stand next
// to each other. Whichever ends first makes room for the one below it.
template<class TThings, class TVisit>
void WalkNeighbours(const TThings& left, const TThings& right, const TVisit& visit)
{
    for (auto a = left.begin(), b = right.begin(); a != left.end() && b != right.end();) {
        visit(**a, **b);
        ByBottom(*a, *b) ? ++a : ++b;
    }
}

}
