#pragma once

#include "Text/Regions/EdgeProfile.h"

// From the ragged edge of a block to the edge of its region. A limit tells how far out that may go; it has the
// positions of the edge and nowhere lies inside it. All lengths are in pixels.

namespace Velmora::RegionForming {

// A notch drops by minDepth or more, and within maxWidth comes back to less than that. It is filled level with what
// lies before it.
CEdgeProfile FillNotches(const CEdgeProfile& edge, int maxWidth, int minDepth);

// The edge moved outwards, and around its corners, as far as the limit allows.
CEdgeProfile AddMargin(const CEdgeProfile& edge, const CEdgeProfile& limit, int margin);

// A line between edge and limit with few steps, each straight stretch as far in as it can be. Only where the corridor
// itself jumps by more than its width may the line leave it, for one position on either side of the jump.
CEdgeProfile SmoothEdge(const CEdgeProfile& edge, const CEdgeProfile& limit);

// Where opposite edges have passed each other and then part again, each becomes the outer one of its values at the
// beginning of the crossing and just after it.
void RepairCrossings(CEdgeProfile& first, CEdgeProfile& second);

}
