#pragma once

#include "Toolset/Inc/Geometry.h"

// Text and separators run along one axis: x, or y when they are vertical. Their height or thickness lies across it.

namespace Velmora {

inline CSInterval GetAlong(const CSRect& rect, bool isVertical)
{
    return isVertical ? CSInterval(rect.top, rect.bottom) : CSInterval(rect.left, rect.right);
}

inline CSInterval GetAcross(const CSRect& rect, bool isVertical)
{
    return GetAlong(rect, !isVertical);
}

inline CSRect ReplaceAcross(const CSRect& rect, bool isVertical, int start, int end)
{
    return isVertical ? CSRect(start, rect.top, end, rect.bottom) : CSRect(rect.left, start, rect.right, end);
}

}
