#pragma once

#include "Shadows/Comparators/ShadowComparisonContext.h"

#include <array>
#include <span>

// The comparators of shadow hypotheses, and the names under which trained models know their answers. Positive answers
// speak for the first hypothesis of a pair, and the swapped pair has the opposite ones.

namespace Velmora {

using CShadowScores = std::vector<double>;

struct CShadowComparatorRow {
    std::vector<const char*> Features;
    // As many scores.
    CShadowScores (*Compare)(const CShadowComparisonContext& context, const CShadowHypothesesPair& pair);
};

std::span<const CShadowComparatorRow> GetShadowComparatorsTable();

// The vote, from -100 to 100, of a comparator whose constructor takes the context and then these arguments.
template<class TComparator, auto... arguments>
CShadowScores VoteOf(const CShadowComparisonContext& context, const CShadowHypothesesPair& pair)
{
    return {static_cast<double>(LimitVote(TComparator(context, arguments...).Compare(pair)))};
}

template<std::size_t N>
CShadowScores GetDifference(const std::array<double, N>& a, const std::array<double, N>& b)
{
    CShadowScores difference(N);
    std::ranges::transform(a, b, difference.begin(), std::minus());
    return difference;
}

// For a function that measures several aspects at once of what speaks for the first of a pair.
//     std::array<double, 4> MeasureIsolation(const CShadowComparisonContext&, const CShadowHypothesesPair&);
template<auto& measure>
CShadowScores ScoresOf(const CShadowComparisonContext& context, const CShadowHypothesesPair& pair)
{
    return GetDifference(measure(context, pair), measure(context, pair.GetSwapped()));
}

// For one that measures what speaks against a hypothesis, whatever the other one is.
//     std::array<double, 2> CountCutRules(const CShadowComparisonContext&, const CShadowHypothesis&);
template<auto& measure>
CShadowScores FaultsOf(const CShadowComparisonContext& context, const CShadowHypothesesPair& pair)
{
    return GetDifference(context.Get(measure, pair.Second), context.Get(measure, pair.First));
}

}
