#pragma once

#include <functional>
#include <list>
#include <unordered_map>
#include <utility>

namespace Vtl {

template<class T, class THash = std::hash<T>, class TEqual = std::equal_to<T>>
class CHashTable { // a set
public:
    CHashTable() = default;
    CHashTable(const CHashTable& other); // builds its own index; the same below
    CHashTable(CHashTable&& other) noexcept { swap(other); }
    CHashTable& operator=(CHashTable other) noexcept
    {
        swap(other);
        return *this;
    }
    int Size() const;
    bool IsEmpty() const;
    bool Has(const T& element) const;
    bool Add(const T& element);    // false: an equal one is there and stays
    bool Delete(const T& element); // false: absent
    void DeleteAll();
    bool operator==(const CHashTable& other) const; // the same elements in any order
    auto begin() const { return items.begin(); }
    auto end() const { return items.end(); }

private:
    void swap(CHashTable& other) noexcept
    {
        items.swap(other.items);
        index.swap(other.index);
    }
    std::list<T> items;
    std::unordered_map<std::reference_wrapper<const T>, typename std::list<T>::iterator, THash, TEqual> index;
};

template<class K, class V, class THash = std::hash<K>, class TEqual = std::equal_to<K>>
class CMap {
public:
    CMap() = default;
    CMap(const CMap& other);
    CMap(CMap&& other) noexcept { swap(other); }
    CMap& operator=(CMap other) noexcept
    {
        swap(other);
        return *this;
    }
    int Size() const;
    bool IsEmpty() const;
    bool Has(const K& key) const;
    V* Find(const K& key); // null: absent; so for a const map
    const V* Find(const K& key) const;
    V& operator[](const K& key); // absent: internal error; so for a const map
    const V& operator[](const K& key) const;
    V& GetOrCreate(const K& key);    // a new value is V()
    void Set(const K& key, V value); // adds or replaces
    bool Delete(const K& key);       // false: absent
    void DeleteAll();
    auto begin() { return items.begin(); } // std::pair<const K, V>
    auto end() { return items.end(); }
    auto begin() const { return items.begin(); }
    auto end() const { return items.end(); }

private:
    void swap(CMap& other) noexcept
    {
        items.swap(other.items);
        index.swap(other.index);
    }
    std::list<std::pair<const K, V>> items;
    std::unordered_map<std::reference_wrapper<const K>, typename std::list<std::pair<const K, V>>::iterator, THash,
        TEqual>
        index;
};

}
