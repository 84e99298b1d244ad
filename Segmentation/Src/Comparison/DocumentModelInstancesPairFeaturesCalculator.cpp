#include "Comparison/DocumentModelInstancesPairFeaturesCalculator.h"

namespace Velmora {

namespace {

using CCalculator = CDocumentModelInstancesPairFeaturesCalculator;

constexpr char group[] = "DocumentModelInstancesPair";

std::vector<CFeatureRow<char, CCalculator>> listFeatures()
{
    std::vector<CFeatureRow<char, CCalculator>> features;
    const auto table = GetComparatorsTable();
    for (auto row = table.begin(); row != table.end();) {
        const std::string_view name = row->PairFeature;
        const auto end = std::find_if(row, table.end(), [&](const auto& other) { return other.PairFeature != name; });
        features.push_back({row->PairFeature,
            [rows = std::span(row, end)](const CCalculator& calculator) { return calculator.CalculateFeature(rows); },
            name == "EmptyPageVsOneLineColumn" ? "One line or empty" : row->PairFeature});
        row = end;
    }
    return features;
}

const CFeaturesRegistration<char, CCalculator> registration(group, listFeatures());

}

const CFeaturesSet& CDocumentModelInstancesPairFeaturesCalculator::GetAllFeatures()
{
    static const CFeaturesSet all = CFeaturesSet::GetGroup(Vtl::FromUtf8(group));
    return all;
}

CObjectFeatures CDocumentModelInstancesPairFeaturesCalculator::CalculateFeatures(const CFeaturesSet& set) const
{
    return CalculateFeaturesOfSet<char>(*this, set);
}

char CDocumentModelInstancesPairFeaturesCalculator::CalculateFeature(std::span<const CComparatorRow> rows) const
{
    int sum = 0;
    for (const CComparatorRow& row : rows)
        sum += LimitVote(row.Create(context, pageSize)->Compare(pair));
    return static_cast<char>(LimitVote(sum)); // two strong votes would change their sign in 8 bits
}

}
