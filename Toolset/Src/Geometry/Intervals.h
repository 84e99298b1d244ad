#pragma once

#include "Platform/Vantle/Array.h"
#include "Toolset/Inc/Geometry.h"

// Arrays of intervals: what objects cover on one axis, and the gaps that they leave.

namespace Velmora {

using CIntervals = Vtl::CArray<CSInterval>;

void SortIntervals(CIntervals& intervals); // by start

// Unites neighbours that are at most maxGap apart: 0 unites those that touch, -1 only those that overlap. An empty
// interval behind the first is an internal error.
void UniteCloseIntervals(CIntervals& sortedIntervals, int maxGap);
void IntervalsSortAndUniteClose(CIntervals& intervals, int maxGap);

void DeleteEmptyIntervals(CIntervals& intervals);
// Those that are left empty go. The clip interval must not be empty.
void ClipIntervals(CSInterval clip, CIntervals& intervals);

int IntervalsTotalLength(const CIntervals& intervals);
// From the end of each to the start of the next.
CIntervals GetIntervalsGaps(const CIntervals& intervals);
// The intervals are sorted and disjoint.
bool IntersectsSortedIntervals(const CIntervals& intervals, CSInterval query);

// The rows (isVertical) or columns between the rectangles that none of them covers, in ascending order.
CIntervals FindProjectionGaps(const Vtl::CArray<CSRect>& rects, bool isVertical);

}
