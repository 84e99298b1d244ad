/*
 * Makes the comparators' scores readable as classifier features. At start-up listFeatures turns
 * each name in the comparators' table into a reader, and these are registered as one group. A
 * reader, like the search by name, ends in Get by numbers, which runs the comparator on first use
 * and keeps its scores.
 */
#include "Shadows/Comparators/ShadowPairFeatures.h"

#include "Platform/Classification/FeatureInfo.h"

namespace Velmora {

namespace {

std::vector<CFeatureRow<double, CShadowPairFeatures>> listFeatures()
{
    std::vector<CFeatureRow<double, CShadowPairFeatures>> features;
    const auto table = GetShadowComparatorsTable();
    for (int comparator = 0; comparator < std::ssize(table); ++comparator) {
        const auto& names = table[comparator].Features;
        // The lambda captures both numbers by value, as it outlives the loops.
        for (int i = 0; i < std::ssize(names); ++i)
            features.push_back({names[i], [=](const CShadowPairFeatures& pair) { return pair.Get(comparator, i); }});
    }
    return features;
}

const CFeaturesRegistration<double, CShadowPairFeatures> registration("ShadowHypothesesSorter", listFeatures());

}

CShadowPairFeatures::CShadowPairFeatures(const CShadowComparisonContext& context, const CShadowHypothesesPair& pair)
    : context(context), pair(pair), scores(GetShadowComparatorsTable().size())
{
}

double CShadowPairFeatures::Get(std::string_view feature) const
{
    const auto table = GetShadowComparatorsTable();
    for (int comparator = 0; comparator < std::ssize(table); ++comparator) {
        const auto& names = table[comparator].Features;
        const auto name = std::ranges::find(names, feature);
        // If a name stands twice in the table, the first one is taken.
        if (name != names.end())
            return Get(comparator, static_cast<int>(name - names.begin()));
    }
    Vtl::CheckInternal(false);
    return 0;
}

double CShadowPairFeatures::Get(int comparator, int feature) const
{
    CShadowScores& answer = scores[comparator];
    // This is a reference, so that the answer assigned below stays in scores for later features.
    if (answer.empty()) {
        const CShadowComparatorRow& row = GetShadowComparatorsTable()[comparator];
        answer = row.Compare(context, pair);
        Vtl::CheckInternal(answer.size() == row.Features.size());
    }
    return answer[feature];
}

}
