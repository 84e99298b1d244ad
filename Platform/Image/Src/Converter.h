/*
 * Reduces the calls of ICoordinatesConverter to hooks that take the direction as an argument. A
 * derived class must supply movePoint; by default moveRect is built on it and moveRegion on
 * moveRect, so one override carries through to the larger shapes.
 */
#pragma once

#include "Platform/Image/CoordinatesConverter.h"

namespace Image {

enum TWay { Forward, Backward };

// Brings both ways together: a converter says where a point goes, and more only if rectangles and regions don't simply
// go where their corners go.
class CConverter : public ICoordinatesConverter {
public:
    CConverter(Vtl::CSize sourceSize, Vtl::CSize targetSize) : sourceSize(sourceSize), targetSize(targetSize) {}

    void ConvertForward(Vtl::CRect& rect) const override { rect = convert(rect, Forward); }
    void ConvertForward(Vtl::CPoint& point) const override { point = movePoint(point, Forward); }
    void ConvertForward(IRegion& region) const override { moveRegion(region, Forward); }
    void ConvertBackward(Vtl::CRect& rect) const override { rect = convert(rect, Backward); }
    void ConvertBackward(Vtl::CPoint& point) const override { point = movePoint(point, Backward); }
    void ConvertBackward(IRegion& region) const override { moveRegion(region, Backward); }
    Vtl::CSize GetSourceSize() const override { return sourceSize; }
    Vtl::CSize GetTargetSize() const override { return targetSize; }

protected:
    virtual Vtl::CPoint movePoint(Vtl::CPoint point, TWay way) const = 0;
    virtual Vtl::CRect moveRect(const Vtl::CRect& rect, TWay way) const // never empty
    {
        // Mirroring swaps corners, so they are sorted again: in a width of 100, the edges 10 and
        // 30 go to 90 and 70, and the result runs from 70 to 90.
        const Vtl::CPoint a = movePoint({rect.left, rect.top}, way), b = movePoint({rect.right, rect.bottom}, way);
        return {std::min(a.x, b.x), std::min(a.y, b.y), std::max(a.x, b.x), std::max(a.y, b.y)};
    }
    virtual void moveRegion(IRegion& region, TWay way) const
    {
        Vtl::CArray<Vtl::CRect> rects;
        region.GetRects(rects);
        for (Vtl::CRect& rect : rects)
            rect = moveRect(rect, way);
        region.SetRects(rects);
    }

    const Vtl::CSize sourceSize, targetSize;

private:
    Vtl::CRect convert(const Vtl::CRect& rect, TWay way) const
    {
        // Sorting the corners would turn a reversed rectangle, say from 5 to 3, into one with
        // pixels, so empty ones stop here.
        return rect.IsEmpty() ? Vtl::CRect() : moveRect(rect, way);
    }
};

}
