#pragma once

#include "CompoundPage/Areas/PageArea.h"
#include "Platform/Document/ObjectsExtraction.h"

namespace Velmora {

// The lines that face a gap across the area from both sides, with no other line between. From left to right beside a
// vertical gap, from top to bottom beside a horizontal one.
struct CNeighbourLines {
    CLines Before, After;
};

CNeighbourLines FindNeighbourLines(const CPageArea& area, int resolution, CSInterval gap, bool isVertical);

}
