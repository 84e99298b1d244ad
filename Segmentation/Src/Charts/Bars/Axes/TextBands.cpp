#include "Charts/Bars/Axes/TextBands.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

// Parts sorted rows into the fewest groups of neighbours with equal heights and equal gaps.
class CRowsGrouping {
public:
    CRowsGrouping(const CIntervals& rows, int maxHeightDifference)
        : rows(rows), maxHeightDifference(maxHeightDifference)
    {
        // The rows up to each one need so many groups if it begins one, and if it continues one.
        constexpr int impossible = INT16_MAX;
        for (int i = 0; i < rows.Size(); ++i) {
            const int before = i == 0 ? 0 : std::min(beginning[i - 1], continuing[i - 1]);
            int least = impossible;
            if (i > 0 && areEquallyHigh(i - 1))
                least = beginning[i - 1];
            if (i > 1 && areEquallyHigh(i - 1) && areEquallySpaced(i - 2))
                least = std::min(least, continuing[i - 1]);
            beginning.Add(before + 1);
            continuing.Add(least);
        }
    }

    // From the last one to the first.
    CIntervals GetGroups() const
    {
        CIntervals groups;
        int end = rows.Size() - 1; // the last row of the group
        int count = std::min(beginning[end], continuing[end]);
        for (int i = end; i >= 0; --i) {
            if (beginning[i] != count || (continuing[i] == count && isBetterContinued(i, end)))
                continue;
            groups.Add({rows[i].start, rows[end].end});
            end = i - 1;
            --count;
        }
        return groups;
    }

private:
    bool areEquallyHigh(int i) const { return std::abs(rows[i].Length() - rows[i + 1].Length()) < maxHeightDifference; }
    int getGap(int i) const { return rows[i + 1].start - rows[i].end; }
    bool areEquallySpaced(int i) const
    {
        return std::abs(getGap(i) - getGap(i + 1)) < (rows[i].Length() + rows[i + 1].Length()) / 6;
    }
    // Where the group that reaches from row i to the end may but needn't take in the row before.
    bool isBetterContinued(int i, int end) const
    {
        return areEquallyHigh(i - 1) && (i == end ? getGap(i - 2) > getGap(i - 1) : areEquallySpaced(i - 1));
    }

    const CIntervals& rows;
    const int maxHeightDifference;
    Vtl::CArray<int> beginning, continuing;
};

}

CIntervals GetTextRows(const CAxisSearch& search, const Vtl::CArray<const CLineFragment*>& lines, bool useKernels)
{
    // These fill the whole height of their line.
    const bool areHieroglyphs =
        Glossaro::IsHieroglyphicLanguageGroup(search.Area.Page->GetLanguageInfo()->GetLanguageGroup());
    CIntervals rows;
    for (const CLineFragment* line : lines) {
        const bool hasKernel = useKernels && (line->HasKernel() || !areHieroglyphs);
        rows.Add(GetRows(hasKernel ? line->CalculateRoughKernelRect() : line->GetRect()));
    }
    IntervalsSortAndUniteClose(rows, 0);
    return rows;
}

CIntervals FindTextBands(const CAxisSearch& search, const CAxisHypothesis& axis, const CSRect& rect)
{
    if (search.Area.Lines == nullptr)
        return {};
    const auto lines = CollectObjectsInRect(*search.Area.Lines, rect);
    if (lines.empty())
        return {};
    const CIntervals rows = GetTextRows(search, lines, true);
    CIntervals bands;
    if (axis.IsValueAxis && search.Chart.IsHorizontal())
        bands.Add(IsStartSide(axis.Side) ? rows.back() : rows.front());
    else
        bands = CRowsGrouping(rows, search.Area.GetPixels(1)).GetGroups();
    for (CSInterval& band : bands) {
        const CSInterval kernels = band;
        for (const CLineFragment* line : lines) {
            if (Intersects(GetRows(line->GetRect()), kernels))
                band = GetHull(band, GetRows(line->GetRect()));
        }
    }
    return bands;
}

}
