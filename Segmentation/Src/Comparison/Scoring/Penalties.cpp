#include "Comparison/Scoring/Penalties.h"

namespace Velmora {

namespace {

struct CPlace {
    int Instance = 0;
    int Lag = 0; // by how much the place before it is better; never negative
};

// By insertion, the best first. An instance comes to rest between the last two that it was compared with, so all votes
// between neighbours are known.
Vtl::CArray<CPlace> sortByVotes(const CInstancesComparatorBase& comparator, const CDocumentModelInstances& instances)
{
    Vtl::CArray<CPlace> order;
    for (int i = 0; i < instances.Size(); ++i) {
        int position = i, lag = 0, lead = 0;
        for (; position > 0; --position) {
            const int vote = LimitVote(comparator.Compare({*instances[i], *instances[order[position - 1].Instance]}));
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
    return order;
}

}

Vtl::CArray<int> CalculatePenalties(
    const CInstancesComparatorBase& comparator, const CDocumentModelInstances& instances)
{
    Vtl::CArray<int> penalties(instances.size());
    int sum = 0;
    for (const auto& [instance, lag] : sortByVotes(comparator, instances)) {
        sum += lag;
        penalties[instance] = sum;
    }
    return penalties;
}

}
