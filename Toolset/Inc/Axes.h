#pragma once

#include "Toolset/Inc/Geometry.h"

// Code that treats both directions alike speaks of "along" and "across". Text and separators run along x, or along y
// when they are vertical; their height or thickness lies across.

namespace Velmora {

constexpr CSInterval GetColumns(const CSRect& rect)
{
    return {rect.left, rect.right};
}
constexpr CSInterval GetRows(const CSRect& rect)
{
    return {rect.top, rect.bottom};
}
constexpr CSInterval GetExtentAlong(const CSRect& rect, bool isVertical)
{
    return isVertical ? GetRows(rect) : GetColumns(rect);
}
constexpr CSInterval GetExtentAcross(const CSRect& rect, bool isVertical)
{
    return GetExtentAlong(rect, !isVertical);
}
constexpr CSRect MakeRect(CSInterval along, CSInterval across, bool isVertical)
{
    return isVertical ? CSRect(across.start, along.start, across.end, along.end)
                      : CSRect(along.start, across.start, along.end, across.end);
}
constexpr CSRect ReplaceAcross(const CSRect& rect, bool isVertical, int start, int end)
{
    return MakeRect(GetExtentAlong(rect, isVertical), {start, end}, isVertical);
}

}
