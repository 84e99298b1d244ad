/*
 * Finds pairs of a vertical and a horizontal separator that meet and cut off a corner of the area
 * with text in it. For each side of the area, the separators that reach it without meeting text
 * are selected first. The corners are then tried in a fixed order, each with the separators open
 * to its own two sides, and the first pair that fits is taken. Frames already found are handed on
 * to the next search, so that a later corner can't claim a place that overlaps them.
 */
#include "Separators/Frames/CornerFrames.h"

#include "Separators/Frames/SeparatorsPool.h"
#include "Toolset/Src/Geometry/RectOrders.h"

#include <optional>

namespace Velmora {

namespace {

using CCornerFrames = Vtl::CArray<CCornerSeparatorsFrame>;

constexpr int maxJointGapInTextHeights = 4;

// At most half of each runs on behind the joint.
bool formCorner(TAreaCorner corner, const CSRect& vertical, const CSRect& horizontal)
{
    // For a left corner, what runs on is the part of the horizontal one to the right of the
    // vertical one's centre. With that centre at 100, a horizontal one from 20 to 120 runs on by
    // 20 of its 100 pixels and passes. One that ends short of the centre has a negative overshoot
    // and passes too; the search limits that gap.
    const int x = GetCenterX(vertical), y = GetCenterY(horizontal);
    const int horzOvershoot = IsLeftCorner(corner) ? horizontal.right - x : x - horizontal.left;
    const int vertOvershoot = IsTopCorner(corner) ? vertical.bottom - y : y - vertical.top;
    return 2 * horzOvershoot <= horizontal.Width() && 2 * vertOvershoot <= vertical.Height();
}

CSRect getEnclosedRect(const CSRect& area, TAreaCorner corner, const CSRect& vertical, const CSRect& horizontal)
{
    const auto columns =
        IsLeftCorner(corner) ? CSInterval(area.left, vertical.left) : CSInterval(vertical.right, area.right);
    const auto rows =
        IsTopCorner(corner) ? CSInterval(area.top, horizontal.top) : CSInterval(horizontal.bottom, area.bottom);
    return {columns.start, rows.start, columns.end, rows.end};
}

// Whether either would meet text if it were prolonged to the other.
bool hasTextInJoint(const CFramesArea& area, const CSRect& vertical, const CSRect& horizontal)
{
    // The gaps below and above the vertical one, then to the right and to the left of the
    // horizontal one. Where there is no such gap, the ends of the probe are swapped, and an empty
    // probe has no text.
    return area.HasText({vertical.left, vertical.bottom, vertical.right, horizontal.top}) ||
           area.HasText({vertical.left, horizontal.bottom, vertical.right, vertical.top}) ||
           area.HasText({horizontal.right, horizontal.top, vertical.left, horizontal.bottom}) ||
           area.HasText({vertical.right, horizontal.top, horizontal.left, horizontal.bottom});
}

std::optional<CCornerSeparatorsFrame> findFrame(const CFramesArea& area, TAreaCorner corner,
    const CSeparatorVariants& verticals, const CSeparatorsPool& horizontals, const CCornerFrames& taken)
{
    // A text height of 20 gives 81. If the height is unknown this is 1, and the two must at least
    // touch.
    const int reach = maxJointGapInTextHeights * area.GetTextHeight() + 1; // a pixel beyond the widest gap
    for (const CSeparatorVariant vertical : verticals) {
        for (const CSeparatorVariant horizontal : horizontals.Find(Inflated(vertical.GetRect(), reach, reach))) {
            if (!formCorner(corner, vertical.GetRect(), horizontal.GetRect()))
                continue;
            const CSRect enclosed = getEnclosedRect(area.GetRect(), corner, vertical.GetRect(), horizontal.GetRect());
            const bool isFree =
                std::ranges::none_of(taken, [&](const auto& frame) { return Intersects(frame.Rect, enclosed); });
            if (isFree && area.HasText(enclosed) && !hasTextInJoint(area, vertical.GetRect(), horizontal.GetRect()))
                return CCornerSeparatorsFrame{corner, vertical, horizontal, enclosed};
        }
    }
    return {};
}

}

CCornerFrames FindCornerFrames(
    const CFramesArea& area, const CSeparatorVariants& verticals, const CSeparatorVariants& horizontals)
{
    std::array<CSeparatorVariants, 4> openTo; // by TSide
    for (const TSide side : AllSides) {
        const bool areVertical = !IsVerticalSide(side);
        openTo[side] = area.SelectOpen(areVertical ? verticals : horizontals, side);
        // One side without any open separator rules out frames in all four corners, even in those
        // that don't touch this side.
        if (openTo[side].empty())
            return {};
        // The order matters, since findFrame returns the first pair that fits.
        Vtl::QuickSort(openTo[side], CCompareByRectStart{!areVertical});
    }

    const CSeparatorsPool openToLeft(openTo[S_Left]), openToRight(openTo[S_Right]);
    CCornerFrames frames;
    for (const TAreaCorner corner : {AC_TopLeft, AC_TopRight, AC_BottomLeft, AC_BottomRight}) {
        if (const auto frame = findFrame(area, corner, openTo[IsTopCorner(corner) ? S_Top : S_Bottom],
                IsLeftCorner(corner) ? openToLeft : openToRight, frames))
            frames.Add(*frame);
    }
    return frames;
}

}
