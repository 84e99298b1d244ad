#pragma once

#include "Toolset/Src/Separators/SeparatorsBox.h"

// The sides of boxes: made of separators, or supposed where there are none.

namespace Velmora {

// Joins separators of one direction that lie in one line, less than maxGap apart and with no blocker between them.
// Horizontal sides come ordered by top, then left; vertical ones by left, then top.
Vtl::CArray<CSeparatorsBoxSide> JoinToSides(
    const CSeparatorVariants& separators, bool isVertical, int maxGap, const CRectangularAreasMapBody& blockers);

// One pixel thick, midway between the ends of the two sides that it would connect.
CSRect GetMissingSideRect(TSide missing, const CSRect& previous, const CSRect& next);

// Gives the sides of the boxes that have no separators those that lie along them, however short they are.
void CompleteMissingSides(
    CSeparatorsBoxes& boxes, const CSeparatorVariants& separators, bool isVertical, int resolution);

}
