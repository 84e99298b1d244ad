#pragma once

#include "Charts/Bars/BarArea.h"
#include "Charts/Bars/BarChart.h"
#include "Platform/Objects/PageContent.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Numbers/Histogram.h"

#include <functional>

// What the finders of bars share. A bar's length runs from its base line to its free end, its thickness lies across.

namespace Velmora {

// The group must have bars. The area, which may be empty, becomes part of the chart.
Vtl::CPtr<CBarChart> CreateBarChart(const CSRect& area, const CBarGroup& group);

// How the chart's bars stand.
CBarsBase GetBarsBase(const CBarChart& chart);

constexpr int GetBarLength(const CSRect& bar, bool isVertical)
{
    return GetExtentAlong(bar, isVertical).Length();
}
constexpr int GetBarThickness(const CSRect& bar, bool isVertical)
{
    return GetExtentAcross(bar, isVertical).Length();
}
constexpr int GetOverlapAcross(const CSRect& a, const CSRect& b, bool isVertical)
{
    return GetOverlap(GetExtentAcross(a, isVertical), GetExtentAcross(b, isVertical));
}
// Where both are, from the end of the first to the start of the second; empty if they touch.
constexpr CSRect GetRectBetween(const CSRect& first, const CSRect& second, bool isVertical)
{
    return MakeRect(GetIntersection(GetExtentAlong(first, isVertical), GetExtentAlong(second, isVertical)),
        {GetExtentAcross(first, isVertical).end, GetExtentAcross(second, isVertical).start}, isVertical);
}

// Drops the candidates in whose place there is a bar already: they take more than three quarters of its thickness.
void DropCoveredBars(Vtl::CArray<CSRect>& candidates, const Vtl::CArray<CSRect>& bars, bool isVertical);
// Whether a bar overlaps it by more than a fifth of the bar width, across the bars.
bool IsInPlaceOfBar(const CSRect& candidate, const Vtl::CArray<CSRect>& bars, bool isVertical, int barWidth);
// Drops one of any two candidates that overlap as much: of two equal ones the first. The rest is left in the order of
// bars.
using CIsBetterBar = std::function<bool(const CSRect& first, const CSRect& second)>;
void DropOverlappingBars(
    Vtl::CArray<CSRect>& candidates, bool isVertical, int barWidth, const CIsBetterBar& isFirstBetter);

// Whether the bars stand on one line, wherever it lies, with less than the tolerance between them, and at least one has
// the minimal length.
bool HasAlignedBars(const Vtl::CArray<CSRect>& bars, const CBarsBase& base, int tolerance, int minLength);
// Whether what lies there may be one to four bars side by side that stand on the base line.
bool IsLikeBarsOnBaseLine(const CSRect& rect, const CBarsBase& base, int barWidth);

// How many pixels of the rectangle are drawn: all but text and paper.
int GetCoveredArea(const CPageContent& content, const CSRect& rect);
// Whether these are more than a quarter, as in a filled bar.
bool IsMostlyCovered(const CPageContent& content, const CSRect& rect);

// What is left of the image's ink in the place, which lies on the page, without horizontal runs below the length:
// neither text nor upright lines.
CRegionPtr GetLongRuns(Image::IImage& image, const CSRect& place, int minLength);

// The bar with its free end moved out as far as the separators of its sides reach. It must not be empty.
CSRect ExtendAlongSeparators(const CPageContent& content, const CSRect& bar, const CBarsBase& base);

// The middle of the last plateau whose value reaches the threshold; -1: there is none behind cell 0.
int FindPlateauCenter(CHistogramView histogram, int threshold);

}
