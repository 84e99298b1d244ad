#pragma once

#include "Platform/Objects/Quality.h"

// How the search for a head decides between several ways to go on.

namespace Velmora {

// What can speak for or against a choice at most.
inline constexpr int MaxHeaderVote = 100;
inline int GetHeaderVote(CQuality quality)
{
    return InterpolateByQuality(0, MaxHeaderVote, quality);
}

struct CRankedChoice {
    int Value = 0;
    int Penalty = 0; // for not being the best one

    bool operator==(const CRankedChoice&) const = default;
};
using CRankedChoices = Vtl::CArray<CRankedChoice>;

// The best candidate, or all of them from the best to the worst. compare(a, b) is above 0 if a is better; each pays what
// speaks for its predecessor. Of equal ones the earlier is better.
template<class TCompare>
CRankedChoices RankChoices(Vtl::CArray<int> candidates, bool keepsAll, const TCompare& compare)
{
    if (candidates.empty())
        return {};
    if (!keepsAll) {
        int best = candidates[0];
        for (int i = 1; i < candidates.Size(); ++i) {
            if (compare(candidates[i], best) > 0)
                best = candidates[i];
        }
        return {{best, 0}};
    }
    // Better needn't be transitive, so the result depends on these exact steps: an insertion sort.
    for (int i = 1; i < candidates.Size(); ++i) {
        for (int k = i; k > 0 && compare(candidates[k], candidates[k - 1]) > 0; --k)
            std::swap(candidates[k], candidates[k - 1]);
    }
    CRankedChoices ranked = {{candidates[0], 0}};
    for (int i = 1; i < candidates.Size(); ++i)
        ranked.Add({candidates[i], ranked.back().Penalty + compare(candidates[i - 1], candidates[i])});
    return ranked;
}

}
