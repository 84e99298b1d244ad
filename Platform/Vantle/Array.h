#pragma once

#include "Platform/Vantle/Object.h"

#include <vector>

namespace Vtl {

template<class T>
class CArray : public std::vector<T> {
    using CBase = std::vector<T>;

public:
    using CBase::CBase;
    int Size() const { return static_cast<int>(this->size()); }
    typename CBase::reference operator[](int i); // outside: internal error; so for the const one
    typename CBase::const_reference operator[](int i) const;
    void Add(T element);                        // Grow, then append
    void Grow(int n);                           // n > capacity: capacity += max(capacity / 2, 8, n - capacity)
    void Reserve(int n);                        // n > capacity: capacity = n exactly
    void SetSize(int n);                        // Grow; new elements are zero, null or T(); also called SetSizeZeroing
    void OpenGap(int position, int newSize);    // the elements from position on move to the end
    void AppendArray(const CArray& other);      // other may be this array; also called AppendAll
    void CopyTo(CArray& target) const;          // target's capacity = the size; onto itself: nothing
    void DeleteAt(int position, int count = 1); // closes the gap; also called DeleteAt3
    void DeleteAll();                           // last to first; keeps the buffer
};

template<class T>
using CPointerArray = CArray<CPtrOwner<T>>; // owns its elements; null slots allowed

}
