#pragma once

#include "MultiColumn/StructureFinder/ColumnBounds.h"

namespace Velmora {

// Finds the contours of a column along the paths of its sides, around what is set into it. False: a side can't be
// drawn.
bool FindSideContours(const CColumnsArea& area, CColumnBounds& column);

// Shortens a path to what lies before the node, or else behind it; unchanged if the node isn't on it. False: nothing is
// left.
bool CutPathAt(const CDivisionGraphNode& node, bool keepsStart, CDivisionPath& path);

}
