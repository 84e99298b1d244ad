#pragma once

#include <algorithm>
#include <ostream>

namespace Vtl {

struct CPoint {
    int x = 0, y = 0;
    constexpr bool operator==(const CPoint&) const = default;
    friend std::ostream& operator<<(std::ostream& stream, const CPoint& point)
    {
        return stream << '{' << point.x << ", " << point.y << '}';
    }
};

struct CSize {
    int width = 0, height = 0;
    constexpr bool operator==(const CSize&) const = default;
};

// The pixels of the columns left to right - 1 and the rows top to bottom - 1. An empty rectangle is valid everywhere;
// all zeros stands for no rectangle. What is kept by the thousand is stored as the smaller CSRect.
struct CRect {
    int left = 0, top = 0, right = 0, bottom = 0;

    constexpr int Width() const { return right - left; }
    constexpr int Height() const { return bottom - top; }
    constexpr bool IsEmpty() const { return left >= right || top >= bottom; }
    // The borders may touch.
    constexpr bool Contains(const CRect& other) const
    {
        return left <= other.left && top <= other.top && other.right <= right && other.bottom <= bottom;
    }
    constexpr unsigned HashKey() const { return ((left * 33u + top) * 33u + right) * 33u + bottom; }
    constexpr bool operator==(const CRect&) const = default;
    friend std::ostream& operator<<(std::ostream& stream, const CRect& rect)
    {
        return stream << '{' << rect.left << ", " << rect.top << ", " << rect.right << ", " << rect.bottom << '}';
    }

    // Moves each side outwards, or inwards by a negative distance.
    constexpr void InflateRect(int dx, int dy)
    {
        left -= dx;
        top -= dy;
        right += dx;
        bottom += dy;
    }

    // The pixels common to both; nothing in common: all zeros.
    friend constexpr CRect operator&(const CRect& a, const CRect& b)
    {
        const CRect common{
            std::max(a.left, b.left), std::max(a.top, b.top), std::min(a.right, b.right), std::min(a.bottom, b.bottom)};
        return common.IsEmpty() ? CRect() : common;
    }
    // The smallest rectangle around both. An empty one doesn't count; both empty: all zeros.
    friend constexpr CRect operator|(const CRect& a, const CRect& b)
    {
        if (a.IsEmpty() || b.IsEmpty())
            return !a.IsEmpty() ? a : !b.IsEmpty() ? b : CRect();
        return {
            std::min(a.left, b.left), std::min(a.top, b.top), std::max(a.right, b.right), std::max(a.bottom, b.bottom)};
    }
};

}
