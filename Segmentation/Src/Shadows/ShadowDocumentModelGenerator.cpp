#include "Shadows/ShadowDocumentModelGenerator.h"

#include "Models/NestedLayouts.h"
#include "Shadows/ShadowDocumentModelInstance.h"
#include "Shadows/ShadowExpert.h"

#include <cmath>

namespace Velmora {

namespace {

constexpr int maxShadowsWeight = 16;

// A few specks at the border hardly count. A twelfth of the page is the most that does.
int weighShadows(const CShadowOnDocument& shadows)
{
    const double share =
        static_cast<double>(shadows.RemovedObjectsArea) / static_cast<double>(shadows.Region->GetArea());
    const double quality = share < 0.001  ? 128 * share
                           : share < 0.01 ? 0.128 + 32 * (share - 0.001)
                                          : 0.416 + 8 * (share - 0.01);
    return static_cast<int>(std::ceil(maxShadowsWeight * std::min(quality, 1.0)));
}

}

// It comes before models that promise the same.
int CShadowDocumentModelGenerator::EstimateWork() const
{
    return InterpolateByQuality(0, 400, GetQualityUpperBound());
}

// A document with its own text has no shadows.
void CShadowDocumentModelGenerator::Prepare()
{
    if (context.IsSourceText())
        SetExhausted();
}

CQuality CShadowDocumentModelGenerator::CalculateQualityUpperBound() const
{
    if (!isStarted)
        return CQuality::BestQuality;
    return bodyAnalysis ? combineWithShadows(bodyAnalysis->GetQualityUpperBound()) : CQuality::WorstQuality;
}

// Finding the shadows is a try of its own, after which the bound is known.
Vtl::CPtr<CDocumentModelInstance> CShadowDocumentModelGenerator::GenerateNextInstance()
{
    if (!isStarted) {
        cutOffShadows();
        isStarted = true;
        return nullptr;
    }
    const auto body = bodyAnalysis->GetNextInstance(CQuality::WorstQuality);
    if (!body) {
        if (!bodyAnalysis->CanReach(CQuality::WorstQuality))
            bodyAnalysis = nullptr;
        return nullptr;
    }
    bodyAnalysis = nullptr;
    return new CShadowDocumentModelInstance(*this, combineWithShadows(body->GetCombinedQuality()), body);
}

void CShadowDocumentModelGenerator::cutOffShadows()
{
    const auto shadows =
        FindShadows(context.GetRegion(), context.PageObjects, context.Recognizer, context.Has(AF_DoublePagePart));
    if (!shadows)
        return;
    shadowsWeight = weighShadows(*shadows);
    if (shadowsWeight == 0)
        return;
    isUncontested = shadows->IsUncontested;

    CDocumentModelContext body = context;
    body.SetRegion(shadows->Region);
    body.EnabledModels -= DMK_ShadowModel;
    bodyAnalysis = INestedLayouts::Get().CreateGenerator(/*page*/ nullptr); // its cut would have shadows
    bodyAnalysis->Initialize(body);
}

CQuality CShadowDocumentModelGenerator::combineWithShadows(CQuality bodyQuality) const
{
    return CQuality::CombineQualities(CQuality::BestQuality, shadowsWeight, bodyQuality, maxShadowsWeight);
}

}
