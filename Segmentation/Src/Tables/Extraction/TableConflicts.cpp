#include "Tables/Extraction/TableConflicts.h"

#include "Tables/Extraction/StackedTables.h"
#include "Toolset/Src/Geometry/RectsCompetition.h"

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
    Vtl::CArray<CSRect> rects;
    for (const CAnalysedTable& table : tables)
        rects.Add(table.GetRect());
    CRectsCompetition competition(rects, extraction.GetLineHeight(tables) / 2 + 1);
    const Vtl::CDynamicBitSet& competitors = competition.GetCompetitors();
    do {
        for (int i = competitors.Next(-1); i != -1; i = competitors.Next(i)) {
            // Until it has lost or is alone.
            for (int rival = competition.FindRival(i); rival != -1 && competitors.Has(i);
                 rival = competition.FindRival(i)) {
                const bool hasWon = isFirstBetter(extraction, tables, tables[i], tables[rival]);
                competition.Beat(hasWon ? i : rival, hasWon ? rival : i);
            }
        }
    } while (competition.NeedsNextRound());
    competition.RemoveLosers(tables);
}

}
