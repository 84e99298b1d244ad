/*
 * Describes each of several competing instances by a set of features. The constructor sorts the
 * instances by falling combined quality, then runs each comparator whose table row names a penalty
 * feature and keeps the penalties by index. CalculateFeatures later looks these up by the
 * instance's place in the sorted array and adds what the helpers find in its blocks and on the
 * page. The sorting has to come first, since the penalties and the lookup share its indices.
 */
#include "Comparison/DocumentModelInstancesScoringFunctionFeaturesCalculator.h"

#include "Comparison/ComparatorsTable.h"
#include "Comparison/Scoring/BlockFeatures.h"
#include "Comparison/Scoring/ColumnFeatures.h"
#include "Comparison/Scoring/KeyValueFeatures.h"
#include "Comparison/Scoring/PictureFeatures.h"
#include "Comparison/Scoring/RequisitesFeatures.h"
#include "Comparison/Scoring/TableFeatures.h"
#include "Comparison/Scoring/TornRows.h"
#include "Platform/Vantle/Sort.h"

namespace Velmora {

static void addKindFlags(TDocumentModelKind kind, CScoringFeatures& features)
{
    // Built on the first call and kept, so the names aren't joined anew for each instance.
    static const auto names = [] {
        std::array<std::string, DMK_Count> result;
        for (int i = 0; i < DMK_Count; ++i)
            result[i] = "Is" + Vtl::ToUtf8(Vtl::GetEnumItemName(i, documentModelKindNames));
        return result;
    }();
    // Every kind gets its flag, and only the instance's own is set, so all instances have the same
    // features here.
    for (int i = 0; i < DMK_Count; ++i)
        features.Add(names[i], i == kind);
}

CDocumentModelInstancesScoringFunctionFeaturesCalculator::CDocumentModelInstancesScoringFunctionFeaturesCalculator(
    const CDocumentModelContext& context, Vtl::CSize pageSize, const CDocumentModelInstances& competitors)
    : context(context), instances(competitors), lostText(context), pageFeatures(context)
{
    Vtl::CheckInternal(!instances.empty());
    Vtl::QuickSort(
        instances, [](const auto& a, const auto& b) { return a->GetCombinedQuality() > b->GetCombinedQuality(); });
    calculatePenalties(pageSize);
}

CObjectFeatures CDocumentModelInstancesScoringFunctionFeaturesCalculator::CalculateFeatures(
    const CDocumentModelInstance& instance) const
{
    const bool hasProbabilities = !context.IsSourceText();
    static CFeaturesSet names[2]; // they depend on nothing else
    CScoringFeatures features(names[hasProbabilities]);
    const CFoundBlocks blocks = instance.GetFoundLayout()->GetBlocks();

    addPenalties(instance, features);
    features.Add("Quality", instance.GetQuality().ToDouble());
    features.Add("LostTextWeight", lostText.WeighOutside(*instance.GetCoveredRegion()));
    addKindFlags(instance.GetKind(), features);
    AddContentFlags(blocks, features);
    AddLinesCutOffTables(context, blocks, features);
    AddTornRows(context, blocks, features);
    AddTableFeatures(context, instance, features);
    AddPictureFeatures(instance, features);
    if (hasProbabilities)
        AddProbabilityFeatures(context, blocks, features);
    AddColumnFeatures(instance, features);
    AddKeyValueFeatures(instance, features);
    AddRequisitesFeatures(instance, features);
    pageFeatures.AddTo(features);
    return features.Finish();
}

CObjectFeatures CDocumentModelInstancesScoringFunctionFeaturesCalculator::GetFeaturesSubset(
    const CDocumentModelInstance& instance, const CFeaturesSet& set) const
{
    // All features are calculated before the subset is taken, so a small set costs as much as the
    // full one.
    return CalculateFeatures(instance).GetSubset(set);
}

void CDocumentModelInstancesScoringFunctionFeaturesCalculator::calculatePenalties(Vtl::CSize pageSize)
{
    for (const CComparatorRow& row : GetComparatorsTable()) {
        if (row.PenaltyFeature == nullptr)
            continue;
        // One comparator object serves all pairs of its row, so whatever it caches is worked out
        // once for all of them.
        const auto comparator = row.Create(context, pageSize);
        // Only the pointer to the name is kept, so its text must outlive this object. The indices
        // i and j are places in the sorted array.
        penalties.Add({row.PenaltyFeature, CalculatePenalties(instances.Size(), [&](int i, int j) {
                           return comparator->Compare({*instances[i], *instances[j]});
                       })});
    }
}

void CDocumentModelInstancesScoringFunctionFeaturesCalculator::addPenalties(
    const CDocumentModelInstance& instance, CScoringFeatures& features) const
{
    // The search goes by address: an equal copy of an instance isn't found and fails the check
    // below.
    const auto found = std::ranges::find_if(instances, [&](const auto& other) { return &*other == &instance; });
    Vtl::CheckInternal(found != instances.end());
    for (const auto& [name, values] : penalties)
        features.Add(name, values[static_cast<int>(found - instances.begin())]);
}

}
