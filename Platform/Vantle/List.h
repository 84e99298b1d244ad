#pragma once

#include "Platform/Vantle/Array.h"

#include <algorithm>
#include <utility>

namespace Vtl {

template<class T>
class CList;
template<class T>
class CTree;

// What T derives from to stand in a CList<T>: class CColumn : public Vtl::CListNode<CColumn>. A node can be asked for
// its neighbours while others come and go.
template<class T>
class CListNode {
public:
    CListNode() = default;
    // A copy is in no list.
    CListNode(const CListNode&) {}
    CListNode& operator=(const CListNode&) { return *this; }
    // Leaves its list.
    virtual ~CListNode()
    {
        if (list != nullptr)
            list->unlink(*this);
    }

    // Null at the ends, and for a node in no list.
    T* Next() const { return next; }
    T* Prev() const { return prev; }

private:
    friend class CList<T>;
    friend class CTree<T>;

    CList<T>* list = nullptr;
    T* prev = nullptr;
    T* next = nullptr;
};

// Owns its nodes.
template<class T>
class CList {
public:
    CList() = default;
    CList(const CList&) = delete;
    CList& operator=(const CList&) = delete;
    ~CList() { DeleteAll(); }

    T* First() const { return first; }
    T* Last() const { return last; }
    int Size() const { return size; }
    bool IsEmpty() const { return size == 0; }

    // Both return the node. A null place is the end.
    T* AddLast(CPtrOwner<T> node) { return InsertBefore(std::move(node), nullptr); }
    T* InsertBefore(CPtrOwner<T> node, T* place);
    // The node must be in this list.
    CPtrOwner<T> Detach(T* node);
    void Delete(T* node) { Detach(node); }
    void DeleteAll()
    {
        while (!IsEmpty())
            Delete(first);
    }
    // By compare(const T* a, const T* b): a stands before b. Equal nodes keep their order.
    template<class TCompare>
    void Sort(const TCompare& compare);

private:
    friend class CListNode<T>;
    using CNode = CListNode<T>; // T may have members of the same names

    void link(T* node, T* place);
    void unlink(CNode& node);

    T* first = nullptr;
    T* last = nullptr;
    int size = 0;
};

// What T derives from to be a node of a tree. A node owns its children, in the order added, and stands in no other list
// than its parent's.
template<class T>
class CTree : public CListNode<T> {
public:
    // Null for the root.
    T* Parent() const
    {
        return this->list != nullptr ? static_cast<T*>(static_cast<CChildren*>(this->list)->parent) : nullptr;
    }

    // The children.
    T* First() const { return children.First(); }
    T* Last() const { return children.Last(); }
    bool IsEmpty() const { return children.IsEmpty(); }
    T* AddLast(CPtrOwner<T> child) { return children.AddLast(std::move(child)); }
    void DeleteAll() { children.DeleteAll(); }

private:
    struct CChildren : CList<T> {
        explicit CChildren(CTree* parent) : parent(parent) {}
        CTree* const parent;
    };

    CChildren children{this};
};

template<class T>
T* CList<T>::InsertBefore(CPtrOwner<T> node, T* place)
{
    CheckInternal(node != nullptr && static_cast<CNode&>(*node).list == nullptr);
    CheckInternal(place == nullptr || static_cast<CNode*>(place)->list == this);
    link(node.get(), place);
    return node.release();
}

template<class T>
CPtrOwner<T> CList<T>::Detach(T* node)
{
    CheckInternal(node != nullptr && static_cast<CNode*>(node)->list == this);
    unlink(*node);
    return CPtrOwner<T>(node);
}

template<class T>
template<class TCompare>
void CList<T>::Sort(const TCompare& compare)
{
    CArray<T*> nodes;
    nodes.Reserve(size);
    for (T* node = first; node != nullptr; node = static_cast<CNode*>(node)->next)
        nodes.Add(node);
    std::stable_sort(nodes.begin(), nodes.end(), compare);
    for (T* const node : nodes) {
        unlink(*node);
        link(node, nullptr);
    }
}

template<class T>
void CList<T>::link(T* node, T* place)
{
    CNode& links = *node;
    links.list = this;
    links.next = place;
    links.prev = place != nullptr ? std::exchange(static_cast<CNode*>(place)->prev, node) : std::exchange(last, node);
    (links.prev != nullptr ? static_cast<CNode*>(links.prev)->next : first) = node;
    ++size;
}

template<class T>
void CList<T>::unlink(CNode& node)
{
    (node.prev != nullptr ? static_cast<CNode*>(node.prev)->next : first) = node.next;
    (node.next != nullptr ? static_cast<CNode*>(node.next)->prev : last) = node.prev;
    node.list = nullptr;
    node.prev = node.next = nullptr;
    --size;
}

}
