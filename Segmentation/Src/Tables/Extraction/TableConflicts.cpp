#include "Tables/Extraction/TableConflicts.h"

#include "Platform/Vantle/BitSet.h"
#include "Tables/Extraction/StackedTables.h"

namespace Velmora {

namespace {

// The tables go by their indices.
class CCompetition {
public:
    CCompetition(CTablesExtraction& extraction, const CAnalysedTables& tables);

    // Takes the losers out of the competitors. True: those who came back have to compete again.
    bool RunRound(Vtl::CDynamicBitSet& competitors) const;

private:
    int findRival(int table, const Vtl::CDynamicBitSet& competitors) const;
    bool isFirstBetter(const CAnalysedTable& first, const CAnalysedTable& second) const;

    CTablesExtraction& extraction;
    const CAnalysedTables& tables;
    Vtl::CArray<Vtl::CDynamicBitSet> neighbours; // of each table: those that overlap it by more than half a line
};

template<class TPredicate>
bool anyOf(const Vtl::CDynamicBitSet& set, const TPredicate& isWanted)
{
    int i = set.Next(-1);
    while (i != -1 && !isWanted(i))
        i = set.Next(i);
    return i != -1;
}

CCompetition::CCompetition(CTablesExtraction& extraction, const CAnalysedTables& tables)
    : extraction(extraction), tables(tables), neighbours(tables.Size())
{
    const int minOverlap = extraction.GetLineHeight(tables) / 2 + 1;
    for (int i = 0; i < tables.Size(); ++i) {
        for (int j = 0; j < i; ++j) {
            const CSRect common = tables[i].GetRect() & tables[j].GetRect();
            if (common.Width() >= minOverlap && common.Height() >= minOverlap) {
                neighbours[i].Set(j);
                neighbours[j].Set(i);
            }
        }
    }
}

bool CCompetition::RunRound(Vtl::CDynamicBitSet& competitors) const
{
    Vtl::CDynamicBitSet losers;
    Vtl::CArray<Vtl::CDynamicBitSet> beaten(tables.Size()); // by each table, and by those that it beat
    for (int i = competitors.Next(-1); i != -1; i = competitors.Next(i)) {
        // Until it has lost or is alone.
        for (int rival = findRival(i, competitors); rival != -1 && competitors.Has(i);
             rival = findRival(i, competitors)) {
            const bool hasWon = isFirstBetter(tables[i], tables[rival]);
            const int winner = hasWon ? i : rival, loser = hasWon ? rival : i;
            competitors.Clear(loser);
            losers.Set(loser);
            beaten[winner].Set(loser);
            beaten[winner] |= beaten[loser];
        }
    }

    Vtl::CDynamicBitSet returning;
    bool hasNewRivals = false;
    for (int i = losers.Next(-1); i != -1; i = losers.Next(i)) {
        const Vtl::CDynamicBitSet around = neighbours[i] & competitors;
        if (!anyOf(around, [&](int neighbour) { return beaten[neighbour].Has(i); })) {
            returning.Set(i);
            hasNewRivals |= !around.IsEmpty();
        }
    }
    hasNewRivals |= anyOf(returning, [&](int i) { return !(neighbours[i] & returning).IsEmpty(); });
    // Whoever beat the last loser is still there, so each round has a loser for good.
    Vtl::CheckInternal(!hasNewRivals || !(returning == losers));
    competitors |= returning;
    return hasNewRivals;
}

int CCompetition::findRival(int table, const Vtl::CDynamicBitSet& competitors) const
{
    const Vtl::CDynamicBitSet rivals = neighbours[table] & competitors;
    int best = -1;
    long long maxArea = 0;
    for (int i = rivals.Next(-1); i != -1; i = rivals.Next(i)) {
        const long long area = GetArea(tables[i].GetRect() & tables[table].GetRect());
        if (area > maxArea) {
            best = i;
            maxArea = area;
        }
    }
    return best;
}

bool CCompetition::isFirstBetter(const CAnalysedTable& first, const CAnalysedTable& second) const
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

}

void ResolveConflicts(CTablesExtraction& extraction, CAnalysedTables& tables)
{
    if (tables.Size() < 2)
        return;
    Vtl::CDynamicBitSet competitors;
    competitors.SetRange(0, tables.Size());
    const CCompetition competition(extraction, tables);
    while (competition.RunRound(competitors))
        ;
    CAnalysedTables winners;
    for (int i = competitors.Next(-1); i != -1; i = competitors.Next(i))
        winners.Add(tables[i]);
    tables = std::move(winners);
}

}
