#pragma once

#include "Models/DocumentModelGenerator.h"

namespace Velmora {

// Proposes that nothing in the region is worth a block. Its instance doesn't keep other models from going on; only
// where there are no more than specks it does so itself.
class CEmptyPageModelGenerator final : public CDocumentModelGenerator {
public:
    int EstimateWork() const override { return 500; } // before all others: it is quick, and may spare them

private:
    void Prepare() override;
    Vtl::CPtr<CDocumentModelInstance> GenerateNextInstance() override;
    CQuality CalculateQualityUpperBound() const override { return CQuality::BestQuality; }
    bool IsExclusive() const override { return hasOnlySpecks && isSurelyEmpty; }

    CQuality estimateEmptiness() const;

    bool hasOnlySpecks = false;
    bool isSurelyEmpty = false; // what the instance says
};

}
