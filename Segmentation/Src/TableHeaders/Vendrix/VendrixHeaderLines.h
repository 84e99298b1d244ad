#pragma once

#include "Platform/Document/ObjectsExtraction.h"
#include "Separators/SplitPoint.h"
#include "Toolset/Src/Geometry/Sides.h"

// The short lines by which one knows some heads. Nothing is drawn between the levels of these: one sees that a level
// begins by the lines that start there, where a wide cell branches.
//
//     -----+-------------       A head at the top, of two levels. The line between C and D starts
//          |   BBBBB            inside it, and leads to the drawn line at which the head ends.
//      AAA |  CC | DD
//     -----+-----+-------

namespace Velmora {

// Where such a head is looked for. All is lent.
struct CVendrixHeaderArea {
    TSide Side;     // at the top, where the lines run downwards, or at the left, where they run to the right
    CSRect Rect;    // the table, or only its head
    int TextHeight; // in pixels, at least 1
    const CLineFragments& Texts;
    const CSplitPoints &HorzSplitPoints, &VertSplitPoints; // by position

    bool HasVerticalLines() const { return Side == S_Top; }
    // Those whose pieces are the short lines.
    const CSplitPoints& GetDrawnLines() const { return HasVerticalLines() ? VertSplitPoints : HorzSplitPoints; }
    // Those that may part two levels, or the head from the body.
    const CSplitPoints& GetBoundaries() const { return HasVerticalLines() ? HorzSplitPoints : VertSplitPoints; }
};

// The pieces of a split point that are drawn, dashes among them.
CSplitPointPieces GetDrawnPieces(const CSplitPoint& splitPoint);

// Lines that start inside the area, and reach a drawn boundary.
CSplitPointPieces FindVendrixHeaderLineStarts(const CVendrixHeaderArea& area);
// Lines in a head at the top that also end there, before any boundary. At the left there are none.
CSplitPointPieces FindVendrixOutstandingLines(const CVendrixHeaderArea& area);

// The boundary at which the head ends, by index: it is the next for most of the lines. -1: there is no head.
int FindVendrixHeaderEnd(
    const CVendrixHeaderArea& area, const CSplitPointPieces& lineStarts, const CSplitPointPieces& outstandingLines);
inline int FindVendrixHeaderEnd(const CVendrixHeaderArea& area)
{
    return FindVendrixHeaderEnd(area, FindVendrixHeaderLineStarts(area), FindVendrixOutstandingLines(area));
}

}
