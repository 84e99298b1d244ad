#pragma once

#include "Models/DocumentModelInstance.h"

// What the comparators of instances share.

namespace Velmora {

// The outermost instance of this class among the instance and those that it wraps; null: none. Parts of a composed
// instance are not looked into.
template<class TInstance>
const TInstance* FindModelInstance(const CDocumentModelInstance& instance)
{
    for (const CDocumentModelInstance* next = &instance; next != nullptr; next = next->GetWrappedInstance()) {
        if (const auto* match = dynamic_cast<const TInstance*>(next))
            return match;
    }
    return nullptr;
}

// The same by the kind of its model, or one of several.
inline const CDocumentModelInstance* FindModelInstance(
    const CDocumentModelInstance& instance, CDocumentModelKinds kinds)
{
    const CDocumentModelInstance* next = &instance;
    while (next != nullptr && !kinds.Has(next->GetKind()))
        next = next->GetWrappedInstance();
    return next;
}

// How a comparator has taken the two instances, against their order in the pair.
enum class TPairOrder { Same, Swapped };

// The vote for the pair's own order.
constexpr int OrientVote(TPairOrder order, int vote)
{
    return order == TPairOrder::Same ? vote : -vote;
}

}
