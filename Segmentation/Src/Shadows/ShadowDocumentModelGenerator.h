#pragma once

#include "Models/OrDocumentModelGenerator.h"

namespace Velmora {

// Cuts off what lies along the borders of a scan and isn't part of the page, and has the rest analysed. It proposes one
// reading at most. The more was cut off, the less the quality of that reading counts against others. If nothing speaks
// for what was cut off, there is no place for other models.
class CShadowDocumentModelGenerator final : public CDocumentModelGenerator {
public:
    int EstimateWork() const override;

private:
    void Prepare() override;
    Vtl::CPtr<CDocumentModelInstance> GenerateNextInstance() override;
    CQuality CalculateQualityUpperBound() const override;
    bool IsExclusive() const override { return isUncontested; }

    void cutOffShadows();
    CQuality combineWithShadows(CQuality bodyQuality) const;

    bool isStarted = false, isUncontested = false;
    int shadowsWeight = 0;                             // 0 to 16
    Vtl::CPtr<COrDocumentModelGenerator> bodyAnalysis; // null: no shadows, or the reading was proposed
};

}
