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
        for (int i = 0; i < std::ssize(names); ++i)
            features.push_back({names[i], [=](const CShadowPairFeatures& pair) { return pair.Get(comparator, i); }});
    }
    return features;
}

const CFeaturesRegistration<double, CShadowPairFeatures> registration("ShadowHypothesesSorter", listFeatures());

}

struct CShadowPairFeatures::CAnswers {
    const CShadowComparisonContext& Context;
    const CShadowHypothesesPair Pair;
    std::vector<CShadowScores> Scores; // by comparators; empty: not yet asked
};

CShadowPairFeatures::CShadowPairFeatures(const CShadowComparisonContext& context, const CShadowHypothesesPair& pair)
    : answers(new CAnswers{context, pair, std::vector<CShadowScores>(GetShadowComparatorsTable().size())})
{
}

CShadowPairFeatures CShadowPairFeatures::GetSwapped() const
{
    CShadowPairFeatures swapped = *this;
    swapped.isSwapped = !isSwapped;
    return swapped;
}

double CShadowPairFeatures::Get(std::string_view feature) const
{
    const auto table = GetShadowComparatorsTable();
    for (int comparator = 0; comparator < std::ssize(table); ++comparator) {
        const auto& names = table[comparator].Features;
        const auto name = std::ranges::find(names, feature);
        if (name != names.end())
            return Get(comparator, static_cast<int>(name - names.begin()));
    }
    Vtl::CheckInternal(false);
    return 0;
}

double CShadowPairFeatures::Get(int comparator, int feature) const
{
    CShadowScores& scores = answers->Scores[comparator];
    if (scores.empty()) {
        const CShadowComparatorRow& row = GetShadowComparatorsTable()[comparator];
        scores = row.Compare(answers->Context, answers->Pair);
        Vtl::CheckInternal(scores.size() == row.Features.size());
    }
    return isSwapped ? -scores[feature] : scores[feature];
}

}
