#pragma once

#include "Platform/Objects/Quality.h"
#include "Platform/Tools/PriorityQueue.h"
#include "Toolset/Src/Geometry/RectOrders.h"

#include <unordered_map>

// Grows large objects out of small ones by always merging the best pair of neighbours:
//
//     CMapMergeableObjectsContainer<CColumn> container(neighbourhood, mergeColumns);
//     ... container.AddObject(column, isSeed);
//     container.Initialize();
//     CBestFoundBuilder<CColumn>(calculator).Build(container);
//     ... container.GetObjects();
//
// The objects are counted and have a rectangle that never changes: a merge makes a new object out of two.

namespace Velmora {

template<class T>
class IMergeableObjectsContainer {
public:
    using CObjects = Vtl::CArray<Vtl::CPtr<T>>;

    virtual ~IMergeableObjectsContainer() = default;

    virtual CObjects GetObjects() const = 0;
    // The neighbours that the object might be merged with.
    virtual CObjects GetConnectedObjects(const T& object) = 0;
    // The result takes the place of both. The first comes first by ByAllSides.
    virtual Vtl::CPtr<T> MergeObjects(const T& first, const T& second) = 0;

    // A container that knows which of an object's neighbours would be chosen may name only that one as connected. When
    // it has been merged with another object, the next best is asked for here. Null: none was held back.
    virtual Vtl::CPtr<T> GetNextPartner(const T& /*object*/) { return nullptr; }
};

template<class T>
class IMergeQualityCalculator {
public:
    virtual ~IMergeQualityCalculator() = default;

    // The first is the newly merged object, or at the start the one that comes first by ByAllSides. Below the threshold
    // one answer is as good as another.
    virtual CQuality CalculateMergeQuality(const T& first, const T& second, CQuality threshold) const = 0;
};

template<class T>
class CBestFoundBuilder {
public:
    // The calculator is lent.
    explicit CBestFoundBuilder(const IMergeQualityCalculator<T>& calculator, CQuality threshold = CQuality(512))
        : calculator(calculator), threshold(threshold)
    {
    }

    // Merges until no pair reaches the threshold; each pair is rated once. Of equally good pairs that one goes first
    // whose objects come first by ByAllSides. Two of the initial objects with one rectangle are not merged with each
    // other; a pair of this kind that arises later goes before all others.
    void Build(IMergeableObjectsContainer<T>& container) const;

private:
    struct CMergeRequest {
        Vtl::CPtr<T> Object, Partner; // as the calculator saw them
        CQuality Quality;
        CSRect FirstRect, SecondRect; // theirs, by ByAllSides
    };
    struct CMergeRequestComparerByQuality {
        bool operator()(const CMergeRequest* x, const CMergeRequest* y) const;
    };
    using CQueue = Quillon::CPointerPriorityQueue<CMergeRequest, CMergeRequestComparerByQuality>;

    void addRequest(const Vtl::CPtr<T>& object, const Vtl::CPtr<T>& partner, CQueue& queue) const;

    const IMergeQualityCalculator<T>& calculator;
    const CQuality threshold;
};

template<class T>
void CBestFoundBuilder<T>::Build(IMergeableObjectsContainer<T>& container) const
{
    CQueue queue;
    for (const Vtl::CPtr<T>& object : container.GetObjects())
        for (const Vtl::CPtr<T>& neighbour : container.GetConnectedObjects(*object))
            if (ByAllSides(object, neighbour))
                addRequest(object, neighbour, queue);

    std::unordered_map<const T*, Vtl::CPtr<T>> mergedAway; // kept alive, so that no new object gets their addresses
    while (!queue.IsEmpty()) {
        const auto request = queue.Pop();
        const Vtl::CPtr<T>& object = request->Object;
        const Vtl::CPtr<T>& partner = request->Partner;
        if (mergedAway.contains(&*object))
            continue;
        if (mergedAway.contains(&*partner)) {
            if (const Vtl::CPtr<T> next = container.GetNextPartner(*object))
                addRequest(object, next, queue);
            continue;
        }
        mergedAway.insert({{&*object, object}, {&*partner, partner}});
        const Vtl::CPtr<T> merged = ByAllSides(object, partner) ? container.MergeObjects(*object, *partner)
                                                                : container.MergeObjects(*partner, *object);
        for (const Vtl::CPtr<T>& neighbour : container.GetConnectedObjects(*merged))
            addRequest(merged, neighbour, queue);
    }
}

template<class T>
void CBestFoundBuilder<T>::addRequest(const Vtl::CPtr<T>& object, const Vtl::CPtr<T>& partner, CQueue& queue) const
{
    const CQuality quality = calculator.CalculateMergeQuality(*object, *partner, threshold);
    if (quality < threshold)
        return;
    const auto [first, second] = std::minmax({object->GetRect(), partner->GetRect()}, ByAllSides);
    queue.Push(std::make_unique<CMergeRequest>(CMergeRequest{object, partner, quality, first, second}));
}

template<class T>
bool CBestFoundBuilder<T>::CMergeRequestComparerByQuality::operator()(
    const CMergeRequest* x, const CMergeRequest* y) const
{
    if (x->FirstRect == x->SecondRect || y->FirstRect == y->SecondRect)
        return x->FirstRect == x->SecondRect;
    if (x->Quality != y->Quality)
        return x->Quality > y->Quality;
    if (x->FirstRect != y->FirstRect)
        return ByAllSides(x->FirstRect, y->FirstRect);
    return !ByAllSides(y->SecondRect, x->SecondRect);
}

}
