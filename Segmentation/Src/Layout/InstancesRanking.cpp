/*
 * Ranks competing instances in two ways. One scores all of them with a regressor and places them
 * by score; the other asks a comparator where each belongs among those already placed. Both take
 * the instances in the given order and insert them one at a time, so an empty input gives an empty
 * result.
 */
#include "Layout/InstancesRanking.h"

#include "Comparison/DocumentModelInstancesComparator.h"
#include "Comparison/DocumentModelInstancesScoringFunctionFeaturesCalculator.h"
#include "Models/OrDocumentModelGenerator.h"
#include "Platform/Classification/ClassifiersManager.h"

namespace Velmora {

// Source text has a regressor of its own, for which the locating classifier makes no difference.
static Vtl::CPtr<const IRegressor> getRankingRegressor(const CDocumentModelContext& context)
{
    CClassifiersManager& manager = *CClassifiersManager::GetObject();
    if (context.IsSourceText())
        return manager.GetRegressor(u"DocumentModelInstancesScoring_X", u"Ranking");
    return manager.GetRegressor(u"DocumentModelInstancesScoring",
        context.Has(AF_CanUseLocatingClassifier) ? u"RankingWithLocatingClassifier" : u"Ranking");
}

Vtl::CArray<double> ScoreInstances(
    const CDocumentModelContext& context, Vtl::CSize pageSize, const CDocumentModelInstances& instances)
{
    const auto regressor = getRankingRegressor(context);
    // The calculator sees the whole set, so scores from different sets should not be compared.
    const CDocumentModelInstancesScoringFunctionFeaturesCalculator calculator(context, pageSize, instances);
    Vtl::CArray<double> scores;
    for (const auto& instance : instances)
        scores.Add(regressor->Predict(calculator.GetFeaturesSubset(*instance, regressor->GetFeaturesSet())));
    return scores;
}

CDocumentModelInstances OrderInstancesByRegressor(
    const CDocumentModelContext& context, Vtl::CSize pageSize, const CDocumentModelInstances& instances)
{
    const Vtl::CArray<double> scores = ScoreInstances(context, pageSize, instances);
    CDocumentModelInstances ordered;
    for (int i = 0; i < instances.Size(); i++) {
        const auto isNoBetter = [&](double score) { return score >= scores[i]; };
        // Ordered holds exactly the i earlier instances, worst first, so the number of those that
        // are no better is the place to insert at. Scores 3, 7, 3 give positions 0, 0, 2 and the
        // order 7, 3, 3, with the later 3 last.
        const auto position = std::count_if(scores.begin(), scores.begin() + i, isNoBetter);
        InsertInstance(ordered, instances[i], static_cast<int>(position));
    }
    return ordered;
}

CDocumentModelInstances OrderInstancesByVotes(
    const CDocumentModelContext& context, Vtl::CSize pageSize, const CDocumentModelInstances& instances)
{
    const CDocumentModelInstancesComparator comparator(context, pageSize);
    CDocumentModelInstances ordered;
    // Each position depends on what is already placed, so the order of the input can affect the
    // result.
    for (const auto& instance : instances)
        InsertInstance(ordered, instance, comparator.GetInsertPosition(*instance, ordered));
    return ordered;
}

}
