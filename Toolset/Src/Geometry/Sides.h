#pragma once

// The four sides of a rectangle.

namespace Velmora {

enum TSide { S_Left, S_Top, S_Right, S_Bottom };
inline constexpr TSide AllSides[] = {S_Left, S_Top, S_Right, S_Bottom};

constexpr bool IsVerticalSide(TSide side)
{
    return side == S_Left || side == S_Right;
}

// The side where coordinates begin, of the two that lie opposite each other.
constexpr bool IsStartSide(TSide side)
{
    return side == S_Left || side == S_Top;
}

// Clockwise.
constexpr TSide GetNextSide(TSide side)
{
    return AllSides[(side + 1) % 4];
}
constexpr TSide GetOppositeSide(TSide side)
{
    return AllSides[(side + 2) % 4];
}
constexpr TSide GetPreviousSide(TSide side)
{
    return AllSides[(side + 3) % 4];
}

}
