#pragma once

#include "Toolset/Src/Separators/SeparatorsBox.h"

namespace Velmora {

// A box that only points to its sides: most of them are dropped, and sides may hold hundreds of separators.
struct CBoxOutline {
    CSRect Rect;
    std::array<const CSeparatorsBoxSide*, 4> Sides; // by TSide; null: missing

    CSeparatorsBox ToBox() const;
};

// All boxes whose sides end at most maxGap pixels from each other in the corners: the closed ones first, then, if
// allowed, those without a left or right side, then those without a top or bottom. None is empty. There are none at all
// where the sides combine in too many ways, as in a pattern.
Vtl::CArray<CBoxOutline> FindBoxOutlines(const Vtl::CArray<CSeparatorsBoxSide>& horizontalSides,
    const Vtl::CArray<CSeparatorsBoxSide>& verticalSides, int maxGap, bool shouldAllowMissingSide);

}
