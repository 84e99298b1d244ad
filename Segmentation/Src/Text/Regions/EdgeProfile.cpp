/*
 * Keeps a value for each position of an interval as a sorted list of steps, the last of which runs
 * to the fixed end. The setters go through clamp, which cuts steps at the borders of the range,
 * changes those between and merges equal neighbours again. GetCommonRuns walks two such profiles
 * side by side.
 */
#include "Text/Regions/EdgeProfile.h"

#include "Toolset/Src/Geometry/Rects.h"

#include <climits>

namespace Velmora::RegionForming {

CEdgeProfile::CEdgeProfile(CSInterval positions, int value) : steps{{positions.start, value}}, end(positions.end)
{
    Vtl::CheckInternal(!positions.IsEmpty());
}

CEdgeProfile::CRun CEdgeProfile::GetRun(int index) const
{
    return {{steps[index].Start, index + 1 < steps.Size() ? steps[index + 1].Start : end}, steps[index].Value};
}

int CEdgeProfile::FindRun(int position) const
{
    // The run is the one before the first that starts later: with starts at 0, 10 and 25, position
    // 12 gives index 1.
    const auto next = std::ranges::upper_bound(steps, position, {}, &CStep::Start);
    return std::max(static_cast<int>(next - steps.begin()) - 1, 0);
}

int CEdgeProfile::GetMax(CSInterval range) const
{
    Vtl::CheckInternal(GetOverlap(range, GetPositions()) > 0);
    int max = INT_MIN;
    for (int i = FindRun(range.start); i < steps.Size() && steps[i].Start < range.end; ++i)
        max = std::max(max, steps[i].Value);
    return max;
}

void CEdgeProfile::Set(CSInterval range, int value)
{
    clamp(range, value, value);
}

void CEdgeProfile::RaiseTo(CSInterval range, int value)
{
    clamp(range, value, INT_MAX);
}

void CEdgeProfile::LowerTo(CSInterval range, int value)
{
    clamp(range, INT_MIN, value);
}

void CEdgeProfile::clamp(CSInterval range, int min, int max)
{
    range = GetIntersection(range, GetPositions());
    if (range.IsEmpty())
        return;
    // The start must be split first: a step inserted there moves the later indices, whereas one
    // inserted at the end leaves from valid.
    const int from = splitAt(range.start), to = splitAt(range.end);
    for (int i = from; i < to; ++i)
        steps[i].Value = std::clamp(steps[i].Value, min, max);

    // The steps beside the range count, too: if the values are 5, 7, 5 and the middle is set to 5,
    // one step remains.
    const auto equalNeighbours = std::ranges::unique(
        steps.begin() + std::max(from - 1, 0), steps.begin() + std::min(to + 1, steps.Size()), {}, &CStep::Value);
    steps.erase(equalNeighbours.begin(), equalNeighbours.end());
}

// The index of the step that then starts at the position.
int CEdgeProfile::splitAt(int position)
{
    // The end starts no step; splitting there would add an empty one.
    if (position == end)
        return steps.Size();
    const int index = FindRun(position);
    if (steps[index].Start == position)
        return index;
    steps.insert(steps.begin() + index + 1, {position, steps[index].Value});
    return index + 1;
}

Vtl::CArray<CCommonRun> GetCommonRuns(const CEdgeProfile& first, const CEdgeProfile& second)
{
    Vtl::CheckInternal(first.GetPositions() == second.GetPositions());
    Vtl::CArray<CCommonRun> runs;
    runs.Reserve(first.GetRunCount() + second.GetRunCount());
    for (int i = 0, j = 0; i < first.GetRunCount();) {
        const CEdgeProfile::CRun a = first.GetRun(i), b = second.GetRun(j);
        const CSInterval common = GetIntersection(a.Positions, b.Positions);
        runs.Add({common, a.Value, b.Value});
        // Both move on where their runs end together. As the profiles end at the same position, j
        // stays in range as long as i does.
        i += a.Positions.end == common.end;
        j += b.Positions.end == common.end;
    }
    return runs;
}

}
