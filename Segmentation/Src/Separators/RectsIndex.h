#pragma once

#include "Platform/Objects/RectangularAreasMap.h"

#include <deque>
#include <functional>

namespace Velmora {

// A rectangle map for things that aren't page objects: it keeps the rectangles itself and numbers them as they come.
class CRectsIndex {
public:
    CRectsIndex() = default;
    // Of the rectangles that getRect, a function or a member, gives for the items.
    template<class TItems, class TGetRect>
    CRectsIndex(const TItems& items, const TGetRect& getRect)
    {
        for (const auto& item : items)
            Add(std::invoke(getRect, item));
    }

    int Size() const { return map.GetObjectsCount(); }
    const CSRect& operator[](int number) const { return map.GetObjects()[number]->GetRect(); }
    // The numbers of those that overlap the rectangle, ascending. They are lent until the index is used again.
    std::span<const int> Find(const Vtl::CRect& rect) const { return map.FindOverlapping(rect); }

    void Add(const CSRect& rect) { map.AddObject(&areas.emplace_back(rect)); }

private:
    std::deque<CRectangularArea> areas;
    CRectangularAreasMapBody map;
};

}
