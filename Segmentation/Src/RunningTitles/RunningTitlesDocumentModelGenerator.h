#pragma once

#include "Models/DocumentModelGenerator.h"
#include "RunningTitles/RunningTitlesSet.h"

namespace Velmora {

// Finds headers, footers and titles along the sides of the page, and has the rest of it analysed without them. Each set
// of titles gives at most one reading. Once a set leaves no doubt, there is no place for other models.
//
// What stands alone at the sides of the page may be a title (Hypotheses/). It is read, and the good ones are kept
// (RunningTitleCandidates.h); those that go together make a set (RunningTitlesSet.h). The most promising set has its
// body analysed, and then both are judged together (RunningTitlesFit.h).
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
