#pragma once

#include "Comparison/InstancesComparatorBase.h"

namespace Velmora {

// Are the running titles of one reading apart from the text, or a part of it? Prefers the reading with titles if they were
// found surely and what the other one has in their places stands apart there, too.
class CDocumentModelInstancesComparatorByRunningTitles final : public CInstancesComparatorBase {
public:
    using CInstancesComparatorBase::CInstancesComparatorBase;

    int Compare(const CDocumentModelInstancesPair& pair) const override;
};

// Is against a reading that joins neighbouring running titles of the other one in one block of text.
class CDocumentModelInstancesComparatorByMergedRunningTitles final : public CInstancesComparatorBase {
public:
    using CInstancesComparatorBase::CInstancesComparatorBase;

    int Compare(const CDocumentModelInstancesPair& pair) const override;
};

}
