#pragma once

#include "Platform/Vantle/Array.h"
#include "Platform/Vantle/Object.h"
#include "Toolset/Inc/Geometry.h"

namespace Velmora {

// The indices of the rectangles in the order in which texts there are read: columns from left to right, each from top to
// bottom, and what spans several columns before those below it.
Vtl::CArray<int> GetReadingOrder(const Vtl::CArray<CSRect>& rects);

// Puts objects with rectangles into this order.
template<class TObject>
void SortForReading(Vtl::CArray<Vtl::CPtr<TObject>>& objects)
{
    Vtl::CArray<CSRect> rects;
    for (const auto& object : objects)
        rects.Add(object->GetRect());
    Vtl::CArray<Vtl::CPtr<TObject>> sorted;
    for (const int index : GetReadingOrder(rects))
        sorted.Add(objects[index]);
    objects = std::move(sorted);
}

}
