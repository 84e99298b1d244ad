#pragma once

#include "CompoundPage/Splits/PageSimpleSplit.h"
#include "Toolset/Src/Geometry/Intervals.h"

// Lines and other objects seen from the side: the rows or columns that they take up together.

namespace Velmora::SplitFeatures {

// The gaps between the rows (isVertical) or columns of the rectangles that are wider than this.
inline CIntervals FindWideGaps(const Vtl::CArray<CSRect>& rects, bool isVertical, int maxSmallGap)
{
    CIntervals gaps = FindProjectionGaps(rects, isVertical);
    std::erase_if(gaps, [=](CSInterval gap) { return gap.Length() <= maxSmallGap; });
    return gaps;
}
// How many groups the rectangles make, when gaps up to this don't part them.
inline int CountGroups(const Vtl::CArray<CSRect>& rects, bool isVertical, int maxSmallGap)
{
    return rects.empty() ? 0 : FindWideGaps(rects, isVertical, maxSmallGap).Size() + 1;
}
inline int CountRows(const CLines& lines)
{
    return CountGroups(GetRects(lines), /*isVertical*/ true, 0);
}

inline bool HasLinesOnBothSides(const CPageSimpleSplit& split)
{
    return !split.GetLinesBeforeCut().empty() && !split.GetLinesAfterCut().empty();
}

}
