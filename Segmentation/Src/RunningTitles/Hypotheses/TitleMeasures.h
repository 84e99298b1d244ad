#pragma once

#include "Platform/Objects/Quality.h"
#include "Toolset/Src/Geometry/Rects.h"

// How the headers and footers of one search lie to each other and to what is around them.

namespace Velmora {

// What lies between two rectangles that share rows, or else columns; all zeros if they share neither.
CSRect GetGapRect(const CSRect& a, const CSRect& b);

// One is more than a fifth higher than the other.
constexpr bool AreHeightsTooDifferent(int a, int b)
{
    return 5 * std::max(a, b) > 6 * std::min(a, b);
}

// The place that covers most of the rectangle.
template<class T>
struct CCoveringPlace {
    const T* Place = nullptr; // null: nothing covers it
    CQuality Share = CQuality::WorstQuality;
};

// The places are table hypotheses or separator boxes. The first one that holds the whole rectangle will do.
template<class T>
CCoveringPlace<T> FindCoveringPlace(const CSRect& rect, const Vtl::CArray<T>& places)
{
    CCoveringPlace<T> best;
    for (const T& place : places) {
        const CQuality share = QualityOfRatio(GetArea(rect & place.Rect), GetArea(rect));
        if (share > best.Share)
            best = {&place, share};
        if (share == CQuality::BestQuality)
            break;
    }
    return best;
}

}
