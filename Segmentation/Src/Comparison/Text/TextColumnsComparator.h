#pragma once

#include "Comparison/InstancesComparatorBase.h"

namespace Velmora {

// Which reading cuts the text into the right columns? Speaks when one column, several, a table of contents, the areas of a
// compound page or two pages compete for the same text; and against tables where the other reading has columns of lists.
class CDocumentModelInstancesComparatorByTextColumns final : public CInstancesComparatorBase {
public:
    using CInstancesComparatorBase::CInstancesComparatorBase;

    int Compare(const CDocumentModelInstancesPair& pair) const override;
};

}
