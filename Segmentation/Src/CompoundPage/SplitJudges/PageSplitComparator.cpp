#include "CompoundPage/SplitJudges/PageSplitComparator.h"

#include "CompoundPage/SplitJudges/SplitComparatorFeaturesCalculator.h"
#include "Platform/Classification/ClassifiersManager.h"

namespace Velmora {

CPageSplitComparator::CPageSplitComparator(const CDocumentModelContext& context, const CPageArea& area)
    : area(context, area),
      classifier(CClassifiersManager::GetObject()->GetClassifier(
          context.IsSourceText() ? u"Compound_X" : u"Compound", u"Compound.SplitsComparator"))
{
}

bool CPageSplitComparator::IsFirstBetter(const CPageSplit& first, const CPageSplit& second) const
{
    const CObjectFeatures features = CalculateFeaturesOfSet<double>(
        CSplitComparatorFeaturesCalculator{area, first, second}, classifier->GetFeaturesSet());
    const int target = classifier->GetTargetIndexAssociatedWith(Vtl::UnicodeStr(PCT_FirstIsBetter));
    Vtl::CheckInternal(target != -1);
    return classifier->Classify(features) == target;
}

}
