#pragma once

#include "Platform/Vantle/Object.h"

#include <algorithm>
#include <cstddef>
#include <type_traits>
#include <vector>

namespace Vtl {

// The array of the whole system: a std::vector with int sizes and checked indices. Loops, insert, std::erase, == and
// the algorithms are those of the vector. A position outside the array is an internal error in the members below, not
// in those of the vector.
template<class T>
class CArray : public std::vector<T> {
    using CBase = std::vector<T>;

public:
    using CBase::CBase;

    int Size() const { return static_cast<int>(this->size()); }
    typename CBase::reference operator[](int i)
    {
        CheckInternal(isInside(i));
        return CBase::operator[](i);
    }
    typename CBase::const_reference operator[](int i) const
    {
        CheckInternal(isInside(i));
        return CBase::operator[](i);
    }

    void Add(T element)
    {
        if (this->size() == this->capacity()) [[unlikely]]
            growAndAdd(std::move(element));
        else
            this->push_back(std::move(element));
    }
    // The other array may be this one.
    void AppendArray(const CArray& other);

    // Makes room for n elements, and some more for those to come.
    void Grow(int n)
    {
        const int capacity = static_cast<int>(this->capacity());
        if (n > capacity)
            this->reserve(capacity + std::max({capacity / 2, 8, n - capacity}));
    }
    // Makes room for exactly n elements.
    void Reserve(int n)
    {
        if (n > 0)
            this->reserve(n);
    }
    // New elements are zero, null or T().
    void SetSize(int n)
    {
        CheckInternal(n >= 0);
        Grow(n);
        this->resize(n);
    }
    // Grows the array to the new size: the elements from the position on move to the end, those of the gap are T().
    void OpenGap(int position, int newSize);

    // Makes the target a copy without room to spare.
    void CopyTo(CArray& target) const
    {
        if (&target != this)
            target = CArray(*this);
    }

    // Closes the gap.
    void DeleteAt(int position, int count = 1)
    {
        CheckInternal(0 <= position && position <= Size() && 0 <= count && count <= Size() - position);
        this->erase(this->begin() + position, this->begin() + position + count);
    }
    // From the last element to the first; the room stays.
    void DeleteAll()
    {
        if constexpr (std::is_trivially_destructible_v<T>) {
            this->clear();
        } else {
            while (!this->empty())
                this->pop_back();
        }
    }

private:
    // One comparison: a negative index becomes a huge one.
    bool isInside(int i) const { return static_cast<std::size_t>(i) < this->size(); }
    // Apart, to keep Add small wherever it is called.
    [[gnu::noinline]] void growAndAdd(T element)
    {
        Grow(Size() + 1);
        this->push_back(std::move(element));
    }
};

// Owns its elements, some of which may be null. a.emplace_back(new T) adds one, a[i].reset() deletes it and leaves a
// null, std::move(a[i]) hands it over, std::erase(a, nullptr) drops the nulls.
template<class T>
using CPointerArray = CArray<CPtrOwner<T>>;

template<class T>
void CArray<T>::AppendArray(const CArray& other)
{
    if (&other == this) {
        AppendArray(CArray(other));
        return;
    }
    Grow(Size() + other.Size());
    this->insert(this->end(), other.begin(), other.end());
}

template<class T>
void CArray<T>::OpenGap(int position, int newSize)
{
    const int oldSize = Size();
    CheckInternal(0 <= position && position <= oldSize && oldSize <= newSize);
    SetSize(newSize);
    std::rotate(this->begin() + position, this->begin() + oldSize, this->end());
}

}
