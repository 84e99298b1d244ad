#pragma once

#include "BusinessPages/LegalPreprinted/LegalPageSearch.h"
#include "Models/DocumentModelGenerator.h"
#include "Platform/Tools/PriorityQueue.h"

namespace Velmora {

// Reads text on legal paper, whose lines are numbered down the left side: the numbers stay apart from the text. Of all
// ways to divide the page the most promising is always followed first. A request that only takes one a step further
// yields nothing.
class CLegalPreprintedDocumentModelGenerator final : public CDocumentModelGenerator {
private:
    struct CIsBetter {
        bool operator()(const CLegalPageHypothesis* a, const CLegalPageHypothesis* b) const
        {
            return a->GetQuality() > b->GetQuality();
        }
    };

    void Prepare() override;
    Vtl::CPtr<CDocumentModelInstance> GenerateNextInstance() override;
    CQuality CalculateQualityUpperBound() const override;
    bool IsExclusive() const override { return isBeyondDoubt; }

    bool isSure(const CLegalPageHypothesis& hypothesis) const;
    Vtl::CPtr<CDocumentModelInstance> createInstance(const CLegalPageHypothesis& hypothesis) const;

    std::unique_ptr<const CLegalPageSearch> search; // as of Prepare
    Quillon::CPointerPriorityQueue<CLegalPageHypothesis, CIsBetter> queue;
    int instancesCount = 0, hypothesesCount = 0;
    bool isBeyondDoubt = false;
};

}
