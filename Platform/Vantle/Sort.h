#pragma once

#include "Platform/Vantle/Array.h"

#include <functional>
#include <utility>

// Sorts in place, by compare(a, b): a stands before b. It must be strict: false for equal elements.
//
// The order in which equal elements end up is part of the results of an analysis: it follows from the exact steps
// below, so keep them.

namespace Vtl {

template<class T, class TCompare>
void SelectionSort(T* array, int count, const TCompare& compare)
{
    for (int last = count - 1; last > 0; --last) {
        int greatest = last;
        for (int i = last - 1; i >= 0; --i) {
            if (compare(array[greatest], array[i]))
                greatest = i;
        }
        if (greatest != last)
            std::swap(array[greatest], array[last]);
    }
}

// Moves what belongs before the middle element to its left, what belongs behind it to its right, and returns its new
// index. At least one element.
template<class T, class TCompare>
int QuickSortPartition(T* array, int count, const TCompare& compare)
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

template<class T, class TCompare>
void QuickSort(T* array, int count, const TCompare& compare)
{
    constexpr int maxCountForSelection = 8;
    while (count > maxCountForSelection) {
        const int pivot = QuickSortPartition(array, count, compare);
        T* const behind = array + pivot + 1;
        const int countBehind = count - pivot - 1;
        // Only the smaller part is sorted by a call of its own: these can't nest deeper than the logarithm of the
        // count.
        if (pivot < countBehind) {
            QuickSort(array, pivot, compare);
            array = behind;
            count = countBehind;
        } else {
            QuickSort(behind, countBehind, compare);
            count = pivot;
        }
    }
    SelectionSort(array, count, compare);
}

template<class T, class TCompare = std::less<>>
void QuickSort(CArray<T>& array, const TCompare& compare = {})
{
    QuickSort(array.data(), array.Size(), compare);
}

// Orders pointers by a member of what they point to: AscendingPtrByMember<&CNodeInfo::Length>.
template<auto Member>
struct AscendingPtrByMember {
    template<class T>
    bool operator()(const T* a, const T* b) const
    {
        return a->*Member < b->*Member;
    }
};

}
