#pragma once

#include "Platform/Vantle/Array.h"
#include "Toolset/Inc/Axes.h"
#include "Toolset/Src/Geometry/Sides.h"

#include <algorithm>
#include <cstdlib>

// Questions about rectangles and intervals. Ends are exclusive; what only touches doesn't overlap.

namespace Velmora {

// Intervals

constexpr int GetCenter(CSInterval interval)
{
    return (interval.start + interval.end) / 2;
}
constexpr bool Intersects(CSInterval a, CSInterval b)
{
    return a.start < b.end && b.start < a.end;
}
using ::Intersects;
// Ends may coincide.
constexpr bool Contains(CSInterval outer, CSInterval inner)
{
    return outer.start <= inner.start && inner.end <= outer.end;
}
// The length that both have in common; 0: none.
constexpr int GetOverlap(CSInterval a, CSInterval b)
{
    return std::max(std::min(a.end, b.end) - std::max(a.start, b.start), 0);
}
// The length between both; 0: they touch or overlap.
constexpr int GetGap(CSInterval a, CSInterval b)
{
    return std::max(std::max(a.start, b.start) - std::min(a.end, b.end), 0);
}
// Nothing in common: all zeros.
constexpr CSInterval GetIntersection(CSInterval a, CSInterval b)
{
    const CSInterval common(std::max(a.start, b.start), std::min(a.end, b.end));
    return common.IsEmpty() ? CSInterval() : common;
}
// The shortest interval around both. An empty one doesn't count.
constexpr CSInterval GetHull(CSInterval a, CSInterval b)
{
    return a.IsEmpty() ? b : b.IsEmpty() ? a : CSInterval(std::min(a.start, b.start), std::max(a.end, b.end));
}

// Rectangles

constexpr int GetCenterX(const CSRect& rect)
{
    return GetCenter(GetColumns(rect));
}
constexpr int GetCenterY(const CSRect& rect)
{
    return GetCenter(GetRows(rect));
}
constexpr long long GetArea(const CSRect& rect)
{
    return static_cast<long long>(rect.Width()) * rect.Height();
}
// Sides may coincide.
constexpr bool Contains(const CSRect& outer, const CSRect& inner)
{
    return Contains(GetColumns(outer), GetColumns(inner)) && Contains(GetRows(outer), GetRows(inner));
}
constexpr int GetHorzOverlap(const CSRect& a, const CSRect& b)
{
    return GetOverlap(GetColumns(a), GetColumns(b));
}
constexpr int GetVertOverlap(const CSRect& a, const CSRect& b)
{
    return GetOverlap(GetRows(a), GetRows(b));
}
constexpr int GetHorzGap(const CSRect& a, const CSRect& b)
{
    return GetGap(GetColumns(a), GetColumns(b));
}
constexpr int GetVertGap(const CSRect& a, const CSRect& b)
{
    return GetGap(GetRows(a), GetRows(b));
}

constexpr int GetSideCoordinate(const CSRect& rect, TSide side)
{
    return side == S_Left ? rect.left : side == S_Top ? rect.top : side == S_Right ? rect.right : rect.bottom;
}
// What the side sweeps over on its way out to the coordinate; empty if that isn't outside.
constexpr CSRect GetStripBeside(const CSRect& rect, TSide side, int coordinate)
{
    const int own = GetSideCoordinate(rect, side);
    const CSInterval across = IsStartSide(side) ? CSInterval(coordinate, own) : CSInterval(own, coordinate);
    return MakeRect(GetExtentAlong(rect, IsVerticalSide(side)), across, IsVerticalSide(side));
}

constexpr CSRect Transposed(const CSRect& rect)
{
    return {rect.top, rect.left, rect.bottom, rect.right};
}
// Each side moved outwards, or inwards by a negative distance; sides that cross over are left so.
constexpr CSRect Inflated(const CSRect& rect, int dx, int dy)
{
    return {rect.left - dx, rect.top - dy, rect.right + dx, rect.bottom + dy};
}
constexpr CSRect InflatedAlong(const CSRect& rect, bool isVertical, int along, int across)
{
    return isVertical ? Inflated(rect, across, along) : Inflated(rect, along, across);
}

// The smallest rectangle around all rectangles, or around all objects that the range points to.
template<class TObjects>
CSRect GetBoundingRect(const TObjects& objects)
{
    CSRect bounds;
    for (const auto& object : objects) {
        if constexpr (requires { bounds |= object; })
            bounds |= object;
        else
            bounds |= object->GetRect();
    }
    return bounds;
}

// Of all objects that the range points to, in its order.
template<class TObjects>
Vtl::CArray<CSRect> GetRects(const TObjects& objects)
{
    Vtl::CArray<CSRect> rects;
    for (const auto& object : objects)
        rects.Add(object->GetRect());
    return rects;
}
// What several of them cover counts for each.
template<class TObjects>
long long SumRectAreas(TObjects&& objects)
{
    long long area = 0;
    for (const auto& object : objects)
        area += GetArea(object->GetRect());
    return area;
}

// Side by side, more than minDistance from centre to centre, and both pairs of ends less than maxEndShift apart.
inline bool AreRectsParallelWithAlignedEnds(
    const CSRect& a, const CSRect& b, bool isVertical, int maxEndShift, int minDistance)
{
    const CSInterval endsOfA = GetExtentAlong(a, isVertical), endsOfB = GetExtentAlong(b, isVertical);
    const int distance = GetCenter(GetExtentAcross(a, isVertical)) - GetCenter(GetExtentAcross(b, isVertical));
    return std::abs(endsOfA.start - endsOfB.start) < maxEndShift && std::abs(endsOfA.end - endsOfB.end) < maxEndShift &&
           std::abs(distance) > minDistance;
}

}
