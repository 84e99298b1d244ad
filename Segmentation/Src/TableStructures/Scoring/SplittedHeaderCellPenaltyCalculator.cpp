/*
 * Rates from 0 to 10 how badly split points damage a header cell by cutting it into rows,
 * separately for drawn lines, empty parts and pictures. The ratings for lines and pictures share
 * one measure, the depth of the deepest cut, while the one for empty parts weighs the height cut
 * away from around the text against the whole cell.
 */
#include "TableStructures/Scoring/SplittedHeaderCellPenaltyCalculator.h"

#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

static int getPenalty(CQuality quality)
{
    return InterpolateByQuality(0, 10, quality);
}

// How far the deepest cut is from the nearer end of the rows; 0: none of the split points lies in them.
static int getCutDepth(CSInterval rows, const CSplitPoints& splitPoints)
{
    // Cuts outside the rows give negative values and lose to this 0: for rows 10-50, cuts at 20,
    // 45 and 60 give 10, 5 and -10, so the depth is 10.
    int depth = 0;
    for (const auto& splitPoint : splitPoints)
        depth = std::max(depth, std::min(splitPoint->GetPosition() - rows.start, rows.end - splitPoint->GetPosition()));
    return depth;
}

int CSplittedHeaderCellPenaltyCalculator::CalculateCutLinesPenalty(
    const CTableCell& cell, const CSplitPoints& splitPoints) const
{
    if (textHeight < 1) // there is no text at all
        return 0;
    const CSRect interior = cell.GetRect() & cell.GetInteriorRect();
    int depth = 0;
    for (const auto& line : *cellLines.GetCellLines(cell.GetRect())) {
        if (line->IsVertical)
            depth = std::max(depth, getCutDepth(GetRows(interior | line->GetRect()), splitPoints));
    }
    return getPenalty(CalculateAscendingQuality(depth, 0, textHeight));
}

int CSplittedHeaderCellPenaltyCalculator::CalculateEmptyPartsPenalty(
    const CTableCell& cell, const CSplitPoints& splitPoints) const
{
    const CSRect &rect = cell.GetRect(), &text = cell.GetContentsRect();
    if (text.IsEmpty())
        return 0;
    // What is left of the cell around its text.
    int top = rect.top, bottom = rect.bottom;
    for (const auto& splitPoint : splitPoints) {
        if (2 * CalculateSplitPointLengthInRange(*splitPoint, SPT_Explicit, GetColumns(rect)) > rect.Width())
            continue;
        const int position = splitPoint->GetPosition();
        if (position <= text.top)
            top = position;
        else if (position > text.bottom) {
            bottom = position;
            // Stopping here relies on split points in ascending order: the first cut below the
            // text bounds its part, and a later one would widen it again.
            break;
        }
    }
    // For rows 0-100, text at 40-60 and cuts at 30 and 80, a height of 50 is cut away, a third of
    // the way from 25 to 100.
    return getPenalty(CalculateAscendingQuality(rect.Height() - (bottom - top), rect.Height() / 4, rect.Height()));
}

int CSplittedHeaderCellPenaltyCalculator::CalculateCutPicturesPenalty(
    const CTableCell& cell, const CSplitPoints& splitPoints) const
{
    int depth = 0;
    for (const CSRect& picture : cellPictures.GetCellPictures(cell.GetRect())) {
        if (!picture.IsEmpty())
            depth = std::max(depth, getCutDepth(GetRows(picture), splitPoints));
    }
    return getPenalty(CalculateAscendingQuality(depth, textHeight / 2, 3 * textHeight));
}

}
