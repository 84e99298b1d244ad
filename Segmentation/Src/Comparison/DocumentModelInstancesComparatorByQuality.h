#pragma once

#include "Comparison/InstancesComparatorBase.h"

namespace Velmora {

// Prefers the instance that its own model rates higher, by up to 60; in special languages 64. Two instances that have
// taken the same off the page are judged by their readings of the rest.
class CDocumentModelInstancesComparatorByQuality final : public CInstancesComparatorBase {
public:
    using CInstancesComparatorBase::CInstancesComparatorBase;

    int Compare(const CDocumentModelInstancesPair& pair) const override;

private:
    int calculateAdvantage(const CDocumentModelInstance& better, const CDocumentModelInstance& worse) const;
};

}
