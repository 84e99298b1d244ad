#pragma once

#include "Platform/Vantle/Array.h"
#include "Platform/Vantle/BitSet.h"
#include "Toolset/Inc/Geometry.h"

namespace Velmora {

// Settles which of several things stay that were found in each other's place and can only be compared in pairs. They go by
// their indices, and compete in rounds: whoever was beaten comes back after the round if none of those that beat it is
// left beside it.
//
//     CRectsCompetition competition(rects, 1);
//     do {
//         ... // for some competitors: competition.Beat(i, competition.FindRival(i))
//     } while (competition.NeedsNextRound());
//     competition.RemoveLosers(things);
class CRectsCompetition {
public:
    // Rivals are those that have so many pixels in common in both directions.
    CRectsCompetition(const Vtl::CArray<CSRect>& rects, int minOverlap);

    const Vtl::CDynamicBitSet& GetCompetitors() const { return competitors; }
    // The competitor above an index that shares the largest area with this one, the first of equal ones; -1: there is none.
    int FindRival(int i, int aboveIndex = -1) const;
    void Beat(int winner, int loser);

    // Ends the round. True: those that came back have rivals again.
    bool NeedsNextRound();

    // From the things themselves, in the order of their rectangles.
    template<class T>
    void RemoveLosers(Vtl::CArray<T>& things) const
    {
        Vtl::CArray<T> winners;
        for (int i = competitors.Next(-1); i != -1; i = competitors.Next(i))
            winners.Add(std::move(things[i]));
        things = std::move(winners);
    }

private:
    const Vtl::CArray<CSRect> rects;
    Vtl::CArray<Vtl::CDynamicBitSet> neighbours; // the rivals of each, whether they still compete or not
    Vtl::CDynamicBitSet competitors;
    // In this round.
    Vtl::CDynamicBitSet losers;
    Vtl::CArray<Vtl::CDynamicBitSet> beaten; // by each, and by those that it beat
};

}
