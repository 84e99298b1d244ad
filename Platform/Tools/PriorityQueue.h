#pragma once

#include "Platform/Vantle/Array.h"

#include <unordered_map>

namespace Quillon {

template<class T, class TComparer> // comparer(a, b): a comes before b, nearer the top
class CPointerPriorityQueue {      // binary heap; owns its elements
public:
    explicit CPointerPriorityQueue(const TComparer& comparer = {}) : comparer(comparer) {}
    CPointerPriorityQueue(const CPointerPriorityQueue&) = delete;
    CPointerPriorityQueue& operator=(const CPointerPriorityQueue&) = delete;
    virtual ~CPointerPriorityQueue() = default;
    int Size() const { return heap.Size(); }
    bool IsEmpty() const { return heap.empty(); }
    T* Top() const { return IsEmpty() ? nullptr : heap[0].get(); }
    void Push(Vtl::CPtrOwner<T> element);
    void PushAll(Vtl::CPointerArray<T>& elements);  // empties the array
    Vtl::CPtrOwner<T> Pop() { return RemoveAt(0); } // empty: internal error
    Vtl::CPtrOwner<T> RemoveAt(int position);       // outside: internal error
protected:
    virtual void OnPositionChanged(T*, int) {} // element, position; -1: it left the queue
private:
    bool isBefore(int i, int j) const { return comparer(heap[i].get(), heap[j].get()); }
    void exchange(int i, int j); // and OnPositionChanged for both
    bool siftUp(int i);          // true: it moved
    void siftDown(int i);
    Vtl::CPointerArray<T> heap;
    TComparer comparer;
};

template<class T, class TComparer>
class CDeletionPriorityQueue : public CPointerPriorityQueue<T, TComparer> {
public:
    using CPointerPriorityQueue<T, TComparer>::CPointerPriorityQueue;
    Vtl::CPtrOwner<T> Delete(T* element); // not in the queue: internal error
protected:
    void OnPositionChanged(T* element, int position) override;

private:
    std::unordered_map<T*, int> positions;
};

}
