#pragma once

#include "Comparison/InstancesComparatorBase.h"

namespace Velmora {

// Are the notes in the margin really apart from the text? Looks at how another reading has their lines: as parts of longer
// lines, or as one of the page's columns.
class CDocumentModelInstancesComparatorByMarginText final : public CInstancesComparatorBase {
public:
    using CInstancesComparatorBase::CInstancesComparatorBase;

    int Compare(const CDocumentModelInstancesPair& pair) const override;
};

}
