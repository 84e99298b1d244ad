/*
 * Rates two heads by the split points that their cells hide or end at. The first two comparators
 * count what is wrong with the second head and return it as points for the first. The third walks
 * through the vertical split points from left to right and remembers a white one used by the
 * second head alone, until the first head uses a later one instead.
 */
#include "TableHeaders/Comparators/ComparatorsBySplitPoints.h"

#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

int CTableHeaderComparatorByExplicitSplitPointsIntersection::measure(const CTableHeaderStructuresPair& pair) const
{
    int penalty = 0;
    // Cells that both heads have would burden both alike, so they are left out.
    for (const CTableHeaderCell& cell : pair.GetCellsOnlyInSecond())
        penalty += rateDrawnLines(cell, false) + rateDrawnLines(cell, true);
    return penalty;
}

int CTableHeaderComparatorByExplicitSplitPointsIntersection::rateDrawnLines(
    const CTableHeaderCell& cell, bool isVertical) const
{
    const CSplitPoints& splitPoints = isVertical ? params.VertSplitPoints : params.HorzSplitPoints;
    const int first = isVertical ? cell.Range.FirstColumn : cell.Range.FirstRow;
    const int last = isVertical ? cell.Range.LastColumn : cell.Range.LastRow;
    const CSInterval extent = GetExtentAlong(cell.Rect, isVertical);
    const int low = std::min(2 * params.TextHeight, extent.Length() / 4);
    // For an extent of 240, a text height of 20 and a cell of 3 rows, low is min(40, 60) = 40 and
    // high is 240 / 3 = 80. With many rows the quotient could fall below low, which the maximum
    // prevents.
    const int high = std::max(extent.Length() / (last - first + 1), low);
    int points = 0;
    // The split point with the index last is the cell's own border, not a line through it.
    for (int i = first; i < last; ++i) {
        const int ruledLength = CalculateSplitPointLengthInRange(*splitPoints[i], SPT_Explicit, extent);
        points += ToVote(CalculateAscendingQuality(ruledLength, low, high));
    }
    return points;
}

int CTableHeaderComparatorBySelectedVertSplits::measure(const CTableHeaderStructuresPair& pair) const
{
    int penalty = 0;
    for (const auto& splitPoint : params.VertSplitPoints) {
        // A quality of 512 or more costs nothing.
        if (!pair.GetSecond().IsSplitPointHidden(*splitPoint))
            penalty += ToVote(CalculateDescendingQuality(splitPoint->GetQuality().Value(), 0, 512));
    }
    return penalty;
}

// Looks for places where the second head divides cells at one split point, and the first at a later one instead.
int CTableHeaderComparatorByShiftedWhiteSplitPoints::measure(const CTableHeaderStructuresPair& pair) const
{
    const CTableHeaderStructure &first = pair.GetFirst(), &second = pair.GetSecond();
    const int levelsCount = first.GetLevelsCount();
    if (second.GetLevelsCount() != levelsCount)
        return 0;
    int points = 0;
    int dividing = -1; // the last split point that only the second head divides cells at; -1: none since others
    for (int i = 0; i < params.VertSplitPoints.Size(); ++i) {
        const CSplitPoint& splitPoint = *params.VertSplitPoints[i];
        const bool isInFirst = !first.IsSplitPointHidden(splitPoint),
                   isInSecond = !second.IsSplitPointHidden(splitPoint);
        if (!isInFirst && !isInSecond)
            continue;
        if (isInFirst && !isInSecond && !splitPoint.IsExplicit() && dividing != -1) {
            const CSplitPoint& other = *params.VertSplitPoints[dividing];
            const int firstRow = std::max(second.GetHiddenLevelsCount(other), first.GetHiddenLevelsCount(splitPoint));
            // Text between the two gaps would make them different borders, so their widths are
            // compared only without it, in the rows that both divide. Widths of 30 and 18 at a
            // text height of 20 give 50 * 12 / 20 = 30 points; a narrower gap in the first head
            // gives negative ones.
            if (params.Context.WordsGrid.IsEmptyRange({firstRow, levelsCount - 1, dividing + 1, i}))
                points += 50 * (splitPoint.GetRect().Width() - other.GetRect().Width()) / params.TextHeight;
        }
        // A split point that both heads use, or a drawn one, ends the search for a partner. Those
        // hidden in both were skipped above and leave the remembered index as it is.
        dividing = isInSecond && !isInFirst && !splitPoint.IsExplicit() ? i : -1;
    }
    return points;
}

}
