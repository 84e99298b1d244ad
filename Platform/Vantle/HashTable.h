#pragma once

#include "Platform/Vantle/Errors.h"
#include "Platform/Vantle/IndexedList.h"

#include <algorithm>
#include <functional>
#include <utility>

namespace Vtl {

// A set. Its elements are walked in the order in which they were added, so that results never depend on addresses;
// they never move in memory.
template<class T, class THash = std::hash<T>, class TEqual = std::equal_to<T>>
class CHashTable {
public:
    int Size() const { return items.Size(); }
    bool IsEmpty() const { return Size() == 0; }
    bool Has(const T& element) const { return items.Find(element) != nullptr; }
    // The same elements in any order.
    bool operator==(const CHashTable& other) const
    {
        return Size() == other.Size() &&
               std::all_of(begin(), end(), [&](const T& element) { return other.Has(element); });
    }
    auto begin() const { return items.begin(); }
    auto end() const { return items.end(); }

    // False: an equal element is there and stays.
    bool Add(const T& element)
    {
        if (Has(element))
            return false;
        items.Add(element);
        return true;
    }
    // False: there was none.
    bool Delete(const T& element) { return items.Delete(element); }
    void DeleteAll() { items.DeleteAll(); }

private:
    CIndexedList<T, T, THash, TEqual> items;
};

// Values by key. The pairs of both are walked in the order in which the keys were added; they never move in memory.
template<class K, class V, class THash = std::hash<K>, class TEqual = std::equal_to<K>>
class CMap {
public:
    int Size() const { return items.Size(); }
    bool IsEmpty() const { return Size() == 0; }
    bool Has(const K& key) const { return items.Find(key) != nullptr; }
    // Null: no such key.
    const V* Find(const K& key) const { return find(key); }
    V* Find(const K& key) { return find(key); }
    // The key must be there.
    const V& operator[](const K& key) const { return get(key); }
    V& operator[](const K& key) { return get(key); }
    // std::pair<const K, V>
    auto begin() const { return items.begin(); }
    auto end() const { return items.end(); }
    auto begin() { return items.begin(); }
    auto end() { return items.end(); }

    // A new value is V().
    V& GetOrCreate(const K& key)
    {
        V* const value = find(key);
        return value != nullptr ? *value : items.Add(key, V()).second;
    }
    // Adds the value, or replaces the one of the key, which keeps its place.
    void Set(const K& key, V value)
    {
        if (V* const old = find(key))
            *old = std::move(value);
        else
            items.Add(key, std::move(value));
    }
    // False: no such key.
    bool Delete(const K& key) { return items.Delete(key); }
    void DeleteAll() { items.DeleteAll(); }

private:
    V* find(const K& key) const
    {
        auto* const item = items.Find(key);
        return item != nullptr ? &item->second : nullptr;
    }
    V& get(const K& key) const
    {
        V* const value = find(key);
        CheckInternal(value != nullptr);
        return *value;
    }

    CIndexedList<K, std::pair<const K, V>, THash, TEqual> items;
};

}
