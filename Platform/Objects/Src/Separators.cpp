/*
 * Estimates the thickness of solid and dotted separators, and the period and length of the dots of
 * the latter. Single dots are measured by measureDots and reduced to a median, so a few odd dots
 * hardly shift a result. Both thickness estimates fall back on the bounding rectangle when there
 * is nothing finer to measure.
 */
#include "Platform/Objects/Separators.h"

#include "Toolset/Inc/Axes.h"
#include "Toolset/Inc/Medians.h"

namespace Velmora {

namespace {

template<class TMeasure>
Vtl::CArray<int> measureDots(const Vtl::CPtr<const CRasterComponents>& dots, const TMeasure& measure)
{
    Vtl::CArray<int> values;
    if (dots)
        for (const auto& dot : *dots)
            values.Add(measure(dot->GetRect()));
    return values;
}

}

Vtl::rational CBlackSeparator::EstimateThickness() const
{
    // A run along x is one row of a horizontal rule: the runs of the other direction give its length.
    const int length = !RasterInfo ? 0 : IsVertical ? RasterInfo->HorzRuns : RasterInfo->VertRuns;
    // Zero stands for missing raster information as well as for no runs, so the division below has
    // a nonzero denominator. A horizontal rule with 300 black pixels in 100 vertical runs is 3
    // thick.
    if (length == 0)
        return GetExtentAcross(GetRect(), IsVertical).Length();
    return {RasterInfo->BlackPixels, length};
}

Vtl::rational CDottedSeparator::EstimateThickness() const
{
    auto thicknesses =
        measureDots(Dots, [this](const CSRect& dot) { return GetExtentAcross(dot, IsVertical).Length(); });
    return thicknesses.empty() ? GetExtentAcross(GetRect(), IsVertical).Length() : FindMedian(thicknesses);
}

int CDottedSeparator::CalculateDotPeriod() const
{
    auto starts = measureDots(Dots, [this](const CSRect& dot) { return GetExtentAlong(dot, IsVertical).start; });
    if (starts.Size() < 3)
        return -1;
    // Dots may come in any order, but periods need neighbours: starts 21, 0, 10 give 10 and 11.
    std::ranges::sort(starts);
    Vtl::CArray<int> periods;
    for (int i = 1; i < starts.Size(); ++i)
        periods.Add(starts[i] - starts[i - 1]);
    return FindMedian(periods);
}

int CDottedSeparator::CalculateDotLength() const
{
    auto lengths = measureDots(Dots, [this](const CSRect& dot) { return GetExtentAlong(dot, IsVertical).Length(); });
    return FindMedian(lengths);
}

}
