#pragma once

#include "Platform/Vantle/Array.h"
#include "Toolset/Src/Geometry/RectOrders.h"

// The white gaps between things that face each other from left to right.

namespace Velmora {

// Reaches from the right side of one object to the left side of another, over all rows that they share.
template<class T>
struct CWhiteRect {
    CSRect Rect;
    const T* Left;
    const T* Right;

    const CSRect& GetRect() const { return Rect; }
};

// The gaps that no third rectangle reaches into, by bottom. They point into the array. A rectangle without height is an
// internal error.
Vtl::CArray<CWhiteRect<CSRect>> FindMaximalWhiteRects(const Vtl::CArray<CSRect>& rects);

// The same for objects with GetRect.
template<class T>
Vtl::CArray<CWhiteRect<T>> FindWhiteRects(const Vtl::CArray<T>& objects)
{
    Vtl::CArray<CSRect> rects;
    rects.Reserve(objects.Size());
    for (const T& object : objects)
        rects.Add(GetRectOf(object));
    Vtl::CArray<CWhiteRect<T>> gaps;
    for (const auto& [rect, left, right] : FindMaximalWhiteRects(rects))
        gaps.Add({rect, objects.data() + (left - rects.data()), objects.data() + (right - rects.data())});
    return gaps;
}

}
