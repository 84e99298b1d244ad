#pragma once

#include "Platform/Objects/RectangularAreasMap.h"

namespace Velmora {

// Objects of one class together with the rectangle map over them. Element i has index i in the map; both keep the order
// of adding. The objects are shared, and their rectangles stay as they are.
template<class T>
class CRectangularObjectsContainer : public Vtl::CFastObject {
public:
    void Reserve(int count);
    void Add(const Vtl::CPtr<const T>& object);
    // The first part takes the object's place, the others go to the end. No such object or no parts: internal error.
    void ReplaceObject(const Vtl::CPtr<const T>& object, const Vtl::CArray<Vtl::CPtr<const T>>& parts);

    int Size() const { return objects.Size(); }
    bool IsEmpty() const { return Size() == 0; }
    const Vtl::CPtr<const T>& operator[](int index) const { return objects[index]; }
    const Vtl::CPtr<const T>* begin() const { return objects.data(); }
    const Vtl::CPtr<const T>* end() const { return objects.data() + objects.size(); }

    const CRectangularAreasMapBody& GetMapBody() const { return map; }
    CRectangularAreasMap<const T> GetMap() const { return map; }

private:
    Vtl::CArray<Vtl::CPtr<const T>> objects;
    CRectangularAreasMapBody map;
};

template<class T>
void CRectangularObjectsContainer<T>::Reserve(int count)
{
    objects.Reserve(count);
    map.SetEstimatedObjectsCount(count);
}

template<class T>
void CRectangularObjectsContainer<T>::Add(const Vtl::CPtr<const T>& object)
{
    map.AddObject(&*object);
    objects.Add(object);
}

template<class T>
void CRectangularObjectsContainer<T>::ReplaceObject(
    const Vtl::CPtr<const T>& object, const Vtl::CArray<Vtl::CPtr<const T>>& parts)
{
    const auto place = std::find(objects.begin(), objects.end(), object);
    Vtl::CheckInternal(place != objects.end() && !parts.empty());
    *place = parts[0];
    objects.insert(objects.end(), parts.begin() + 1, parts.end());

    map.DeleteAll();
    for (const auto& element : objects)
        map.AddObject(&*element);
}

}
