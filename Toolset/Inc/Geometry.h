#pragma once

#include "Platform/Vantle/Rect.h"

#include <algorithm>
#include <cstdint>

// Places on a page image in 16 bits: what is found on a page is kept by the thousand. Ends are exclusive everywhere, an
// empty value is valid everywhere. Compute in int; a value made from ints keeps their lower 16 bits.

struct CSPoint {
    int16_t x = 0, y = 0;

    constexpr CSPoint() = default;
    constexpr CSPoint(int x, int y) : x(static_cast<int16_t>(x)), y(static_cast<int16_t>(y)) {}
    constexpr bool operator==(const CSPoint&) const = default;
    friend std::ostream& operator<<(std::ostream& stream, const CSPoint& point)
    {
        return stream << Vtl::CPoint{point.x, point.y};
    }
};

// The pixels start to end - 1 of a row, a column or any other scale.
struct CSInterval {
    int16_t start = 0, end = 0;

    constexpr CSInterval() = default;
    constexpr CSInterval(int start, int end) : start(static_cast<int16_t>(start)), end(static_cast<int16_t>(end)) {}
    constexpr int Length() const { return end - start; }
    constexpr bool IsEmpty() const { return start >= end; }
    constexpr bool operator==(const CSInterval&) const = default;
    friend std::ostream& operator<<(std::ostream& stream, const CSInterval& interval)
    {
        return stream << '{' << interval.start << ", " << interval.end << '}';
    }
};

// The pixels of the columns left to right - 1 and the rows top to bottom - 1. All zeros stands for no rectangle.
struct CSRect {
    int16_t left = 0, top = 0, right = 0, bottom = 0;

    constexpr CSRect() = default;
    constexpr CSRect(int left, int top, int right, int bottom)
        : left(static_cast<int16_t>(left)),
          top(static_cast<int16_t>(top)),
          right(static_cast<int16_t>(right)),
          bottom(static_cast<int16_t>(bottom))
    {
    }
    // What lies outside 16 bits is cut off.
    constexpr explicit CSRect(const Vtl::CRect& rect)
        : CSRect(clamp(rect.left), clamp(rect.top), clamp(rect.right), clamp(rect.bottom))
    {
    }
    constexpr operator Vtl::CRect() const { return {left, top, right, bottom}; }

    constexpr int Width() const { return right - left; }
    constexpr int Height() const { return bottom - top; }
    constexpr bool IsEmpty() const { return left >= right || top >= bottom; }
    constexpr bool operator==(const CSRect&) const = default;
    friend std::ostream& operator<<(std::ostream& stream, const CSRect& rect) { return stream << Vtl::CRect(rect); }

    // The pixels common to both; nothing in common: all zeros.
    friend constexpr CSRect operator&(const CSRect& a, const CSRect& b)
    {
        const CSRect common(
            std::max(a.left, b.left), std::max(a.top, b.top), std::min(a.right, b.right), std::min(a.bottom, b.bottom));
        return common.IsEmpty() ? CSRect() : common;
    }
    // The smallest rectangle around both. An empty one doesn't count; both empty: all zeros.
    friend constexpr CSRect operator|(const CSRect& a, const CSRect& b)
    {
        if (a.IsEmpty() || b.IsEmpty())
            return !a.IsEmpty() ? a : !b.IsEmpty() ? b : CSRect();
        return CSRect(
            std::min(a.left, b.left), std::min(a.top, b.top), std::max(a.right, b.right), std::max(a.bottom, b.bottom));
    }
    constexpr CSRect& operator|=(const CSRect& other) { return *this = *this | other; }

private:
    static constexpr int clamp(int value) { return std::clamp<int>(value, INT16_MIN, INT16_MAX); }
};

// Whether the rectangles overlap: sides that only touch don't count.
constexpr bool Intersects(const CSRect& a, const CSRect& b)
{
    return a.left < b.right && b.left < a.right && a.top < b.bottom && b.top < a.bottom;
}
