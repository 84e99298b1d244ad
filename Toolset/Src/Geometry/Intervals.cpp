/*
 * Sorts, unites, clips and measures intervals on one axis. Uniting compares only neighbours, so
 * the array must be sorted by start before, and the gaps are true gaps only between sorted,
 * disjoint intervals. FindProjectionGaps chains these steps, from the extents of rectangles to the
 * gaps between them.
 */
#include "Toolset/Src/Geometry/Intervals.h"

#include "Platform/Vantle/Sort.h"
#include "Toolset/Src/Geometry/Rects.h"

namespace Velmora {

void SortIntervals(CIntervals& intervals)
{
    Vtl::QuickSort(intervals, [](CSInterval a, CSInterval b) { return a.start < b.start; });
}

void UniteCloseIntervals(CIntervals& intervals, int maxGap)
{
    if (intervals.empty())
        return;
    // The united intervals are written over the front of the same array; last never passes i, so
    // nothing unread is lost.
    int last = 0;
    for (int i = 1; i < intervals.Size(); ++i) {
        const CSInterval next = intervals[i];
        Vtl::CheckInternal(!next.IsEmpty());
        // With maxGap 2, {0, 5} and {7, 9} become {0, 9}; with 1 they stay apart. The greater end
        // is kept because the next interval may lie inside the last.
        if (next.start - intervals[last].end <= maxGap)
            intervals[last].end = std::max(intervals[last].end, next.end);
        else
            intervals[++last] = next;
    }
    intervals.SetSize(last + 1);
}

void IntervalsSortAndUniteClose(CIntervals& intervals, int maxGap)
{
    SortIntervals(intervals);
    UniteCloseIntervals(intervals, maxGap);
}

void DeleteEmptyIntervals(CIntervals& intervals)
{
    std::erase_if(intervals, [](CSInterval interval) { return interval.IsEmpty(); });
}

void ClipIntervals(CSInterval clip, CIntervals& intervals)
{
    Vtl::CheckInternal(!clip.IsEmpty());
    for (CSInterval& interval : intervals)
        interval = GetIntersection(interval, clip);
    DeleteEmptyIntervals(intervals);
}

int IntervalsTotalLength(const CIntervals& intervals)
{
    int length = 0;
    for (const CSInterval interval : intervals)
        length += interval.Length();
    return length;
}

CIntervals GetIntervalsGaps(const CIntervals& intervals)
{
    CIntervals gaps;
    for (int i = 1; i < intervals.Size(); ++i)
        gaps.Add({intervals[i - 1].end, intervals[i].start});
    return gaps;
}

bool IntersectsSortedIntervals(const CIntervals& intervals, CSInterval query)
{
    // Only two can matter: the last interval that starts at or before the query's start, and the
    // first one after it.
    const auto next = std::ranges::upper_bound(intervals, query.start, {}, &CSInterval::start);
    return (next != intervals.begin() && GetOverlap(next[-1], query) > 0) ||
           (next != intervals.end() && GetOverlap(*next, query) > 0);
}

CIntervals FindProjectionGaps(const Vtl::CArray<CSRect>& rects, bool isVertical)
{
    CIntervals covered;
    for (const CSRect& rect : rects)
        covered.Add(GetExtentAlong(rect, isVertical));
    // Must come before uniting, which accepts no empty interval behind the first.
    DeleteEmptyIntervals(covered);
    IntervalsSortAndUniteClose(covered, 0);
    return GetIntervalsGaps(covered);
}

}
