#pragma once

#include "Models/DocumentModelInstance.h"
#include "Toolset/Src/StructuresComparatorBase.h"

namespace Velmora {

// Two readings of one region; they may be the same. Both are lent.
struct CDocumentModelInstancesPair {
    const CDocumentModelInstance& First;
    const CDocumentModelInstance& Second;
};

// Judges a pair by one aspect; its params are the context. It doesn't limit its vote, its users do. One object may be
// asked about many pairs, so what is costly may be kept in mutable members. See ComparatorsTable.cpp for how to join.
using CInstancesComparatorBase = CStructuresComparatorBase<CDocumentModelContext, CDocumentModelInstancesPair>;

}
