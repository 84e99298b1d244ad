/*
 * Rectangles that overlap enough are linked both ways in the constructor; after that only bit sets
 * of indices change. Beat takes an index out of the competitors and records who is responsible.
 * NeedsNextRound brings losers back by these records, then wipes them.
 */
#include "Toolset/Src/Geometry/RectsCompetition.h"

#include "Toolset/Src/Geometry/Rects.h"

namespace Velmora {

template<class TPredicate>
static bool anyOf(const Vtl::CDynamicBitSet& set, const TPredicate& isWanted)
{
    int i = set.Next(-1);
    while (i != -1 && !isWanted(i))
        i = set.Next(i);
    return i != -1;
}

CRectsCompetition::CRectsCompetition(const Vtl::CArray<CSRect>& rects, int minOverlap)
    : rects(rects), neighbours(rects.Size()), beaten(rects.Size())
{
    competitors.SetRange(0, rects.Size());
    for (int i = 0; i < rects.Size(); ++i) {
        for (int j = 0; j < i; ++j) {
            const CSRect common = rects[i] & rects[j];
            if (common.Width() >= minOverlap && common.Height() >= minOverlap) {
                neighbours[i].Set(j);
                neighbours[j].Set(i);
            }
        }
    }
}

int CRectsCompetition::FindRival(int i, int aboveIndex) const
{
    const Vtl::CDynamicBitSet rivals = neighbours[i] & competitors;
    int best = -1;
    long long maxArea = 0;
    for (int rival = rivals.Next(aboveIndex); rival != -1; rival = rivals.Next(rival)) {
        const long long area = GetArea(rects[rival] & rects[i]);
        // Starting from 0, a neighbour without common area is never found, even if a minOverlap of
        // 0 let it in.
        if (area > maxArea) {
            best = rival;
            maxArea = area;
        }
    }
    return best;
}

void CRectsCompetition::Beat(int winner, int loser)
{
    competitors.Clear(loser);
    losers.Set(loser);
    beaten[winner].Set(loser);
    // Victories are inherited: if 1 beats 2 and then 0 beats 1, beaten[0] is {1, 2}, and 2 stays
    // out if 0 is beside it.
    beaten[winner] |= beaten[loser];
}

bool CRectsCompetition::NeedsNextRound()
{
    Vtl::CDynamicBitSet returning;
    bool hasNewRivals = false;
    for (int i = losers.Next(-1); i != -1; i = losers.Next(i)) {
        const Vtl::CDynamicBitSet around = neighbours[i] & competitors;
        if (!anyOf(around, [&](int neighbour) { return beaten[neighbour].Has(i); })) {
            returning.Set(i);
            hasNewRivals |= !around.IsEmpty();
        }
    }
    // Those returning aren't competitors yet, so the loop above can't see that two of them are
    // rivals.
    hasNewRivals |= anyOf(returning, [&](int i) { return !(neighbours[i] & returning).IsEmpty(); });
    // Whoever beat the last loser is still there, so each round has a loser for good.
    Vtl::CheckInternal(!hasNewRivals || !(returning == losers));
    competitors |= returning;
    // A loser that didn't return is now in neither set, so later rounds pass it over.
    losers.DeleteAll();
    std::ranges::for_each(beaten, &Vtl::CDynamicBitSet::DeleteAll);
    return hasNewRivals;
}

}
