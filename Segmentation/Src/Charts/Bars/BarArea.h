#pragma once

#include "Platform/Vantle/Array.h"
#include "Toolset/Src/Geometry/Rects.h"

// Where the bars of a chart may stand, and the bars that were found there.

namespace Velmora {

// How bars stand on their base line. Places are page pixels.
struct CBarsBase {
    bool IsVertical = true;    // columns side by side; false: lying bars, one below the other
    bool GrowsForward = false; // they start from the line with their tops or lefts; false: with their bottoms or rights
    int BaseLine = 0;          // its y for columns, its x for lying bars

    // The edge with which a bar, or anything else in its place, stands on the line.
    int GetBaseEdge(const CSRect& bar) const
    {
        const CSInterval length = GetExtentAlong(bar, IsVertical);
        return GrowsForward ? length.start : length.end;
    }
    int GetDistanceToBaseLine(const CSRect& bar) const { return std::abs(GetBaseEdge(bar) - BaseLine); }
    bool operator==(const CBarsBase&) const = default;
};

// A stretch of a base line where several things begin or end side by side.
struct CBarArea : CBarsBase {
    CSRect Rect; // never empty

    bool operator==(const CBarArea&) const = default;
};
using CBarAreas = Vtl::CArray<CBarArea>;

// The bars of one chart, as every finder of bars gives them. None: nothing was found.
struct CBarGroup : CBarsBase {
    Vtl::CArray<CSRect> Bars; // in any order
    int BarWidth = -1;        // their thickness; at least 1 if there are any
    bool Is3D = false;        // drawn in perspective
};
using CBarGroups = Vtl::CArray<CBarGroup>;

}
