#pragma once

#include "MultiColumn/DivisionGraph/FullIncutJudge.h"

namespace Velmora {

// One side of a column: the white path along it.
struct CColumnSidePath {
    CDivisionPath Path; // downwards; empty: the graph's own side
    // No other path of this side is further up, or further down if the search is from the bottom.
    bool IsOutermost = false;
};

// Finds the white path across a column, from left to right, that parts its text from what stands above it (or below
// it): a headline, a table, a picture. Empty: there is none. At least one side has a path, and not both are outermost.
CDivisionPath FindFullIncutPath(const CDivisionGraph& graph, const CColumnSidePath& left, const CColumnSidePath& right,
    const CFullIncutOptions& options);

}
