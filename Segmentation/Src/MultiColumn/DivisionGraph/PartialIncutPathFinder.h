#pragma once

#include "MultiColumn/DivisionGraph/DijkstraPathFinder.h"
#include "MultiColumn/DivisionGraph/PartialIncutSides.h"

#include <map>

namespace Velmora {

// Where a way around an incut may begin or end: anywhere on a path along the column's side, or at any of some nodes.
// One of both is empty; if both are, there is no way.
struct CPartialIncutPathEnd {
    CDivisionPath Path = {}; // downwards
    CDivisionNodes Nodes = {};
};

// Where something is set into a column from one side, the white path along that side is interrupted. This finds the way
// around it, so that the incut is cut off whole and the column's own text is not.
class CPartialIncutPathFinder {
public:
    explicit CPartialIncutPathFinder(const CPartialIncutArea& area) : area(area) {}

    // Downwards, from the upper end to the lower one, of which at least one is a path. Empty: there is no good way.
    CDivisionPath FindPath(const CPartialIncutPathEnd& upper, const CPartialIncutPathEnd& lower);

private:
    class CSearch;
    using CSearches = std::map<const CDivisionGraphNode*, CDijkstraPathFinder>;

    const CPartialIncutArea area;
    CSearches searchesFrom, searchesTo; // by the node that they start or end at: most are asked many times
};

}
