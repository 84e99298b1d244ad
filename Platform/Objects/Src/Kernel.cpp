/*
 * Finds the band of the small letters across the text by a vote among component rectangles. Low
 * components are dropped first, so dots and commas have no say, and then the medians of the
 * remaining starts and ends form the band. CutToKernel applies such a band to a rectangle.
 */
#include "Platform/Objects/Src/Kernel.h"

#include "Platform/Objects/WordFragment.h"
#include "Toolset/Inc/Axes.h"

#include <algorithm>

namespace Velmora {

bool CalculateKernel(
    const Vtl::CArray<Vtl::CPtr<const CRasterComponent>>& components, bool isVertical, int& start, int& end)
{
    const Vtl::CArray<CSRect> letters = GetLetterRects(components, isVertical);
    if (letters.empty())
        return false;
    Vtl::CArray<int> starts, ends;
    for (const CSRect& letter : letters) {
        starts.Add(GetExtentAcross(letter, isVertical).start);
        ends.Add(GetExtentAcross(letter, isVertical).end);
    }
    // Of an even number of letters the middle two may disagree: take the lower start and the higher end.
    const auto middleStart = starts.begin() + letters.Size() / 2;
    const auto middleEnd = ends.begin() + (letters.Size() - 1) / 2;
    // Starts 10, 10, 14, 14 give 14 and ends 30, 30, 34, 34 give 30, so a tie yields the narrower
    // band.
    std::nth_element(starts.begin(), middleStart, starts.end());
    std::nth_element(ends.begin(), middleEnd, ends.end());
    // The two medians may come from different letters and can cross; start and end are then left
    // as they were.
    if (*middleEnd <= *middleStart)
        return false;
    start = *middleStart;
    end = *middleEnd;
    return true;
}

Vtl::CArray<CSRect> GetLetterRects(const Vtl::CArray<Vtl::CPtr<const CRasterComponent>>& components, bool isVertical)
{
    const auto heightOf = [&](const auto& component) {
        return GetExtentAcross(component->GetRect(), isVertical).Length();
    };
    int greatest = 0;
    for (const auto& component : components)
        greatest = std::max(greatest, heightOf(component));
    Vtl::CArray<CSRect> letters;
    for (const auto& component : components)
        if (heightOf(component) * 2 > greatest)
            letters.Add(component->GetRect());
    return letters;
}

CSRect CutToKernel(const CSRect& rect, bool isVertical, int kernelStart, int kernelEnd)
{
    const CSRect cut = rect & ReplaceAcross(rect, isVertical, kernelStart, kernelEnd);
    return cut.IsEmpty() ? rect : cut;
}

}
