#pragma once

#include "Comparison/InstancesComparatorBase.h"

namespace Velmora {

// How far the comparator puts each instance behind its favourite, which gets 0: it sorts them, and the limited votes
// between neighbours add up along that order. Where it has no opinion the given order stays. No pair is asked twice, and
// only the neighbours are if it agrees with that order.
Vtl::CArray<int> CalculatePenalties(
    const CInstancesComparatorBase& comparator, const CDocumentModelInstances& instances);

}
