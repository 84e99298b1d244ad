#pragma once

#include "CompoundPage/Areas/PageAreaObject.h"

#include <array>
#include <functional>

namespace Velmora {

// Which lines count: those that are high enough, and lower ones if they are surely text.
struct CPageAreaLineFilter {
    int MinHeight = 0; // pixels
    CQuality MinTextQuality;

    // Leaves out specks and thin strokes: lines up to the height of a point.
    static CPageAreaLineFilter WithoutSpecks(int resolution);
    bool Accepts(const CLineFragment& line) const;
};

// The objects of a page area by type, each type in the order of adding.
//
//     for (const CLineFragment* line : objects.GetSources<CLineFragment>(area.GetRect()))
class CPageAreaObjectsContainer {
public:
    // Finds all objects of a type. It is asked for each type once, when somebody wants to know: many are never needed.
    using CFinder = std::function<CSharedPageAreaObjects(TPageAreaObjectType)>;

    void SetFinder(CFinder newFinder) { find = std::move(newFinder); }
    void Add(const Vtl::CPtr<const CPageAreaObject>& object) { lists[object->GetType()].Add(object); }

    // Those that overlap the rectangle, by ascending type.
    CPageAreaObjects GetObjects(
        CPageAreaObjectTypes types, const CSRect& rect, const CPageAreaLineFilter& lineFilter = {}) const;
    // The same for one type: what they are parts of.
    template<class T>
    Vtl::CArray<const T*> GetSources(const CSRect& rect) const;

private:
    const CRectangularObjectsContainer<CPageAreaObject>& getList(TPageAreaObjectType type) const;

    mutable std::array<CRectangularObjectsContainer<CPageAreaObject>, PAT_Count> lists;
    CFinder find; // empty: all objects were added
    mutable CPageAreaObjectTypes foundTypes;
};

template<class T>
Vtl::CArray<const T*> CPageAreaObjectsContainer::GetSources(const CSRect& rect) const
{
    Vtl::CArray<const T*> sources;
    for (const CPageAreaObject* object : GetObjects(CPageAreaObject::TypeOf<T>(), rect))
        sources.Add(&object->GetSource<T>());
    return sources;
}

}
