/*
 * Settles which of several overlapping rivals stay, by rounds of duels in pairs. The constructor
 * asks once for each overlapping pair whether the two are rivals, and the rounds only read these
 * answers. The set of competitors, held by FindWinners, carries the result from round to round,
 * while the record of who beat whom starts afresh in each.
 */
#include "Toolset/Src/Geometry/Competition.h"

#include "Toolset/Src/Geometry/Rects.h"

namespace Velmora {

namespace {

class CCompetition {
public:
    CCompetition(const Vtl::CArray<CSRect>& rects, const CPairQuestion& areRivals);

    // Takes the losers out of the competitors. True: those who came back have to compete again.
    bool RunRound(Vtl::CDynamicBitSet& competitors, const CPairQuestion& isFirstBetter) const;

private:
    int findRival(int i, const Vtl::CDynamicBitSet& competitors) const;

    // Only a reference: the array must outlive the competition.
    const Vtl::CArray<CSRect>& rects;
    // Symmetric, and nothing is its own rival.
    Vtl::CArray<Vtl::CDynamicBitSet> rivals; // of each
};

template<class TPredicate>
bool anyOf(const Vtl::CDynamicBitSet& set, const TPredicate& isWanted)
{
    int i = set.Next(-1);
    while (i != -1 && !isWanted(i))
        i = set.Next(i);
    return i != -1;
}

CCompetition::CCompetition(const Vtl::CArray<CSRect>& rects, const CPairQuestion& areRivals)
    : rects(rects), rivals(rects.Size())
{
    for (int i = 0; i < rects.Size(); ++i) {
        for (int j = 0; j < i; ++j) {
            if (Intersects(rects[i], rects[j]) && areRivals(i, j)) {
                rivals[i].Set(j);
                rivals[j].Set(i);
            }
        }
    }
}

bool CCompetition::RunRound(Vtl::CDynamicBitSet& competitors, const CPairQuestion& isFirstBetter) const
{
    Vtl::CDynamicBitSet losers;
    Vtl::CArray<Vtl::CDynamicBitSet> beaten(rects.Size()); // by each, and by those that it beat
    for (int i = competitors.Next(-1); i != -1; i = competitors.Next(i)) {
        // The duels of i end when it has lost or has no rival left; each takes one competitor out,
        // so the loop ends.
        for (int rival = findRival(i, competitors); rival != -1 && competitors.Has(i);
             rival = findRival(i, competitors)) {
            const bool hasWon = isFirstBetter(i, rival);
            const int winner = hasWon ? i : rival, loser = hasWon ? rival : i;
            competitors.Clear(loser);
            losers.Set(loser);
            beaten[winner].Set(loser);
            // The loser is out, so its set is final and can be passed on. If B beat C and A then
            // beats B, A's set holds both: C stays out if A is its rival, too, and comes back if
            // no rival of it is left.
            beaten[winner] |= beaten[loser];
        }
    }

    Vtl::CDynamicBitSet returning;
    bool hasNewRivals = false;
    for (int i = losers.Next(-1); i != -1; i = losers.Next(i)) {
        // The returning ones join the competitors only after this loop, so the return of one
        // doesn't influence the decision about another.
        const Vtl::CDynamicBitSet around = rivals[i] & competitors;
        if (!anyOf(around, [&](int rival) { return beaten[rival].Has(i); })) {
            returning.Set(i);
            hasNewRivals |= !around.IsEmpty();
        }
    }
    // Two returning losers may be rivals of each other, which also calls for another round.
    hasNewRivals |= anyOf(returning, [&](int i) { return !(rivals[i] & returning).IsEmpty(); });
    // Whoever beat the last loser is still there, so each round has a loser for good.
    Vtl::CheckInternal(!hasNewRivals || !(returning == losers));
    competitors |= returning;
    return hasNewRivals;
}

int CCompetition::findRival(int i, const Vtl::CDynamicBitSet& competitors) const
{
    const Vtl::CDynamicBitSet others = rivals[i] & competitors;
    int best = -1;
    long long maxArea = 0;
    for (int other = others.Next(-1); other != -1; other = others.Next(other)) {
        const long long area = GetArea(rects[other] & rects[i]);
        // Of equal areas the first counts, so the lowest index wins a tie.
        if (area > maxArea) {
            best = other;
            maxArea = area;
        }
    }
    return best;
}

}

Vtl::CDynamicBitSet FindWinners(
    const Vtl::CArray<CSRect>& rects, const CPairQuestion& areRivals, const CPairQuestion& isFirstBetter)
{
    Vtl::CDynamicBitSet competitors;
    competitors.SetRange(0, rects.Size());
    const CCompetition competition(rects, areRivals);
    while (competition.RunRound(competitors, isFirstBetter))
        ;
    return competitors;
}

}
