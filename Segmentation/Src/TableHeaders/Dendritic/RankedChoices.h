#pragma once

#include "Platform/Objects/Quality.h"
#include "Toolset/Src/StructuresComparatorBase.h"

#include <climits>

// How the search for a head decides between several ways to go on.

namespace Velmora {

// What can speak for or against a choice at most.
inline constexpr int MaxHeaderVote = 100;

struct CRankedChoice {
    int Value = 0;
    int Penalty = 0; // for not being the best one
};
using CRankedChoices = Vtl::CArray<CRankedChoice>;

// The best candidate, or all of them from the best to the worst. compare(a, b) is above 0 if a is better; each pays
// what speaks for its predecessor. Of equal ones the earlier is better.
template<class TCompare>
CRankedChoices RankChoices(const Vtl::CArray<int>& candidates, bool keepsAll, const TCompare& compare)
{
    CRankedChoices ranked;
    if (keepsAll) {
        const Vtl::CArray<int> penalties = CalculatePenalties(
            candidates.Size(), [&](int i, int j) { return compare(candidates[i], candidates[j]); }, INT_MAX);
        for (int i = 0; i < candidates.Size(); ++i)
            ranked.Add({candidates[i], penalties[i]});
        std::ranges::stable_sort(ranked, {}, &CRankedChoice::Penalty);
    } else {
        for (const int candidate : candidates) {
            if (ranked.empty() || compare(candidate, ranked[0].Value) > 0)
                ranked = {{candidate, 0}};
        }
    }
    return ranked;
}

}
