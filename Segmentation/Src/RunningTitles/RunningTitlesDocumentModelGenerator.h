#pragma once

#include "Models/DocumentModelGenerator.h"
#include "RunningTitles/RunningTitlesSet.h"

namespace Velmora {

// Finds headers, footers and titles along the sides of the page, and has the rest of it analysed without them. Each set
// of titles gives at most one reading. Once a set leaves no doubt, there is no place for other models.
class CRunningTitlesDocumentModelGenerator final : public CDocumentModelGenerator {
public:
    int EstimateWork() const override;

private:
    Vtl::CPtr<CDocumentModelInstance> GenerateNextInstance() override;
    CQuality CalculateQualityUpperBound() const override;
    bool IsExclusive() const override { return isSure; }

    Vtl::CPtr<CDocumentModelInstance> readBestSet();
    CRunningTitlesSet takeBestSet();

    void orderSets();
    bool startBodyAnalysis(CRunningTitlesSet& set) const;

    bool isStarted = false, isSure = false;
    CRunningTitlesSets sets; // the most promising last
};

}
