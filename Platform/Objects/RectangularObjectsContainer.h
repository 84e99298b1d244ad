#pragma once

#include "Platform/Objects/RectangularAreasMap.h"

namespace Velmora {

template<class T>
class CRectangularObjectsContainer : public Vtl::CFastObject {
public:
    void Reserve(int count);                    // storage and map
    void Add(const Vtl::CPtr<const T>& object); // storage and map
    void ReplaceObject(const Vtl::CPtr<const T>& object, const Vtl::CArray<Vtl::CPtr<const T>>& parts);
    int Size() const;
    bool IsEmpty() const { return Size() == 0; }
    const Vtl::CPtr<const T>& operator[](int index) const;
    const Vtl::CPtr<const T>* begin() const;
    const Vtl::CPtr<const T>* end() const;
    const CRectangularAreasMapBody& GetMapBody() const;
    CRectangularAreasMap<const T> GetMap() const { return GetMapBody(); }
};

}
