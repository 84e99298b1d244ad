#pragma once

// The four sides of a rectangle.

namespace Velmora {

enum TSide { S_Left, S_Top, S_Right, S_Bottom };
inline constexpr TSide AllSides[] = {S_Left, S_Top, S_Right, S_Bottom};

constexpr bool IsVerticalSide(TSide side)
{
    return side == S_Left || side == S_Right;
}

}
