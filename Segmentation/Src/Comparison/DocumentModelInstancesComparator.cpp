#include "Comparison/DocumentModelInstancesComparator.h"

#include "Comparison/DocumentModelInstancesComparatorTools.h"
#include "Comparison/DocumentModelInstancesPairFeaturesCalculator.h"

namespace Velmora {

static bool isBetterOnEqualVotes(const CDocumentModelInstance& first, const CDocumentModelInstance& second)
{
    const bool isFirstEmpty = FindModelInstance(first, DMK_EmptyPageModel) != nullptr;
    const bool isSecondEmpty = FindModelInstance(second, DMK_EmptyPageModel) != nullptr;
    return isFirstEmpty != isSecondEmpty ? isSecondEmpty : first.GetCombinedQuality() > second.GetCombinedQuality();
}

bool CDocumentModelInstancesComparator::IsBetter(
    const CDocumentModelInstance& first, const CDocumentModelInstance& second) const
{
    const int sum = calculateVotesSum(first, second);
    return sum != 0 ? sum > 0 : isBetterOnEqualVotes(first, second);
}

int CDocumentModelInstancesComparator::GetInsertPosition(
    const CDocumentModelInstance& instance, const CDocumentModelInstances& list) const
{
    return FindInsertPosition(instance, list, std::bind_front(&CDocumentModelInstancesComparator::IsBetter, this));
}

int CDocumentModelInstancesComparator::calculateVotesSum(
    const CDocumentModelInstance& first, const CDocumentModelInstance& second) const
{
    const CDocumentModelInstancesPairFeaturesCalculator calculator(context, pageSize, {first, second});
    const CObjectFeatures features = calculator.CalculateFeatures(calculator.GetAllFeatures());
    int sum = 0;
    for (int i = 0; i < features.GetValues()->GetSize(); ++i)
        sum += static_cast<int>(features.GetValues()->GetAsDouble(i));
    return sum;
}

int FindInsertPosition(const CDocumentModelInstance& instance, const CDocumentModelInstances& list,
    const std::function<bool(const CDocumentModelInstance&, const CDocumentModelInstance&)>& isBetter)
{
    int start = list.Size();
    while (start > 0 && list[start - 1]->GetCombinedQuality() >= instance.GetCombinedQuality())
        --start;

    int position = start;
    while (position < list.Size() && !isBetter(*list[position], instance))
        ++position;
    if (position == start) {
        while (position > 0 && !isBetter(instance, *list[position - 1]))
            --position;
    }
    return position;
}

}
