#pragma once

#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

// Which corner of a frame two separators would make.
enum TCornerKind { CK_TopLeft, CK_TopRight, CK_BottomLeft, CK_BottomRight };

// By where the centre of the vertical separator lies, seen from that of the horizontal one: below and to the left of it
// for a top left corner. Level centres count as bottom, and as right.
TCornerKind GetCenterQuadrant(const CSRect& horizontal, const CSRect& vertical);

// The place where an end of a horizontal separator comes close to an end of a vertical one. Its own rectangle has the
// columns of the vertical separator and the rows of the horizontal one.
struct CSeparatorsCorner : CRectangularArea {
    CSeparatorsCorner(CSeparatorVariant horizontal, CSeparatorVariant vertical);

    TCornerKind GetKind() const { return GetCenterQuadrant(Horizontal.GetRect(), Vertical.GetRect()); }
    CSRect GetPairBoundingRect() const { return Horizontal.GetRect() | Vertical.GetRect(); }

    CSeparatorVariant Horizontal, Vertical;
};

// The corners of separators that are at most the margin apart and overshoot each other by no more than it. They come by
// horizontal separator, and for each in the order of TCornerKind by the ends that meet. Short separators may meet with
// several ends, and then make the same corner up to four times.
Vtl::CArray<CSeparatorsCorner> FindSeparatorsCorners(
    const CSeparatorVariants& horizontal, const CSeparatorVariants& vertical, int margin);

// Whether a vertical and a horizontal separator share neither rows nor columns. Only those count that have the minimal
// length, and an end within the area's extent along them.
bool HasSeparatorsApartInBothAxes(
    const CSRect& area, int minLength, const CSeparatorVariants& vertical, const CSeparatorVariants& horizontal);

}
