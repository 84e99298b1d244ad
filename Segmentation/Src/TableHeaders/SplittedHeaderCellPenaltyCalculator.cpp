/*
 * The penalties come out as zero without a look at the cell or the split points, and the
 * constructor keeps none of its arguments; CalculateCutLinesPenalty alone calls NotBuiltYet before
 * it returns.
 */
#include "TableHeaders/SplittedHeaderCellPenaltyCalculator.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CSplittedHeaderCellPenaltyCalculator::CSplittedHeaderCellPenaltyCalculator(
    const CTableStructuresComparatorCommonParams&, const CTableCellLinesExtractor&, const CTableCellPicturesExtractor&,
    int)
{
}

int CSplittedHeaderCellPenaltyCalculator::CalculateCutLinesPenalty(const CTableCell&, const CSplitPoints&) const
{
    NotBuiltYet("TableHeaders");
    return 0;
}

int CSplittedHeaderCellPenaltyCalculator::CalculateEmptyPartsPenalty(const CTableCell&, const CSplitPoints&) const
{
    return 0;
}

int CSplittedHeaderCellPenaltyCalculator::CalculateCutPicturesPenalty(const CTableCell&, const CSplitPoints&) const
{
    return 0;
}

}
