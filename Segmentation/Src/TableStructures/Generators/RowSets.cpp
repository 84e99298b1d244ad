#include "TableStructures/Generators/RowSets.h"

#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "TableGrid/SplitPoints/SplitPointMerging.h"
#include "Toolset/Src/Numbers/Histogram.h"

#include <climits>

// The thicknesses of all white gaps make a histogram. Where they cluster, as the gaps between lines and those between
// rows do, the bounds of the two lowest clusters are the limits to try. Runs of thicknesses are the clusters: a run
// joins its neighbour when that is cheap, which means few gaps times a short distance, and a run that would still join
// for a bit more is too weak to count.
//
// A white gap at a drawn line is only the line's own margin. It is "shadowed" by the line, and must be twice as thick.

namespace Velmora {

namespace {

int getThickness(const CSplitPoint& splitPoint)
{
    return splitPoint.GetExtentAcross().Length();
}

struct CJoiningCosts {
    long long ToPrevious = LLONG_MAX, ToNext = LLONG_MAX; // there is none

    long long GetLowest() const { return std::min(ToPrevious, ToNext); }
};

CJoiningCosts calculateJoiningCosts(CHistogramView histogram, const CIntervals& runs, int i)
{
    const long long mass = HistogramSum(histogram, runs[i].start, runs[i].end);
    CJoiningCosts costs;
    if (i > 0)
        costs.ToPrevious = mass * (runs[i].start - runs[i - 1].end);
    if (i < runs.Size() - 1)
        costs.ToNext = mass * (runs[i + 1].start - runs[i].end);
    return costs;
}

void joinCheapRuns(CHistogramView histogram, int costLimit, CIntervals& runs)
{
    for (int i = runs.Size() - 1; i >= 0; --i) {
        const CJoiningCosts costs = calculateJoiningCosts(histogram, runs, i);
        if (costs.GetLowest() >= costLimit)
            continue;
        if (costs.ToPrevious < costs.ToNext)
            runs[i - 1].end = runs[i].end;
        else
            runs[i + 1].start = runs[i].start;
        runs.DeleteAt(i);
    }
}

// In ascending order; none unless there are two clusters.
Vtl::CArray<int> findThicknessLimits(CHistogramView histogram, int lineHeight)
{
    CIntervals runs = HistogramFindRunsAbove(histogram, 0, static_cast<int>(histogram.size()), 0);
    joinCheapRuns(histogram, lineHeight / 4, runs);
    UniteCloseIntervals(runs, lineHeight / 6 - 1);

    Vtl::CArray<int> strong; // indices
    for (int i = 0; i < runs.Size(); ++i) {
        const long long cost = calculateJoiningCosts(histogram, runs, i).GetLowest();
        if (cost >= lineHeight / 2)
            strong.Add(i);
    }
    if (strong.Size() < 2)
        return {};
    const CSInterval first = runs[strong[0]], second = runs[strong[1]];
    Vtl::CArray<int> limits = {first.start, first.end};
    if (strong[1] > strong[0] + 1) // weak runs lie between them
        limits.Add(second.start);
    return limits;
}

class CRowSetsCollector {
public:
    CRowSetsCollector(const CSplitPoints& splitPoints, int lineHeight) : lineHeight(lineHeight)
    {
        CSplitPoints white;
        SeparateExplicitSplitPoints(splitPoints, drawn, white);
        for (const auto& gap : white)
            (CountOverlappingSplitPoints(*gap, drawn, 1) > 0 ? shadowed : free).Add(gap);
    }

    CSplitPointSets Collect()
    {
        auto [limits, areFromFreeGaps] = findLimits();
        if (!areFromFreeGaps) {
            if (free.Size() > 8 * shadowed.Size())
                addSet(0, 0);
            if (!free.empty() && areShadowedThickest())
                addSet(INT_MAX, 0);
            if (sets.empty() && limits.empty())
                limits.Add(lineHeight / 2);
        }
        for (const int limit : limits)
            addSet(limit, 2 * limit);
        return std::move(sets);
    }

private:
    struct CLimits {
        Vtl::CArray<int> Limits; // ascending
        bool AreFromFreeGaps;    // free gaps alone have clusters, even if none of their bounds is a likely limit
    };

    CLimits findLimits() const
    {
        Vtl::CArray<int> histogram(std::min<int>(8 * lineHeight, INT16_MAX));
        const auto count = [&](const CSplitPoints& gaps) {
            for (const auto& gap : gaps)
                ++histogram[std::min(getThickness(*gap), histogram.Size() - 1)];
        };
        count(free);
        Vtl::CArray<int> limits = findThicknessLimits(histogram, lineHeight);
        const bool areFromFreeGaps = !limits.empty();
        count(shadowed);
        limits.AppendArray(findThicknessLimits(histogram, lineHeight));

        std::erase_if(limits, [&](int limit) { return limit < 1 || limit >= 4 * lineHeight; });
        std::ranges::sort(limits);
        limits.erase(std::ranges::unique(limits).begin(), limits.end());
        return {limits, areFromFreeGaps};
    }
    bool areShadowedThickest() const
    {
        const auto thickness = [](const auto& gap) { return getThickness(*gap); };
        const int thickestFree = getThickness(*std::ranges::max(free, {}, thickness));
        return std::ranges::all_of(
            shadowed, [&](int value) { return value >= thickestFree; }, thickness);
    }
    void addSet(int minFreeThickness, int minShadowedThickness)
    {
        CSplitPoints set = drawn;
        const auto addThick = [&](const CSplitPoints& gaps, int minThickness) {
            std::ranges::copy_if(
                gaps, std::back_inserter(set), [&](const auto& gap) { return getThickness(*gap) >= minThickness; });
        };
        addThick(free, minFreeThickness);
        addThick(shadowed, minShadowedThickness);
        MergeSplitPoints(set, lineHeight / 4);
        if (!set.empty())
            sets.Add(std::move(set));
    }

    const int lineHeight;
    CSplitPoints drawn, free, shadowed;
    CSplitPointSets sets;
};

}

CSplitPointSets CollectRowSets(const CSplitPoints& splitPoints, int lineHeight)
{
    return CRowSetsCollector(splitPoints, lineHeight).Collect();
}

}
