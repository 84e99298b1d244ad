// Rectangles are taken in bands: rows between which nothing stands. Bands below each other that leave the same gap free
// are columns side by side, and each of these is ordered for itself.

#include "PageModels/ReadingOrder.h"

#include "Toolset/Src/Geometry/Intervals.h"
#include "Toolset/Src/Geometry/Rects.h"

#include <numeric>

namespace Velmora {

namespace {

using CIndices = Vtl::CArray<int>;

struct CBand {
    CIndices Indices;
    CIntervals Columns;  // that they cover
    int UnitedCount = 1; // of bands
};

class CReadingOrder {
public:
    explicit CReadingOrder(const Vtl::CArray<CSRect>& rects) : rects(rects) {}

    CIndices Sort(CIndices indices) const;

private:
    Vtl::CArray<CBand> split(CIndices indices, bool isIntoRows) const;

    const Vtl::CArray<CSRect>& rects;
};

CIntervals unite(CIntervals a, const CIntervals& b)
{
    a.AppendArray(b);
    IntervalsSortAndUniteClose(a, /*maxGap*/ 0);
    return a;
}

// Whether the lower band goes on with the columns of the upper one: both together leave most of a gap free that it has.
// One without a gap may be a headline at a side, and goes on only with columns that are sure.
bool hasSameColumns(const CBand& upper, const CBand& lower)
{
    const CIntervals lowerGaps = GetIntervalsGaps(lower.Columns), upperGaps = GetIntervalsGaps(upper.Columns);
    if (upperGaps.empty() || (lowerGaps.empty() && upper.UnitedCount == 1))
        return false;
    const CIntervals commonGaps = GetIntervalsGaps(unite(upper.Columns, lower.Columns));
    const auto isKept = [&](const CSInterval& gap) {
        return std::ranges::any_of(
            commonGaps, [&](const CSInterval& common) { return 2 * GetOverlap(common, gap) >= gap.Length(); });
    };
    return std::ranges::any_of(upperGaps, isKept) || std::ranges::any_of(lowerGaps, isKept);
}

CIndices CReadingOrder::Sort(CIndices indices) const
{
    Vtl::CArray<CBand> bands;
    for (CBand& band : split(std::move(indices), /*isIntoRows*/ true)) {
        if (bands.empty() || !hasSameColumns(bands.back(), band)) {
            bands.Add(std::move(band));
        } else {
            bands.back().Indices.AppendArray(band.Indices);
            bands.back().Columns = unite(bands.back().Columns, band.Columns);
            bands.back().UnitedCount++;
        }
    }
    CIndices sorted;
    for (const CBand& band : bands) {
        const Vtl::CArray<CBand> columns = split(band.Indices, /*isIntoRows*/ false);
        for (const CBand& column : columns)
            sorted.AppendArray(columns.Size() > 1 ? Sort(column.Indices) : column.Indices);
    }
    return sorted;
}

// Where no rectangle is in the way. What stays together is ordered by top, then left.
Vtl::CArray<CBand> CReadingOrder::split(CIndices indices, bool isIntoRows) const
{
    const auto getExtent = [&](int index) { return GetExtentAlong(rects[index], isIntoRows); };
    std::ranges::stable_sort(indices, {}, [&](int index) { return getExtent(index).start; });
    Vtl::CArray<CBand> bands;
    int end = 0;
    for (const int index : indices) {
        if (bands.empty() || getExtent(index).start >= end)
            bands.Add({});
        end = std::max<int>(end, getExtent(index).end);
        bands.back().Indices.Add(index);
    }
    for (CBand& band : bands) {
        std::ranges::stable_sort(
            band.Indices, {}, [&](int index) { return std::pair(rects[index].top, rects[index].left); });
        for (const int index : band.Indices)
            band.Columns.Add(GetColumns(rects[index]));
        DeleteEmptyIntervals(band.Columns);
        IntervalsSortAndUniteClose(band.Columns, /*maxGap*/ 0);
    }
    return bands;
}

}

CIndices GetReadingOrder(const Vtl::CArray<CSRect>& rects)
{
    CIndices indices(rects.size());
    std::iota(indices.begin(), indices.end(), 0);
    return CReadingOrder(rects).Sort(std::move(indices));
}

}
