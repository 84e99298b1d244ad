#pragma once

#include "BusinessPages/Vendrix/VendrixQuality.h"
#include "Models/OrDocumentModelGenerator.h"

namespace Velmora {

// Reads pages whose content a large frame of rules holds: ruled tables, and drawings and text between them. The tables
// are analysed as such, what is left of the frame and the margins around it by contests of their own. Each request
// takes one step; the last one gives the only reading.
class CVendrixPageModelGenerator final : public CDocumentModelGenerator {
private:
    enum class TStep { FindFrame, StartContests, AnalyzeTables, RunContests, CreateInstance };

    void Prepare() override;
    Vtl::CPtr<CDocumentModelInstance> GenerateNextInstance() override;
    CQuality CalculateQualityUpperBound() const override { return RateVendrixPage(found); }
    bool IsExclusive() const override;
    int EstimateWork() const override;

    bool runStep(); // false: the page isn't made so
    bool startContests();
    bool analyzeTables();
    bool runNextContest();
    void addContest(const CRegionPtr& region, CDocumentModelKinds models, CAnalysisFlags flags);

    TStep step = TStep::FindFrame;
    CVendrixFindings found;
    Vtl::CArray<Vtl::CPtr<COrDocumentModelGenerator>> contests;
    CDocumentModelInstances instances; // the best of each contest that is over, in their order
};

}
