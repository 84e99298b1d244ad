#pragma once

#include "Platform/Objects/RectangularAreasMap.h"
#include "Platform/Vantle/HashTable.h"
#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Src/Merging/BestFoundBuilder.h"
#include "Toolset/Src/Numbers/Units.h"

#include <functional>

namespace Velmora {

// How far an object looks for neighbours: a multiple of its own width or height, kept within bounds in pixels.
struct CNeighbourhoodParams {
    struct CMargin {
        Vtl::rational Ratio;
        int Max = 0;
        int Min = 0;

        int GetForSize(int size) const { return std::max(std::min(RoundRational(Ratio * size), Max), Min); }
    };
    CMargin Horizontal, Vertical;

    // What overlaps it is near the rectangle.
    CSRect GetSearchArea(const CSRect& rect) const
    {
        return Inflated(rect, Horizontal.GetForSize(rect.Width()), Vertical.GetForSize(rect.Height()));
    }
};

// Objects for CBestFoundBuilder that are neighbours when one is near the other and at least one is a seed. A merged
// object is a seed, and inherits the neighbours of both halves. T derives from CRectangularObject.
template<class T>
class CMapMergeableObjectsContainer final : public IMergeableObjectsContainer<T> {
public:
    using typename IMergeableObjectsContainer<T>::CObjects;
    using CMergedObjectCreator = std::function<Vtl::CPtr<T>(const T& first, const T& second)>;

    CMapMergeableObjectsContainer(const CNeighbourhoodParams& neighbourhood, CMergedObjectCreator createMerged)
        : neighbourhood(neighbourhood), createMerged(std::move(createMerged))
    {
    }

    // First all objects are added, then Initialize finds their neighbours, then they can be merged.
    void AddObject(const Vtl::CPtr<T>& object, bool isSeed = true);
    void Initialize();

    // In the order of adding; merged ones follow in the order of their making.
    CObjects GetObjects() const override;
    CObjects GetConnectedObjects(const T& object) override;
    Vtl::CPtr<T> MergeObjects(const T& first, const T& second) override;

private:
    struct CNode {
        Vtl::CPtr<T> Object;
        bool IsSeed = false;
        Vtl::CArray<CNode*> Neighbours; // each of them lists this node, too
    };

    CNode& addNode(const Vtl::CPtr<T>& object, bool isSeed);
    void connectNearNodes(CNode& node);
    static void connect(CNode& a, CNode& b);

    const CNeighbourhoodParams neighbourhood;
    const CMergedObjectCreator createMerged;
    Vtl::CMap<const CRectangularArea*, CNode> nodes;
    CRectangularAreasMapBody map;
    bool isInitialized = false;
};

template<class T>
void CMapMergeableObjectsContainer<T>::AddObject(const Vtl::CPtr<T>& object, bool isSeed)
{
    Vtl::CheckInternal(!isInitialized);
    addNode(object, isSeed);
}

template<class T>
void CMapMergeableObjectsContainer<T>::Initialize()
{
    for (auto& [area, node] : nodes)
        connectNearNodes(node);
    isInitialized = true;
}

template<class T>
auto CMapMergeableObjectsContainer<T>::GetObjects() const -> CObjects
{
    CObjects objects;
    for (const auto& [area, node] : nodes)
        objects.Add(node.Object);
    return objects;
}

template<class T>
auto CMapMergeableObjectsContainer<T>::GetConnectedObjects(const T& object) -> CObjects
{
    Vtl::CheckInternal(isInitialized);
    CObjects objects;
    for (const CNode* neighbour : nodes[&object].Neighbours)
        objects.Add(neighbour->Object);
    return objects;
}

template<class T>
Vtl::CPtr<T> CMapMergeableObjectsContainer<T>::MergeObjects(const T& first, const T& second)
{
    Vtl::CheckInternal(nodes[&first].IsSeed || nodes[&second].IsSeed);
    CNode& merged = addNode(createMerged(first, second), true);
    for (const T* half : {&first, &second}) {
        CNode& node = nodes[half];
        for (CNode* neighbour : node.Neighbours) {
            std::erase(neighbour->Neighbours, &node);
            if (&*neighbour->Object != &second)
                connect(merged, *neighbour);
        }
        map.RemoveObject(half);
        nodes.Delete(half);
    }
    connectNearNodes(merged);
    return merged.Object;
}

template<class T>
auto CMapMergeableObjectsContainer<T>::addNode(const Vtl::CPtr<T>& object, bool isSeed) -> CNode&
{
    map.AddObject(&*object);
    return nodes.GetOrCreate(&*object) = {object, isSeed, {}};
}

template<class T>
void CMapMergeableObjectsContainer<T>::connectNearNodes(CNode& node)
{
    for (const int index : map.FindOverlapping(neighbourhood.GetSearchArea(node.Object->GetRect()))) {
        CNode& other = nodes[map.GetObjects()[index]];
        if (&other != &node && (node.IsSeed || other.IsSeed))
            connect(node, other);
    }
}

template<class T>
void CMapMergeableObjectsContainer<T>::connect(CNode& a, CNode& b)
{
    // A large object has many neighbours, but most of these have few.
    const auto [few, many] = a.Neighbours.Size() < b.Neighbours.Size() ? std::pair(&a, &b) : std::pair(&b, &a);
    if (std::ranges::find(few->Neighbours, many) != few->Neighbours.end())
        return;
    a.Neighbours.Add(&b);
    b.Neighbours.Add(&a);
}

}
