#pragma once

namespace Velmora {

enum TTextAlignment {
    TA_Undefined,
    TA_Left,
    TA_Right,
    TA_LeftAndRight, // but for the start of the first line and the end of the last
    TA_Center
};

constexpr bool HasLeftEdge(TTextAlignment alignment)
{
    return alignment == TA_Left || alignment == TA_LeftAndRight;
}

constexpr bool HasRightEdge(TTextAlignment alignment)
{
    return alignment == TA_Right || alignment == TA_LeftAndRight;
}

}
