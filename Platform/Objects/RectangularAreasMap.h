#pragma once

#include "Platform/Objects/ObjectsSet.h"
#include "Platform/Objects/RectangularArea.h"

#include <climits>
#include <memory>
#include <optional>
#include <span>

namespace Velmora {

// Finds the objects near a place on the page. Objects have indices in the order of adding, and every answer comes in
// ascending index. An object added twice is answered twice.
//
// Two rectangles overlap when each begins before the other ends, on both axes: touching sides are not enough. A query
// is taken as it comes, so one without width still finds the objects that it runs through.
//
// The map is asked far more often than changed; both may alternate. It owns no object. The rectangle of an object must
// not change while the object is in the map: remove it first and add it again, which gives it a new index.
class CRectangularAreasMapBody {
public:
    CRectangularAreasMapBody();
    CRectangularAreasMapBody(const CRectangularAreasMapBody&) = delete;
    CRectangularAreasMapBody& operator=(const CRectangularAreasMapBody&) = delete;
    ~CRectangularAreasMapBody();

    void SetEstimatedObjectsCount(int count); // a hint
    void AddObject(const CRectangularArea* area);
    void RemoveObject(const CRectangularArea* area); // not there: internal error
    void DeleteAll();

    int GetObjectsCount() const { return objects.Size() - removedCount; }
    const Vtl::CArray<const CRectangularArea*>& GetObjects() const { return objects; } // by index; null: removed
    CSRect GetObjectsRect() const; // around all objects; empty ones don't count

    // Indices of the objects that overlap the rectangle. They are lent until the map is used again.
    std::span<const int> FindOverlapping(const Vtl::CRect& rect) const;

    // The same as sets. That of a point also has the objects whose right or bottom side runs through it.
    CObjectsSet GetNearbyRectObjectsSet(const CSRect& rect) const;
    CObjectsSet GetNearbyPointObjectsSet(int x, int y) const;
    CObjectsSet GetNearbyHorzStripObjectsSet(int top, int bottom) const;
    CObjectsSet GetNearbyVertStripObjectsSet(int left, int right) const;

private:
    class CGrid;

    void updateGrid() const;

    Vtl::CArray<const CRectangularArea*> objects;
    int removedCount = 0;
    mutable std::optional<CSRect> objectsRect = CSRect(); // none: to be computed
    mutable std::unique_ptr<CGrid> grid;                  // of the first objects; null: of none
    mutable int testsOutsideGrid = 0;                     // since the grid was made
    mutable Vtl::CArray<int> found;
};

// A map whose objects are all of class T, which may be const. Answers are appended to the array.
template<class T>
class CRectangularAreasMap {
public:
    CRectangularAreasMap(const CRectangularAreasMapBody& body) : body(&body) {}

    void GetObjectsInRect(const CSRect& rect, Vtl::CArray<T*>& objects) const { find(rect, objects); }
    // Those that overlap any of the rectangles, each once.
    void GetObjectsInRects(const Vtl::CArray<CSRect>& rects, Vtl::CArray<T*>& objects) const;
    // Those with the point's pixel.
    void GetObjectsAtPoint(CSPoint point, Vtl::CArray<T*>& objects) const;
    void GetObjectsInHorzStrip(int top, int bottom, Vtl::CArray<T*>& objects) const;
    void GetObjectsInVertStrip(int left, int right, Vtl::CArray<T*>& objects) const;

private:
    void find(const Vtl::CRect& rect, Vtl::CArray<T*>& objects) const;
    T* getObject(int index) const { return const_cast<T*>(static_cast<const T*>(body->GetObjects()[index])); }

    const CRectangularAreasMapBody* body;
};

template<class T>
void CRectangularAreasMap<T>::GetObjectsInRects(const Vtl::CArray<CSRect>& rects, Vtl::CArray<T*>& objects) const
{
    CObjectsSet found;
    for (const CSRect& rect : rects)
        for (const int index : body->FindOverlapping(rect))
            found.Add(index);
    for (int index = found.FindFirstElement(); index >= 0; index = found.FindNextElement(index))
        objects.push_back(getObject(index));
}

template<class T>
void CRectangularAreasMap<T>::GetObjectsAtPoint(CSPoint point, Vtl::CArray<T*>& objects) const
{
    find({point.x, point.y, point.x + 1, point.y + 1}, objects);
}

template<class T>
void CRectangularAreasMap<T>::GetObjectsInHorzStrip(int top, int bottom, Vtl::CArray<T*>& objects) const
{
    find({INT_MIN, top, INT_MAX, bottom}, objects);
}

template<class T>
void CRectangularAreasMap<T>::GetObjectsInVertStrip(int left, int right, Vtl::CArray<T*>& objects) const
{
    find({left, INT_MIN, right, INT_MAX}, objects);
}

template<class T>
void CRectangularAreasMap<T>::find(const Vtl::CRect& rect, Vtl::CArray<T*>& objects) const
{
    const std::span<const int> found = body->FindOverlapping(rect);
    objects.Grow(objects.Size() + static_cast<int>(found.size())); // one allocation at most
    for (const int index : found)
        objects.push_back(getObject(index));
}

}
