/*
 * Sums the votes of all TableVotes on two rival tables, each given the same page, region and
 * column flag, and turns the sign into a decision.
 */
#include "Tables/Extraction/Comparison/TableHypothesesComparator.h"

#include "Tables/Extraction/Comparison/TableVotes.h"

namespace Velmora {

CTableHypothesesComparator::CTableHypothesesComparator(
    const CPagePtr& page, const CSRect& regionRect, bool isInTextColumn)
    : page(page), regionRect(regionRect), isInTextColumn(isInTextColumn)
{
}

bool CTableHypothesesComparator::IsFirstBetter(const CAnalysedTable& first, const CAnalysedTable& second) const
{
    const CTableVotesContext context{*page, regionRect, isInTextColumn};
    int sum = 0;
    for (CTableVote* const vote : TableVotes)
        sum += vote(context, first, second);
    // Votes of 4, -6 and 2 give 0, which keeps the first.
    return sum >= 0;
}

}
