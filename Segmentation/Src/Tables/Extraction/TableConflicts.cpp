/*
 * Settles which of the overlapping tables stay. ResolveConflicts defines who the rivals are and
 * leaves the elimination to RemoveLosers, which asks isFirstBetter about pairs. There the checks
 * for a longer table in the same columns come first, and the general comparator decides only if
 * they don't.
 */
#include "Tables/Extraction/TableConflicts.h"

#include "Tables/Extraction/StackedTables.h"
#include "Toolset/Src/Geometry/Competition.h"

namespace Velmora {

static bool isFirstBetter(CTablesExtraction& extraction, const CAnalysedTables& tables, const CAnalysedTable& first,
    const CAnalysedTable& second)
{
    if (GoesOnVertically(extraction, first, second)) {
        if (IsStackOfTables(extraction, first, tables))
            return false;
        if (AddsLastFilledLine(extraction, first, second))
            return true;
    } else if (GoesOnVertically(extraction, second, first)) {
        if (IsStackOfTables(extraction, second, tables))
            return true;
        if (AddsLastFilledLine(extraction, second, first))
            return false;
    }
    return extraction.Comparator.IsFirstBetter(first, second);
}

void ResolveConflicts(CTablesExtraction& extraction, CAnalysedTables& tables)
{
    if (tables.Size() < 2)
        return;
    // Rivals must overlap by this much in both directions, so tables that merely touch don't
    // compete: a line height of 20 asks for 11 pixels.
    const int minOverlap = extraction.GetLineHeight(tables) / 2 + 1;
    const auto areRivals = [&](int first, int second) {
        const CSRect common = tables[first].GetRect() & tables[second].GetRect();
        return common.Width() >= minOverlap && common.Height() >= minOverlap;
    };
    RemoveLosers(tables, areRivals,
        [&](int first, int second) { return isFirstBetter(extraction, tables, tables[first], tables[second]); });
}

}
