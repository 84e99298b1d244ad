#pragma once

#include "Separators/Boxes/SidesGraph.h"

// Every closed walk of sides is proposed as a box; these sort out the ones that aren't frames of their own.

namespace Velmora {

// Those that one of the sides runs into or out of, by more than the tolerance and further than that from the corners.
void RemoveCrossedBoxes(
    Vtl::CArray<CBoxOutline>& outlines, const Vtl::CArray<CSeparatorsBoxSide>& sides, int tolerance);

// Orders the boxes by area, largest first. One that only adds a loose side to a box inside it goes. Of all that overlap
// any other after that, only the largest stays, also if they lie in several places.
void ResolveOverlappingBoxes(CSeparatorsBoxes& boxes);

// All that have a separator in common with another one.
void RemoveBoxesWithSharedSeparators(CSeparatorsBoxes& boxes);

}
