#pragma once

#include "Comparison/InstancesComparatorBase.h"

namespace Velmora {

// A table of contents, or part of a column of text? Text that the column has in its place speaks for the table of contents;
// tables, pictures and the like speak against it, unless it would win the conflict with them.
class CDocumentModelInstancesComparatorColumnVsTOC final : public CInstancesComparatorBase {
public:
    using CInstancesComparatorBase::CInstancesComparatorBase;

    int Compare(const CDocumentModelInstancesPair& pair) const override;
};

}
