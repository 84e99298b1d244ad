#include "CompoundPage/SplitJudges/PageSplitQualityCalculator.h"

#include "CompoundPage/SplitJudges/SplitFeaturesCalculator.h"
#include "Platform/Classification/ClassifiersManager.h"

namespace Velmora {

static Vtl::CPtr<const IClassifier> getSplitClassifier(const CDocumentModelContext& context, bool isFirstPass)
{
    const bool isSourceText = context.IsSourceText();
    const char16_t* const name = !isFirstPass    ? u"Compound.SplitClassifier"
                                 : !isSourceText ? u"Compound.ModelAnalysisSplitClassifier"
                                 : context.PageObjects->HasSourceObjects()
                                     ? u"Compound.ModelAnalysisSplitClassifier_Ferrule"
                                     : u"Compound.ModelAnalysisSplitClassifier_Lantrel";
    return CClassifiersManager::GetObject()->GetClassifier(isSourceText ? u"Compound_X" : u"Compound", name);
}

CPageSplitQualityCalculator::CPageSplitQualityCalculator(
    const CDocumentModelContext& context, const CPageArea& area, bool isFirstPass)
    : area(context, area), classifier(getSplitClassifier(context, isFirstPass))
{
}

CQuality CPageSplitQualityCalculator::CalculateQuality(const CPageSplit& split) const
{
    const CObjectFeatures features =
        CalculateFeaturesOfSet<double>(CSplitFeaturesCalculator{area, split}, classifier->GetFeaturesSet());
    return classifier->EstimateProbability(features, classifier->GetTargetIndexAssociatedWith(u"NotBad"));
}

}
