#pragma once

#include "Platform/Vantle/Sort.h"
#include "Toolset/Inc/Geometry.h"

#include <concepts>
#include <tuple>

// Ascending orders of things on a page, by the sides of their rectangles:
//     Vtl::QuickSort(words, ByTop);
//     std::ranges::is_sorted(lines, ByTopThenLeft);
// They take rectangles, objects with GetRect, and pointers of any kind to such objects.

namespace Velmora {

template<class T>
CSRect GetRectOf(const T& object)
{
    if constexpr (std::same_as<T, CSRect>)
        return object;
    else if constexpr (requires { object.GetRect(); })
        return object.GetRect();
    else
        return GetRectOf(*object);
}

// By the first side; where that is equal, by the next.
template<int16_t CSRect::*... Sides>
struct CCompareBySides {
    template<class T>
    bool operator()(const T& a, const T& b) const
    {
        const CSRect first = GetRectOf(a), second = GetRectOf(b);
        return std::tuple(first.*Sides...) < std::tuple(second.*Sides...);
    }
};

inline constexpr CCompareBySides<&CSRect::left> ByLeft;
inline constexpr CCompareBySides<&CSRect::top> ByTop;
inline constexpr CCompareBySides<&CSRect::right> ByRight;
inline constexpr CCompareBySides<&CSRect::bottom> ByBottom;
inline constexpr CCompareBySides<&CSRect::left, &CSRect::top> ByLeftThenTop;
inline constexpr CCompareBySides<&CSRect::top, &CSRect::left> ByTopThenLeft;
inline constexpr CCompareBySides<&CSRect::left, &CSRect::top, &CSRect::right, &CSRect::bottom> ByAllSides;

// The same with the axis as a value: by top if it is vertical, else by left.
struct CCompareByRectStart {
    bool IsVertical;
    template<class T>
    bool operator()(const T& a, const T& b) const
    {
        return IsVertical ? ByTop(a, b) : ByLeft(a, b);
    }
};

// By bottom if it is vertical, else by right.
struct CCompareByRectEnd {
    bool IsVertical;
    template<class T>
    bool operator()(const T& a, const T& b) const
    {
        return IsVertical ? ByBottom(a, b) : ByRight(a, b);
    }
};

}
