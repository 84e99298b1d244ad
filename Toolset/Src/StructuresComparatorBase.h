#pragma once

#include "Platform/Objects/Quality.h"

#include <algorithm>

namespace Velmora {

// Base of all that judge two readings of the same thing (pages, tables, headers, columns, shadows) by one aspect.
template<class TParams, class TPair>
class CStructuresComparatorBase {
public:
    explicit CStructuresComparatorBase(const TParams& params) : params(params) {}
    virtual ~CStructuresComparatorBase() = default;

    // Above 0: the first of the pair is better, below 0 the second; 0: no opinion. Earlier calls have no influence.
    virtual int Compare(const TPair& pair) const = 0;

protected:
    const TParams params; // what all comparators of the family are given
};

// Measures both readings in the same way, so the order of the pair never tells.
template<class TParams, class TPair>
class CSymmetricComparatorBase : public CStructuresComparatorBase<TParams, TPair> {
public:
    using CStructuresComparatorBase<TParams, TPair>::CStructuresComparatorBase;
    int Compare(const TPair& pair) const final { return measure(pair) - measure(pair.GetSwapped()); }

private:
    // What speaks for the first of the pair.
    virtual int measure(const TPair& pair) const = 0;
};

// No aspect alone counts for more than 100.
constexpr int LimitVote(int vote, int maxVote = 100)
{
    return std::clamp(vote, -maxVote, maxVote);
}

// 100 for the best quality.
inline int ToVote(CQuality quality)
{
    return InterpolateByQuality(0, 100, quality);
}

// How far the votes put each of n readings behind their favourite, which gets 0: these are sorted, and the limited
// votes between neighbours add up along that order. Where there is no opinion the given order stays. compare(i, j) is
// the vote on the readings i and j. No pair is asked twice, and only the neighbours are if the votes agree with the
// given order.
template<class TCompare>
Vtl::CArray<int> CalculatePenalties(int n, const TCompare& compare, int maxVote = 100)
{
    struct CPlace {
        int Reading = 0;
        int Lag = 0; // by how much the place before it is better; never negative
    };
    // By insertion, the best first. A reading comes to rest between the last two that it was compared with, so all
    // votes between neighbours are known.
    Vtl::CArray<CPlace> order;
    for (int i = 0; i < n; ++i) {
        int position = i, lag = 0, lead = 0;
        for (; position > 0; --position) {
            const int vote = LimitVote(compare(i, order[position - 1].Reading), maxVote);
            if (vote <= 0) {
                lag = -vote;
                break;
            }
            lead = vote;
        }
        if (position < i)
            order[position].Lag = lead;
        order.insert(order.begin() + position, {i, lag});
    }

    Vtl::CArray<int> penalties(n);
    int sum = 0;
    for (const auto& [reading, lag] : order) {
        sum += lag;
        penalties[reading] = sum;
    }
    return penalties;
}

}
