#pragma once

#include "Comparison/InstancesComparatorBase.h"

namespace Velmora {

// Two tables side by side in one frame, or a single one? Prefers the reading with a single good table in the place of the
// other's twins, by up to 32; without such a table, the twins.
class CDocumentModelInstancesComparatorOneTableVsTwinTables final : public CInstancesComparatorBase {
public:
    using CInstancesComparatorBase::CInstancesComparatorBase;

    int Compare(const CDocumentModelInstancesPair& pair) const override;
};

}
