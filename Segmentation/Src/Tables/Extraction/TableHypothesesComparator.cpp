/*
 * Compares two tables by their combined quality alone; the comparison accepts equality, so between
 * equals the order in which the caller passes them decides.
 */
#include "Tables/Extraction/TableHypothesesComparator.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CTableHypothesesComparator::CTableHypothesesComparator(
    const CPagePtr& page, const CSRect& regionRect, bool isSelectionVariant)
    : page(page), regionRect(regionRect), isSelectionVariant(isSelectionVariant)
{
}

bool CTableHypothesesComparator::IsFirstBetter(const CAnalysedTable& first, const CAnalysedTable& second) const
{
    NotBuiltYet("Tables");
    return first.GetCombinedQuality() >= second.GetCombinedQuality();
}

}
