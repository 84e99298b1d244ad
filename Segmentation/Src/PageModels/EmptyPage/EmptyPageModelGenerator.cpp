/*
 * Proposes at most one instance that declares the region an empty page, with the classifier's
 * probability of "Empty" as its quality. Prepare runs a cheap test for specks on its own, and
 * GenerateNextInstance computes the features and records whether the emptiness is sure. The
 * instance itself has no objects, an empty layout and an empty covered region.
 */
#include "PageModels/EmptyPage/EmptyPageModelGenerator.h"

#include "PageModels/EmptyPage/EmptyPageFeaturesCalculator.h"
#include "Platform/Classification/ClassifiersManager.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

class CEmptyPageDocumentModelInstance final : public CDocumentModelInstance {
public:
    CEmptyPageDocumentModelInstance(const CDocumentModelGenerator& generator, CQuality quality)
        : CDocumentModelInstance(generator, quality)
    {
    }

    TDocumentModelKind GetKind() const override { return DMK_EmptyPageModel; }
    void CollectObjects(CDocumentModelObjects&) const override {}

private:
    Vtl::CPtr<CFoundLayout> BuildFoundLayout() const override { return new CFoundLayout; }
    Vtl::CPtr<const Image::IRegion> BuildCoveredRegion() const override { return CreateEmptyRegion(); }
    CQuality GetCompetitionQualityFactor() const override { return CQuality::WorstQuality; }
};

bool hasOnlySpecksInRegion(const CDocumentModelContext& context)
{
    if (context.GetRect().IsEmpty())
        return true;
    // Source text is never reduced to specks here, whatever its raster and drawn components look
    // like.
    if (context.IsSourceText())
        return false;
    const CPageContent& content = *context.PageObjects->GetContent();
    const int maxSpeckSize = PointsToPixels(2, content.GetResolution());
    const auto isInk = [&](const CRasterComponent* component) {
        const CSRect& rect = component->GetRect();
        // The longer side decides, so a thin but long line counts as ink.
        return std::max(rect.Width(), rect.Height()) > maxSpeckSize && context.GetRegion()->IntersectsRect(rect);
    };
    return std::ranges::none_of(CollectObjectsInRect(*content.RasterComponents, context.GetRect()), isInk) &&
           std::ranges::none_of(CollectObjectsInRect(*content.DrawnComponents, context.GetRect()), isInk);
}

}

void CEmptyPageModelGenerator::Prepare()
{
    hasOnlySpecks = hasOnlySpecksInRegion(context);
}

Vtl::CPtr<CDocumentModelInstance> CEmptyPageModelGenerator::GenerateNextInstance()
{
    constexpr CQuality minQuality(10), sureQuality(512);
    SetExhausted();
    // The features calculator requires a region that isn't empty, so an empty one is answered
    // without it.
    const CQuality quality = context.GetRect().IsEmpty() ? CQuality::BestQuality : estimateEmptiness();
    // A quality of 5 yields no instance, 300 yields one that isn't sure, and 600 one that is.
    isSurelyEmpty = quality >= sureQuality;
    return quality >= minQuality ? new CEmptyPageDocumentModelInstance(*this, quality) : nullptr;
}

CQuality CEmptyPageModelGenerator::estimateEmptiness() const
{
    const auto classifier = CClassifiersManager::GetObject()->GetClassifier(u"EmptyPage", u"EmptyPage");
    // The calculator is a temporary that lives until the features have been computed; which ones
    // are needed is up to the classifier's set.
    const CObjectFeatures features =
        CalculateFeaturesOfSet<double>(CEmptyPageFeaturesCalculator(context), classifier->GetFeaturesSet());
    return classifier->EstimateProbability(features, classifier->GetTargetIndexAssociatedWith(u"Empty"));
}

}
