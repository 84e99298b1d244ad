#pragma once

namespace Vtl {

struct CPoint {
    int x = 0, y = 0;
    bool operator==(const CPoint&) const = default;
};
struct CSize {
    int width = 0, height = 0;
    bool operator==(const CSize&) const = default;
};

struct CRect { // right and bottom exclusive
    int left = 0, top = 0, right = 0, bottom = 0;
    int Width() const { return right - left; }
    int Height() const { return bottom - top; }
    bool IsEmpty() const { return left >= right || top >= bottom; }
    bool Contains(const CRect& r) const // borders included
    {
        return left <= r.left && top <= r.top && r.right <= right && r.bottom <= bottom;
    }
    void InflateRect(int dx, int dy)
    {
        left -= dx;
        top -= dy;
        right += dx;
        bottom += dy;
    }
    unsigned HashKey() const { return ((left * 33u + top) * 33u + right) * 33u + bottom; }
    bool operator==(const CRect&) const = default;
    friend CRect operator&(const CRect& a, const CRect& b); // nothing in common: all zero
    friend CRect operator|(const CRect& a, const CRect& b); // an empty one doesn't count; both empty: all zero
};

}
