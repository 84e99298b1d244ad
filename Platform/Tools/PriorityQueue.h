#pragma once

#include "Platform/Vantle/Array.h"

#include <unordered_map>
#include <utility>

namespace Quillon {

// Hands out the best of its elements first; comparer(a, b) tells whether the element a comes before b. It owns them.
//
// A binary heap: the children of i are 2i + 1 and 2i + 2, and no child comes before its parent. Equal elements are
// common, and which of them comes first decides results: it follows from the exact steps below, so keep them.
template<class T, class TComparer>
class CPointerPriorityQueue {
public:
    explicit CPointerPriorityQueue(const TComparer& comparer = {}) : comparer(comparer) {}
    CPointerPriorityQueue(const CPointerPriorityQueue&) = delete;
    CPointerPriorityQueue& operator=(const CPointerPriorityQueue&) = delete;
    virtual ~CPointerPriorityQueue() = default;

    int Size() const { return heap.Size(); }
    bool IsEmpty() const { return heap.empty(); }
    // Null: the queue is empty.
    T* Top() const { return IsEmpty() ? nullptr : heap[0].get(); }

    void Push(Vtl::CPtrOwner<T> element);
    // Faster than one by one, and may order equal elements differently. Empties the array.
    void PushAll(Vtl::CPointerArray<T>& elements);
    // There must be an element.
    Vtl::CPtrOwner<T> Pop() { return RemoveAt(0); }
    Vtl::CPtrOwner<T> RemoveAt(int position);

protected:
    // For those who keep track of an element: it is now at this position, or at -1 when it has left the queue.
    virtual void OnPositionChanged(T* /*element*/, int /*position*/) {}

private:
    bool isBefore(int i, int j) const { return comparer(heap[i].get(), heap[j].get()); }
    void append(Vtl::CPtrOwner<T> element);
    void exchange(int i, int j);
    // Whether it moved.
    bool siftUp(int i);
    void siftDown(int i);

    Vtl::CPointerArray<T> heap;
    TComparer comparer;
};

// The same for elements that may have to leave before it is their turn.
template<class T, class TComparer>
class CDeletionPriorityQueue : public CPointerPriorityQueue<T, TComparer> {
public:
    using CPointerPriorityQueue<T, TComparer>::CPointerPriorityQueue;

    // The element must be in the queue.
    Vtl::CPtrOwner<T> Delete(T* element)
    {
        const auto found = positions.find(element);
        Vtl::CheckInternal(found != positions.end());
        return this->RemoveAt(found->second);
    }

protected:
    void OnPositionChanged(T* element, int position) override
    {
        if (position == -1)
            positions.erase(element);
        else
            positions[element] = position;
    }

private:
    std::unordered_map<T*, int> positions;
};

template<class T, class TComparer>
void CPointerPriorityQueue<T, TComparer>::Push(Vtl::CPtrOwner<T> element)
{
    append(std::move(element));
    siftUp(Size() - 1);
}

template<class T, class TComparer>
void CPointerPriorityQueue<T, TComparer>::PushAll(Vtl::CPointerArray<T>& elements)
{
    int first = Size(), last = first + elements.Size() - 1;
    heap.Grow(last + 1);
    for (Vtl::CPtrOwner<T>& element : elements)
        append(std::move(element));
    elements.DeleteAll();
    // The heap is made anew from its end on, but only what stands above the new elements can move.
    while (last > 0) {
        first = (first - 1) / 2;
        last = (last - 1) / 2;
        for (int i = last; i >= first; --i)
            siftDown(i);
    }
}

template<class T, class TComparer>
Vtl::CPtrOwner<T> CPointerPriorityQueue<T, TComparer>::RemoveAt(int position)
{
    Vtl::CPtrOwner<T> removed = std::move(heap[position]);
    const int last = Size() - 1;
    if (position != last) {
        heap[position] = std::move(heap[last]);
        OnPositionChanged(heap[position].get(), position);
    }
    heap.pop_back();
    OnPositionChanged(removed.get(), -1);
    if (position != last && !siftUp(position))
        siftDown(position);
    return removed;
}

template<class T, class TComparer>
void CPointerPriorityQueue<T, TComparer>::append(Vtl::CPtrOwner<T> element)
{
    heap.Add(std::move(element));
    OnPositionChanged(heap.back().get(), Size() - 1);
}

template<class T, class TComparer>
void CPointerPriorityQueue<T, TComparer>::exchange(int i, int j)
{
    std::swap(heap[i], heap[j]);
    OnPositionChanged(heap[i].get(), i);
    OnPositionChanged(heap[j].get(), j);
}

template<class T, class TComparer>
bool CPointerPriorityQueue<T, TComparer>::siftUp(int i)
{
    const int start = i;
    for (int parent = (i - 1) / 2; i > 0 && isBefore(i, parent); parent = (i - 1) / 2) {
        exchange(i, parent);
        i = parent;
    }
    return i != start;
}

template<class T, class TComparer>
void CPointerPriorityQueue<T, TComparer>::siftDown(int i)
{
    for (;;) {
        const int left = 2 * i + 1, right = left + 1;
        const bool hasRight = right < Size();
        if (!(left < Size() && isBefore(left, i)) && !(hasRight && isBefore(right, i)))
            return;
        const int better = !hasRight || isBefore(left, right) ? left : right;
        exchange(i, better);
        i = better;
    }
}

}
