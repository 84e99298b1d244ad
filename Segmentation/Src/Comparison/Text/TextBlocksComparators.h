#pragma once

#include "Comparison/InstancesComparatorBase.h"

// Does one reading join texts in one block that the page shows to be different ones?

namespace Velmora {

// By their colours: the other reading has a table there, whose columns differ in it. Only source documents tell colours.
class CDocumentModelInstancesComparatorByTextBlocksWithDifferentColorText final : public CInstancesComparatorBase {
public:
    using CInstancesComparatorBase::CInstancesComparatorBase;

    int Compare(const CDocumentModelInstancesPair& pair) const override;
};

// By a white gap that runs through the block from top to bottom: the other reading has texts on both sides of it.
class CDocumentModelInstancesComparatorByTextBlockCrossedByWhiteSeparator final : public CInstancesComparatorBase {
public:
    using CInstancesComparatorBase::CInstancesComparatorBase;

    int Compare(const CDocumentModelInstancesPair& pair) const override;
};

}
