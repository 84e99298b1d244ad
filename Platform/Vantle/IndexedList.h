#pragma once

#include <algorithm>
#include <bit>
#include <cstddef>
#include <cstdint>
#include <iterator>
#include <type_traits>
#include <utility>
#include <vector>

namespace Vtl {

// What CHashTable and CMap are made of: items that are found by their key, walked in the order in which they were
// added, and never moved in memory. An item is its own key, or a pair that starts with it.
//
// Each item is one node that stands in two chains, that of all items and that of its slot. There are as many slots as
// items, or up to twice as many: a chain has one node on average. A std::list with a std::unordered_map as its index
// does the same, but takes twice as long to fill and up to five times as long to ask.
template<class K, class TItem, class THash, class TEqual>
class CIndexedList {
    struct CNode {
        TItem item;
        CNode* prev = nullptr;
        CNode* next = nullptr;
        CNode* nextInSlot = nullptr;
        std::uint64_t hash = 0;
    };

public:
    template<class TValue>
    class CIterator {
    public:
        using iterator_category = std::forward_iterator_tag;
        using value_type = std::remove_const_t<TValue>;
        using difference_type = std::ptrdiff_t;
        using pointer = TValue*;
        using reference = TValue&;

        CIterator() = default;
        explicit CIterator(CNode* node) : node(node) {}
        TValue& operator*() const { return node->item; }
        TValue* operator->() const { return &node->item; }
        CIterator& operator++()
        {
            node = node->next;
            return *this;
        }
        CIterator operator++(int) { return CIterator(std::exchange(node, node->next)); }
        bool operator==(const CIterator&) const = default;

    private:
        CNode* node = nullptr;
    };

    CIndexedList() = default;
    CIndexedList(const CIndexedList& other)
    {
        for (const TItem& item : other)
            Add(item);
    }
    CIndexedList(CIndexedList&& other) noexcept { swap(other); }
    CIndexedList& operator=(CIndexedList other) noexcept
    {
        swap(other);
        return *this;
    }
    ~CIndexedList() { DeleteAll(); }

    int Size() const { return size; }
    // Null: no such key.
    TItem* Find(const K& key) const
    {
        CNode* const node = find(key);
        return node != nullptr ? &node->item : nullptr;
    }
    auto begin() const { return CIterator<const TItem>(first); }
    auto end() const { return CIterator<const TItem>(); }
    auto begin() { return CIterator<TItem>(first); }
    auto end() { return CIterator<TItem>(); }

    // Makes the item of the arguments. Its key must be new.
    template<class... TArgs>
    TItem& Add(TArgs&&... args);
    // False: no such key.
    bool Delete(const K& key);
    void DeleteAll();

private:
    static const K& keyOf(const TItem& item)
    {
        if constexpr (std::is_same_v<K, TItem>)
            return item;
        else
            return item.first;
    }
    // Spreads what differs between two keys, such as the middle bits of addresses, to the top bits, which choose the
    // slot.
    static std::uint64_t hashOf(const K& key) { return THash()(key) * 0x9E3779B97F4A7C15u; }

    CNode* find(const K& key) const
    {
        if (size == 0)
            return nullptr;
        const std::uint64_t hash = hashOf(key);
        CNode* node = slots[hash >> shift];
        while (node != nullptr && !(node->hash == hash && TEqual()(keyOf(node->item), key)))
            node = node->nextInSlot;
        return node;
    }
    void putIntoSlot(CNode* node) { node->nextInSlot = std::exchange(slots[node->hash >> shift], node); }
    void addSlots();
    void swap(CIndexedList& other) noexcept
    {
        std::swap(first, other.first);
        std::swap(last, other.last);
        std::swap(size, other.size);
        std::swap(slots, other.slots);
        std::swap(shift, other.shift);
    }

    CNode* first = nullptr;
    CNode* last = nullptr;
    int size = 0;
    int shift = 0; // leaves of a hash as many top bits as number the slots
    std::vector<CNode*> slots;
};

template<class K, class TItem, class THash, class TEqual>
template<class... TArgs>
TItem& CIndexedList<K, TItem, THash, TEqual>::Add(TArgs&&... args)
{
    if (size == static_cast<int>(slots.size()))
        addSlots();
    CNode* const node = new CNode{TItem(std::forward<TArgs>(args)...)};
    node->hash = hashOf(keyOf(node->item));
    putIntoSlot(node);
    node->prev = std::exchange(last, node);
    (node->prev != nullptr ? node->prev->next : first) = node;
    ++size;
    return node->item;
}

template<class K, class TItem, class THash, class TEqual>
bool CIndexedList<K, TItem, THash, TEqual>::Delete(const K& key)
{
    CNode* const node = find(key);
    if (node == nullptr)
        return false;
    CNode** link = &slots[node->hash >> shift];
    while (*link != node)
        link = &(*link)->nextInSlot;
    *link = node->nextInSlot;
    (node->prev != nullptr ? node->prev->next : first) = node->next;
    (node->next != nullptr ? node->next->prev : last) = node->prev;
    --size;
    delete node;
    return true;
}

template<class K, class TItem, class THash, class TEqual>
void CIndexedList<K, TItem, THash, TEqual>::DeleteAll()
{
    std::fill(slots.begin(), slots.end(), nullptr);
    size = 0;
    last = nullptr;
    for (CNode* node = std::exchange(first, nullptr); node != nullptr;)
        delete std::exchange(node, node->next);
}

template<class K, class TItem, class THash, class TEqual>
void CIndexedList<K, TItem, THash, TEqual>::addSlots()
{
    slots.assign(std::max<std::size_t>(2 * slots.size(), 8), nullptr);
    shift = 64 - std::countr_zero(slots.size());
    for (CNode* node = first; node != nullptr; node = node->next)
        putIntoSlot(node);
}

}
