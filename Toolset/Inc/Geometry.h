#pragma once

#include "Platform/Vantle/Rect.h"

#include <algorithm>
#include <cstdint>

// Places on a page image in 16 bits: what is found on a page is kept by the thousand. Ends are exclusive everywhere, an
// empty value is valid everywhere. Compute in int; a value made from ints stops at the ends of the 16 bits, so that
// what reaches beyond a page of nearly 32,767 pixels doesn't come back at its other side.

constexpr int16_t ClampTo16Bits(int value)
{
    return static_cast<int16_t>(std::clamp<int>(value, INT16_MIN, INT16_MAX));
}

struct CSPoint {
    int16_t x = 0, y = 0;

    constexpr CSPoint() = default;
    constexpr CSPoint(int x, int y) : x(ClampTo16Bits(x)), y(ClampTo16Bits(y)) {}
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
    constexpr CSInterval(int start, int end) : start(ClampTo16Bits(start)), end(ClampTo16Bits(end)) {}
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
        : left(ClampTo16Bits(left)), top(ClampTo16Bits(top)), right(ClampTo16Bits(right)), bottom(ClampTo16Bits(bottom))
    {
    }
    constexpr explicit CSRect(const Vtl::CRect& rect) : CSRect(rect.left, rect.top, rect.right, rect.bottom) {}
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
};

// Whether the rectangles overlap: sides that only touch don't count.
constexpr bool Intersects(const CSRect& a, const CSRect& b)
{
    return a.left < b.right && b.left < a.right && a.top < b.bottom && b.top < a.bottom;
}
