/*
 * Finds where horizontal and vertical separators meet at their ends, and whether some lie apart
 * from each other. For corners, the vertical separators go into a spatial map, which is then
 * probed around both ends of each horizontal one; candidates must pass exact checks of overshoot
 * and distance. The kind of probe that found a corner isn't kept: GetKind judges anew by the
 * centres.
 */
#include "Toolset/Src/Separators/SeparatorsCorners.h"

namespace Velmora {

namespace {

bool areWithinDistance(const CSRect& a, const CSRect& b, long long distance)
{
    // Squares are compared, so no root is needed, and long long keeps them from overflowing. With
    // distance 10, gaps of 6 and 8 just pass, as 36 + 64 = 100.
    const long long dx = GetHorzGap(a, b), dy = GetVertGap(a, b);
    return dx * dx + dy * dy <= distance * distance;
}

// Where the vertical separator of such a corner must lie: through these columns, and within these rows.
Vtl::CRect getProbe(const CSRect& horizontal, TCornerKind kind, int margin, const CSRect& verticalBounds)
{
    // Take a horizontal separator with columns 100 to 500 and rows 50 to 54, and margin 10. For a
    // top left corner the probe has columns 90 to 110 and begins at row 40, so a vertical
    // separator may start at row 45 but not at 35.
    const int x = kind == CK_TopLeft || kind == CK_BottomLeft ? horizontal.left : horizontal.right;
    if (kind == CK_TopLeft || kind == CK_TopRight)
        return {x - margin, horizontal.top - margin, x + margin, verticalBounds.bottom};
    return {x - margin, verticalBounds.top, x + margin, horizontal.bottom + margin};
}

Vtl::CArray<CSRect> getRectsEndingInArea(
    const CSeparatorVariants& separators, bool isVertical, const CSRect& area, int minLength)
{
    const CSInterval range = GetExtentAlong(area, isVertical);
    const auto isInRange = [&](int position) { return range.start <= position && position < range.end; };
    Vtl::CArray<CSRect> rects;
    for (const CSeparatorVariant separator : separators) {
        const CSInterval extent = GetExtentAlong(separator.GetRect(), isVertical);
        // One end within the range is enough. For an area from 100 to 200, a separator from 150 to
        // 400 counts, but one from 50 to 250 doesn't, as it passes right through. Its position
        // across isn't checked, so it may lie beside the area.
        if (extent.Length() >= minLength && (isInRange(extent.start) || isInRange(extent.end)))
            rects.Add(separator.GetRect());
    }
    return rects;
}

}

TCornerKind GetCenterQuadrant(const CSRect& horizontal, const CSRect& vertical)
{
    // Rows grow downwards, so a greater centre means that the vertical separator hangs below the
    // horizontal one, as at the top of a frame.
    const bool isLeft = GetCenterX(vertical) < GetCenterX(horizontal);
    if (GetCenterY(vertical) > GetCenterY(horizontal))
        return isLeft ? CK_TopLeft : CK_TopRight;
    return isLeft ? CK_BottomLeft : CK_BottomRight;
}

CSeparatorsCorner::CSeparatorsCorner(CSeparatorVariant horizontal, CSeparatorVariant vertical)
    : CRectangularArea({vertical.GetLeft(), horizontal.GetTop(), vertical.GetRight(), horizontal.GetBottom()}),
      Horizontal(horizontal),
      Vertical(vertical)
{
}

Vtl::CArray<CSeparatorsCorner> FindSeparatorsCorners(
    const CSeparatorVariants& horizontal, const CSeparatorVariants& vertical, int margin)
{
    CRectangularAreasMapBody map;
    map.SetEstimatedObjectsCount(vertical.Size());
    // Objects are added in the order of the array, so the indices that the map returns serve for
    // it as well.
    for (const CSeparatorVariant separator : vertical)
        map.AddObject(&separator.GetSeparator());

    Vtl::CArray<CSeparatorsCorner> corners;
    for (const CSeparatorVariant separator : horizontal) {
        for (const TCornerKind kind : {CK_TopLeft, CK_TopRight, CK_BottomLeft, CK_BottomRight}) {
            const Vtl::CRect probe = getProbe(separator.GetRect(), kind, margin, map.GetObjectsRect());
            // The probe is as long as the page, but only what comes near the horizontal separator matters.
            const Vtl::CRect nearPart{
                probe.left, separator.GetTop() - margin - 1, probe.right, separator.GetBottom() + margin + 1};
            for (const int index : map.FindOverlapping(nearPart)) {
                const CSRect& rect = vertical[index].GetRect();
                // Overlapping the near part isn't enough: the whole height must fit into the full
                // probe, or a vertical separator that runs on past the horizontal one would make a
                // corner. The extra pixel above and below the near part lets in those exactly a
                // margin away, which the distance then decides.
                if (probe.top <= rect.top && rect.bottom <= probe.bottom &&
                    areWithinDistance(rect, separator.GetRect(), margin))
                    corners.Add({separator, vertical[index]});
            }
        }
    }
    return corners;
}

bool HasSeparatorsApartInBothAxes(
    const CSRect& area, int minLength, const CSeparatorVariants& vertical, const CSeparatorVariants& horizontal)
{
    if (area.IsEmpty())
        return false;
    const Vtl::CArray<CSRect> horizontalRects = getRectsEndingInArea(horizontal, false, area, minLength);
    for (const CSRect& a : getRectsEndingInArea(vertical, true, area, minLength)) {
        for (const CSRect& b : horizontalRects) {
            // A vertical separator with columns 10 to 14 and rows 0 to 100 is apart from a
            // horizontal one with columns 50 to 200 and rows 150 to 154. At rows 80 to 84 they
            // would share rows.
            if (!Intersects(GetRows(a), GetRows(b)) && !Intersects(GetColumns(a), GetColumns(b)))
                return true;
        }
    }
    return false;
}

}
