#pragma once

#include "PageModels/SingleColumn/SingleColumnDocumentModelGeneratorBase.h"
#include "TextColumnAnalysis/TextColumnAnalyzer.h"

namespace Velmora {

// Reads the region as one column of text, and tries for each band of it what it may be: text, a table, a picture and so
// on. That takes its time, so it gives way where another model has found what is beyond doubt.
class CExhaustiveSingleColumnDocumentModelGenerator final : public CSingleColumnDocumentModelGeneratorBase {
public:
    int EstimateWork() const override;
    bool AcceptsInstance(const CDocumentModelInstance& instance) const override;

private:
    void Prepare() override;
    Vtl::CPtr<CDocumentModelInstance> GenerateNextInstance() override;
    CQuality CalculateQualityUpperBound() const override;

    std::unique_ptr<CTextColumnAnalyzer> analyzer; // null: the region is no single column
};

}
