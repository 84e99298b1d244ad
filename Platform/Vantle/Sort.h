#pragma once

#include "Platform/Vantle/Array.h"

#include <functional>
#include <utility>

namespace Vtl { // compare(a, b): a sorts before b

template<class T, class TCompare>
void SelectionSort(T* array, int count, const TCompare& compare)
{
    for (int last = count - 1; last > 0; --last) {
        int greatest = last;
        for (int i = last - 1; i >= 0; --i)
            if (compare(array[greatest], array[i]))
                greatest = i;
        if (greatest != last)
            std::swap(array[greatest], array[last]);
    }
}

template<class T, class TCompare>
int QuickSortPartition(T* array, int count, const TCompare& compare) // the pivot's final index
{
    std::swap(array[0], array[count / 2]);
    int i = 0, j = count;
    for (;;) {
        do
            ++i;
        while (i < count && compare(array[i], array[0]));
        do
            --j;
        while (j > 0 && compare(array[0], array[j]));
        if (j < i)
            break;
        std::swap(array[i], array[j]);
    }
    std::swap(array[0], array[j]);
    return j;
}

// More than 8 elements: partition, then both parts (recursion on the smaller one only); else SelectionSort.
template<class T, class TCompare>
void QuickSort(T* array, int count, const TCompare& compare);
template<class T, class TCompare = std::less<>>
void QuickSort(CArray<T>& array, const TCompare& compare = {});

template<auto Member>
struct AscendingPtrByMember { // AscendingPtrByMember<&CNodeInfo::Length>
    template<class T>
    bool operator()(const T* a, const T* b) const
    {
        return a->*Member < b->*Member;
    }
};

}
