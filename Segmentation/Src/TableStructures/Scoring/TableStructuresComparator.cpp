/*
 * Turns the comparators' judgements into a choice, in two separate ways. For a pair, each row of
 * the comparators' table supplies one feature, and the classifier makes a single vote of them. For
 * a whole list, a regressor scores each structure from its features, and the lowest score wins.
 */
#include "TableStructures/Scoring/TableStructuresComparator.h"

#include "Platform/Classification/ClassifiersManager.h"
#include "TableStructures/Scoring/ComparatorsTable.h"
#include "TableStructures/Scoring/TableStructuresScoringFunctionFeaturesCalculator.h"

namespace Velmora {

namespace {

// Takes the features of the group "TableStructuresPair": the comparators' votes on one pair, from -100 to 100.
struct CPairFeaturesCalculator {
    const CTableStructuresComparisonContext& Context;
    const CTableStructuresPair& Pair;
};

std::vector<CFeatureRow<char, CPairFeaturesCalculator>> listFeatures()
{
    std::vector<CFeatureRow<char, CPairFeaturesCalculator>> features;
    for (const CTableComparatorRow& row : GetTableComparatorsTable()) {
        const auto calculate = [create = row.Create](const CPairFeaturesCalculator& calculator) {
            // The vote is limited before the cast, as a larger one could change its value when
            // narrowed to a char.
            return static_cast<char>(LimitVote(create(calculator.Context)->Compare(calculator.Pair)));
        };
        features.push_back({row.PairFeature, calculate, row.Description});
    }
    return features;
}

const CFeaturesRegistration<char, CPairFeaturesCalculator> registration("TableStructuresPair", listFeatures());

}

CTableStructuresComparator::CTableStructuresComparator(const CTableStructuresComparatorCommonParams& table)
    : context(table),
      classifier(CClassifiersManager::GetObject()->GetClassifier(u"Tables", u"Tables.TableStructuresPairs"))
{
}

bool CTableStructuresComparator::IsFirstBetter(const CTableStructuresPair& pair) const
{
    const auto features =
        CalculateFeaturesOfSet<char>(CPairFeaturesCalculator{context, pair}, classifier->GetFeaturesSet());
    const int target = classifier->GetTargetIndexAssociatedWith(Vtl::UnicodeStr(PCT_FirstIsBetter));
    Vtl::CheckInternal(target != -1);
    // Taking off 100 moves 0 to 200 to the range from -100 to 100, so that the sign tells the
    // side. The vote is an integer, and at exactly 0 the quality decides, so both structures must
    // be rated beforehand.
    const int vote = InterpolateByQuality(0, 200, classifier->EstimateProbability(features, target)) - 100;
    return vote != 0 ? vote > 0 : pair.GetFirst().GetQuality() > pair.GetSecond().GetQuality();
}

Vtl::CPtr<CTableStructure> SelectBestTableStructure(
    const CTableStructuresGeneratorsCommonParams& table, const CTableStructures& structures)
{
    const auto regressor = CClassifiersManager::GetObject()->GetRegressor(u"Tables", u"TableStructuresScoring");
    const CTableStructuresScoringFunctionFeaturesCalculator calculator(table, structures);
    Vtl::CArray<double> scores;
    for (int i = 0; i < structures.Size(); ++i)
        scores.Add(regressor->Predict(calculator.CalculateFeatures(i).GetSubset(regressor->GetFeaturesSet())));
    // The prediction works like a penalty: for scores 3, 1, 1 the structure at index 1 is taken.
    return structures[static_cast<int>(std::ranges::min_element(scores) - scores.begin())];
}

}
