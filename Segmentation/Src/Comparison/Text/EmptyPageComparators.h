#pragma once

#include "Comparison/InstancesComparatorBase.h"

// Is there nothing on the page? These three judge a reading that says so against another one.

namespace Velmora {

// Prefers the other reading by the clear text that it has found, by up to 90.
class CDocumentModelInstancesComparatorByLostText final : public CInstancesComparatorBase {
public:
    using CInstancesComparatorBase::CInstancesComparatorBase;

    int Compare(const CDocumentModelInstancesPair& pair) const override;
};

// Prefers the empty page if the other reading has found nothing, either.
class CDocumentModelInstancesComparatorByEmptyContext final : public CInstancesComparatorBase {
public:
    using CInstancesComparatorBase::CInstancesComparatorBase;

    int Compare(const CDocumentModelInstancesPair& pair) const override;
};

// Is a column with a single line of text real? Has the line read if its looks don't tell.
class CDocumentModelInstancesComparatorEmptyPageVsOneLineColumn final : public CInstancesComparatorBase {
public:
    using CInstancesComparatorBase::CInstancesComparatorBase;

    int Compare(const CDocumentModelInstancesPair& pair) const override;
};

}
