#pragma once

#include "Platform/Vantle/Object.h"
#include "Toolset/Src/Geometry/Rects.h"

namespace Velmora {

// The indices of the rectangles in the order in which texts there are read: columns from left to right, each from top
// to bottom, and what spans several columns before those below it.
Vtl::CArray<int> GetReadingOrder(const Vtl::CArray<CSRect>& rects);

// Puts objects with rectangles into this order.
template<class TObject>
void SortForReading(Vtl::CArray<Vtl::CPtr<TObject>>& objects)
{
    Vtl::CArray<Vtl::CPtr<TObject>> sorted;
    for (const int index : GetReadingOrder(GetRects(objects)))
        sorted.Add(objects[index]);
    objects = std::move(sorted);
}

}
