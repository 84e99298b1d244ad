#pragma once

#include "Toolset/Src/Separators/SeparatorVariant.h"

// Small groups of separators that together bound a part of an area. All but the corner are made of vertical ones:
//
//     simple      extended     shifted      zigzag      corner
//                    |          |            |          text |
//     |    |       |   |        |    |          |       -----+
//     |    |       |   |        |    |          |
//                    |               |       |

namespace Velmora {

// Two separators side by side around a column.
struct CSeparatorsPair {
    CSeparatorVariant Left, Right;

    // The rows in which both run.
    CSInterval GetOverlap() const { return GetIntersection(GetRows(Left.GetRect()), GetRows(Right.GetRect())); }
    // Those rows, from centre to centre.
    CSRect GetInnerRect() const { return MakeRect(GetOverlap(), {Left.GetCenterX(), Right.GetCenterX()}, true); }
    // Those rows, with both separators.
    CSRect GetOuterRect() const { return MakeRect(GetOverlap(), {Left.GetLeft(), Right.GetRight()}, true); }
};

// A pair that begins and ends at about the same height.
struct CSimpleSeparatorsFrame : CSeparatorsPair {
    CSRect GetRect() const { return GetOuterRect(); }
};

// Such a pair, continued by one separator above its column and one below.
struct CExtendedSeparatorsFrame : CSeparatorsPair {
    CSeparatorVariant Top, Bottom;

    CSRect GetRect() const { return {Left.GetLeft(), Top.GetTop(), Right.GetRight(), Bottom.GetBottom()}; }
};

// A pair of which one begins and ends higher than the other.
struct CShiftedSeparatorsFrame : CSeparatorsPair {
    bool IsLeftUpper = false;

    CSRect GetRect() const { return Left.GetRect() | Right.GetRect(); }
};

// A border between columns that steps aside and back.
struct CZigzagSeparatorsFrame {
    CSeparatorVariant Upper, Middle, Lower;

    CSRect GetRect() const { return Upper.GetRect() | Middle.GetRect() | Lower.GetRect(); }
};

enum TAreaCorner { AC_TopLeft, AC_TopRight, AC_BottomLeft, AC_BottomRight };

constexpr bool IsLeftCorner(TAreaCorner corner)
{
    return corner == AC_TopLeft || corner == AC_BottomLeft;
}
constexpr bool IsTopCorner(TAreaCorner corner)
{
    return corner == AC_TopLeft || corner == AC_TopRight;
}

// Two separators that meet and cut off a corner of the area.
struct CCornerSeparatorsFrame {
    TAreaCorner Corner = AC_TopLeft;
    CSeparatorVariant Vertical, Horizontal;
    CSRect Rect; // what they cut off, without themselves

    const CSRect& GetRect() const { return Rect; }
};

// The frames of an area are all of one kind: at most one array has any. Their rectangles don't overlap, and those of
// extended, shifted and zigzag frames share no column either.
struct CSeparatorsFrames {
    Vtl::CArray<CSimpleSeparatorsFrame> Simple;
    Vtl::CArray<CExtendedSeparatorsFrame> Extended;
    Vtl::CArray<CShiftedSeparatorsFrame> Shifted;
    Vtl::CArray<CZigzagSeparatorsFrame> Zigzag;
    Vtl::CArray<CCornerSeparatorsFrame> Corner;

    bool IsEmpty() const
    {
        return Simple.empty() && Extended.empty() && Shifted.empty() && Zigzag.empty() && Corner.empty();
    }
};

enum TSeparatorsFrameKind { SFK_Simple, SFK_Extended, SFK_Zigzag, SFK_Shifted, SFK_Corner };
using CSeparatorsFrameKinds = Vtl::CEnumSet<TSeparatorsFrameKind>;
inline constexpr CSeparatorsFrameKinds SFK_Vertical{SFK_Simple, SFK_Extended, SFK_Zigzag, SFK_Shifted},
    SFK_All = SFK_Vertical | SFK_Corner;

}
