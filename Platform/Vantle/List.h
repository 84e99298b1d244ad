#pragma once

#include "Platform/Vantle/Object.h"

namespace Vtl {

template<class T>
class CList;
template<class T>
class CTree;

template<class T>
class CListNode { // base of T; a copy is in no list
public:
    CListNode() = default;
    CListNode(const CListNode&) {}
    CListNode& operator=(const CListNode&) { return *this; }
    virtual ~CListNode(); // leaves its list
    T* Next() const { return next; }
    T* Prev() const { return prev; }

private:
    friend class CList<T>;
    friend class CTree<T>;
    CList<T>* list = nullptr;
    T* prev = nullptr;
    T* next = nullptr;
};

template<class T>
class CList { // owns its nodes; not copyable
public:
    CList() = default;
    CList(const CList&) = delete;
    CList& operator=(const CList&) = delete;
    ~CList() { DeleteAll(); }
    T* First() const { return first; }
    T* Last() const { return last; }
    int Size() const { return size; }
    bool IsEmpty() const { return size == 0; }
    T* AddLast(CPtrOwner<T> node) { return InsertBefore(std::move(node), nullptr); }
    T* InsertBefore(CPtrOwner<T> node, T* place); // null place: at the end; returns the node
    CPtrOwner<T> Detach(T* node);                 // not in this list: internal error
    void Delete(T* node) { Detach(node); }
    void DeleteAll();
    template<class TCompare>
    void Sort(const TCompare& compare); // stable, over pointers
private:
    friend class CListNode<T>;
    T* first = nullptr;
    T* last = nullptr;
    int size = 0;
};

template<class T>
class CTree : public CListNode<T> { // tree node: owns its children, in the order added
public:
    T* Parent() const; // null: the root
    T* First() const { return children.First(); }
    T* Last() const { return children.Last(); }
    bool IsEmpty() const { return children.IsEmpty(); } // no children
    T* AddLast(CPtrOwner<T> child) { return children.AddLast(std::move(child)); }
    void DeleteAll() { children.DeleteAll(); } // all children
private:
    struct CChildren : CList<T> {
        CTree* parent;
        explicit CChildren(CTree* parent) : parent(parent) {}
    };
    CChildren children{this};
};

}
