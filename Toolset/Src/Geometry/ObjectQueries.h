#pragma once

#include "Platform/Objects/RectangularObjectsContainer.h"
#include "Toolset/Src/Geometry/Rects.h"

// Which objects of the page lie where.

namespace Velmora {

// The objects whose rectangles overlap the place, in the order of their collection.

template<class T>
Vtl::CArray<const T*> CollectObjectsInRect(const CRectangularObjectsContainer<T>& objects, const CSRect& rect)
{
    Vtl::CArray<const T*> found;
    objects.GetMap().GetObjectsInRect(rect, found);
    return found;
}
template<class T>
Vtl::CArray<const T*> CollectObjectsInHorzStrip(const CRectangularObjectsContainer<T>& objects, int top, int bottom)
{
    Vtl::CArray<const T*> found;
    objects.GetMap().GetObjectsInHorzStrip(top, bottom, found);
    return found;
}
template<class T>
Vtl::CArray<const T*> CollectObjectsInVertStrip(const CRectangularObjectsContainer<T>& objects, int left, int right)
{
    Vtl::CArray<const T*> found;
    objects.GetMap().GetObjectsInVertStrip(left, right, found);
    return found;
}
// Those that lie wholly in the rectangle.
template<class T>
Vtl::CArray<const T*> CollectObjectsInside(const CRectangularObjectsContainer<T>& objects, const CSRect& rect)
{
    Vtl::CArray<const T*> found = CollectObjectsInRect(objects, rect);
    std::erase_if(found, [&](const T* object) { return !Contains(rect, object->GetRect()); });
    return found;
}
template<class T>
bool HasObjectsInRect(const CRectangularObjectsContainer<T>& objects, const CSRect& rect)
{
    return !objects.GetMapBody().FindOverlapping(rect).empty();
}

// An object counts with its own shape if it has one, else with its rectangle.

inline bool RegionIntersects(const Image::IRegion& region, const CShapedObject& object)
{
    return object.HasShape() ? region.Intersects(*object.OwnRegion) : region.IntersectsRect(object.GetRect());
}
inline bool Intersects(const CShapedObject& object, const CSRect& rect)
{
    return Intersects(object.GetRect(), rect) && (!object.HasShape() || object.OwnRegion->IntersectsRect(rect));
}
inline bool RegionContains(const Image::IRegion& region, const CShapedObject& object)
{
    return object.HasShape() ? region.Contains(*object.OwnRegion) : region.ContainsRect(object.GetRect());
}
// Those that touch the region, in the order of their collection.
template<class T>
Vtl::CArray<const T*> CollectObjectsInRegion(
    const CRectangularObjectsContainer<T>& objects, const Image::IRegion& region)
{
    Vtl::CArray<const T*> found = CollectObjectsInRect(objects, CSRect(region.GetBoundingRect()));
    std::erase_if(found, [&](const T* object) { return !RegionIntersects(region, *object); });
    return found;
}
// Those that lie wholly in both the rectangle and the region.
template<class T>
Vtl::CArray<const T*> CollectObjectsInside(
    const CRectangularObjectsContainer<T>& objects, const CSRect& rect, const Image::IRegion& region)
{
    Vtl::CArray<const T*> found = CollectObjectsInside(objects, rect);
    std::erase_if(found, [&](const T* object) { return !RegionContains(region, *object); });
    return found;
}
inline long long GetAreaInRegion(const CShapedObject& object, const Image::IRegion& region)
{
    return object.HasShape() ? region.GetAreaInRegion(*object.OwnRegion) : region.GetAreaInRect(object.GetRect());
}
inline long long GetAreaInRect(const CShapedObject& object, const CSRect& rect)
{
    return object.HasShape() ? object.OwnRegion->GetAreaInRect(rect) : GetArea(object.GetRect() & rect);
}

}
