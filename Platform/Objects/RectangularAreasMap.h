#pragma once

#include "Platform/Objects/RectangularArea.h"

namespace Velmora {

struct CObjectsSetPageAllocator {};

template<int PageSize, class TPageAllocator>
class CDynamicPagedBitSetForVM { // set of numbers >= 0
public:
    void Add(int element);
    bool Has(int element) const;
    int Count() const;
    void UniteWith(const CDynamicPagedBitSetForVM& other);
    int FindFirstElement() const;           // -1: empty
    int FindNextElement(int element) const; // smallest greater one, -1: none
};
using CObjectsSet = CDynamicPagedBitSetForVM<128, CObjectsSetPageAllocator>;

class CRectangularAreasMapBody { // owns no object; not copyable
public:
    CRectangularAreasMapBody() = default;
    CRectangularAreasMapBody(const CRectangularAreasMapBody&) = delete;
    void SetEstimatedObjectsCount(int count); // a hint
    void AddObject(const CRectangularArea* area);
    void RemoveObject(const CRectangularArea* area);
    int GetObjectsCount() const;                                    // without removed ones
    const Vtl::CArray<const CRectangularArea*>& GetObjects() const; // by index; null: removed
    CSRect GetObjectsRect() const;                                  // union, empty rectangles ignored
    CObjectsSet GetNearbyRectObjectsSet(const CSRect& rect) const;
    CObjectsSet GetNearbyPointObjectsSet(int x, int y) const;
    CObjectsSet GetNearbyHorzStripObjectsSet(int top, int bottom) const;
    CObjectsSet GetNearbyVertStripObjectsSet(int left, int right) const;
};

template<class T>
class CRectangularAreasMap { // typed view; T may be const
public:
    CRectangularAreasMap(const CRectangularAreasMapBody& body) : body(&body) {}
    void GetObjectsInRect(const CSRect& rect, Vtl::CArray<T*>& objects) const;
    void GetObjectsInRects(const Vtl::CArray<CSRect>& rects, Vtl::CArray<T*>& objects) const; // each object once
    void GetObjectsAtPoint(CSPoint point, Vtl::CArray<T*>& objects) const;
    void GetObjectsInHorzStrip(int top, int bottom, Vtl::CArray<T*>& objects) const;
    void GetObjectsInVertStrip(int left, int right, Vtl::CArray<T*>& objects) const;

private:
    const CRectangularAreasMapBody* body;
};

}
