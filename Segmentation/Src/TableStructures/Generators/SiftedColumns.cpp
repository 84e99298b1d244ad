/*
 * Finds which plain white gaps are too narrow or too poor beside the others in a set of columns,
 * and returns dropped boundaries to the kept ones they overlap.
 */
#include "TableStructures/Generators/SiftedColumns.h"

#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "TableGrid/SplitPoints/SplitPointMerging.h"
#include "Toolset/Src/Numbers/Statistics.h"

namespace Velmora {

void CSiftedColumns::RestoreConfirmed(int lineHeight)
{
    const auto confirmed = std::ranges::stable_partition(
        Dropped, [&](const auto& column) { return CountOverlappingSplitPoints(*column, Kept, 1) != 1; });
    if (confirmed.empty())
        return;
    // The confirmed ones are a view into Dropped, so they must be copied before the erase.
    Kept.insert(Kept.end(), confirmed.begin(), confirmed.end());
    Dropped.erase(confirmed.begin(), confirmed.end());
    MergeSplitPoints(Kept, lineHeight / 4);
}

CWhiteGapLimits::CWhiteGapLimits(const CSplitPoints& columns, int minWidth, int medianDivisor) : minWidth(minWidth)
{
    Vtl::CArray<int> widths;
    Vtl::CArray<CQualityPerPiece> qualities;
    for (const auto& column : columns) {
        if (IsPlainWhiteGap(*column)) {
            widths.Add(column->GetRect().Width());
            qualities.Add({column->GetQuality(), 1});
        }
    }
    if (widths.empty())
        return;
    const int median = GetNthSmallest(widths, (widths.Size() - 1) / 2); // of two in the middle, the smaller
    // Given 10 as the least width and 4 as divisor, a median of 60 raises the limit to 15, while
    // one of 30 leaves it at 10.
    this->minWidth = std::max(minWidth, median / medianDivisor);
    // Among many other boundaries a few white gaps can't judge each other.
    constexpr CQuality goodQuality(768);
    // So 3 of 12 get the fixed limit, but 3 of 11 get one scaled from their own combined quality.
    minQuality =
        columns.Size() >= 4 * widths.Size() ? goodQuality : CQuality::CombineQualities(qualities) * goodQuality;
}

bool CWhiteGapLimits::IsWeakWhiteGap(const CSplitPoint& column) const
{
    return IsPlainWhiteGap(column) && (column.GetRect().Width() < minWidth || column.GetQuality() < minQuality);
}

}
