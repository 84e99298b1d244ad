#pragma once

#include "Platform/Vantle/Errors.h"

#include <algorithm>
#include <functional>
#include <list>
#include <unordered_map>
#include <utility>

namespace Vtl {

// A set. Its elements are walked in the order in which they were added, so that results never depend on addresses;
// they never move in memory.
template<class T, class THash = std::hash<T>, class TEqual = std::equal_to<T>>
class CHashTable {
public:
    CHashTable() = default;
    CHashTable(const CHashTable& other)
    {
        for (const T& element : other)
            Add(element);
    }
    CHashTable(CHashTable&& other) noexcept { swap(other); }
    CHashTable& operator=(CHashTable other) noexcept
    {
        swap(other);
        return *this;
    }

    int Size() const { return static_cast<int>(index.size()); }
    bool IsEmpty() const { return index.empty(); }
    bool Has(const T& element) const { return index.contains(element); }
    // The same elements in any order.
    bool operator==(const CHashTable& other) const;
    auto begin() const { return items.begin(); }
    auto end() const { return items.end(); }

    // False: an equal element is there and stays.
    bool Add(const T& element);
    // False: there was none.
    bool Delete(const T& element);
    void DeleteAll()
    {
        index.clear();
        items.clear();
    }

private:
    using CItems = std::list<T>;

    void swap(CHashTable& other) noexcept
    {
        items.swap(other.items);
        index.swap(other.index);
    }

    CItems items;
    std::unordered_map<std::reference_wrapper<const T>, typename CItems::iterator, THash, TEqual> index;
};

// Values by key. The pairs are walked in the order in which their keys were added; they never move in memory.
template<class K, class V, class THash = std::hash<K>, class TEqual = std::equal_to<K>>
class CMap {
public:
    CMap() = default;
    CMap(const CMap& other)
    {
        for (const auto& [key, value] : other)
            add(key, value);
    }
    CMap(CMap&& other) noexcept { swap(other); }
    CMap& operator=(CMap other) noexcept
    {
        swap(other);
        return *this;
    }

    int Size() const { return static_cast<int>(index.size()); }
    bool IsEmpty() const { return index.empty(); }
    bool Has(const K& key) const { return index.contains(key); }
    // Null: no such key.
    const V* Find(const K& key) const
    {
        const auto found = index.find(key);
        return found != index.end() ? &found->second->second : nullptr;
    }
    V* Find(const K& key) { return const_cast<V*>(std::as_const(*this).Find(key)); }
    // The key must be there.
    const V& operator[](const K& key) const
    {
        const V* const value = Find(key);
        CheckInternal(value != nullptr);
        return *value;
    }
    V& operator[](const K& key) { return const_cast<V&>(std::as_const(*this)[key]); }
    // std::pair<const K, V>
    auto begin() const { return items.begin(); }
    auto end() const { return items.end(); }
    auto begin() { return items.begin(); }
    auto end() { return items.end(); }

    // A new value is V().
    V& GetOrCreate(const K& key)
    {
        V* const value = Find(key);
        return value != nullptr ? *value : add(key, V());
    }
    // Adds the value, or replaces the one of the key, which keeps its place.
    void Set(const K& key, V value)
    {
        if (V* const old = Find(key))
            *old = std::move(value);
        else
            add(key, std::move(value));
    }
    // False: no such key.
    bool Delete(const K& key);
    void DeleteAll()
    {
        index.clear();
        items.clear();
    }

private:
    using CItems = std::list<std::pair<const K, V>>;

    V& add(const K& key, V value)
    {
        const auto item = items.emplace(items.end(), key, std::move(value));
        index.emplace(item->first, item);
        return item->second;
    }
    void swap(CMap& other) noexcept
    {
        items.swap(other.items);
        index.swap(other.index);
    }

    CItems items;
    std::unordered_map<std::reference_wrapper<const K>, typename CItems::iterator, THash, TEqual> index;
};

template<class T, class THash, class TEqual>
bool CHashTable<T, THash, TEqual>::operator==(const CHashTable& other) const
{
    return Size() == other.Size() && std::all_of(begin(), end(), [&](const T& element) { return other.Has(element); });
}

template<class T, class THash, class TEqual>
bool CHashTable<T, THash, TEqual>::Add(const T& element)
{
    if (Has(element))
        return false;
    const auto item = items.insert(items.end(), element);
    index.emplace(*item, item);
    return true;
}

template<class T, class THash, class TEqual>
bool CHashTable<T, THash, TEqual>::Delete(const T& element)
{
    const auto found = index.find(element);
    if (found == index.end())
        return false;
    const auto item = found->second;
    index.erase(found);
    items.erase(item);
    return true;
}

template<class K, class V, class THash, class TEqual>
bool CMap<K, V, THash, TEqual>::Delete(const K& key)
{
    const auto found = index.find(key);
    if (found == index.end())
        return false;
    const auto item = found->second;
    index.erase(found);
    items.erase(item);
    return true;
}

}
