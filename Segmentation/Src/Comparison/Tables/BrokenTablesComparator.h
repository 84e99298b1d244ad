#pragma once

#include "Comparison/InstancesComparatorBase.h"
#include "Comparison/Tables/LostGrids.h"

namespace Velmora {

// Does the other reading leave the tables whole? Prefers the one whose tables the other cuts apart or doesn't have at
// all, unless they look as if they should be cut.
class CDocumentModelInstancesComparatorByBrokenTables final : public CInstancesComparatorBase {
public:
    explicit CDocumentModelInstancesComparatorByBrokenTables(const CDocumentModelContext& context)
        : CInstancesComparatorBase(context), lostGrids(context.PageObjects)
    {
    }

    int Compare(const CDocumentModelInstancesPair& pair) const override;

private:
    int scoreTables(const CDocumentModelInstance& instance, const CDocumentModelInstance& other) const;
    int scoreCuts(const CFoundTables& tables, const CDocumentModelInstance& other) const;

    const CLostGridsScale lostGrids;
};

}
