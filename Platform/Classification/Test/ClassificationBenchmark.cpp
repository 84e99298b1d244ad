// A multi-column page has its boundaries between words priced by a classifier, thousands of them.

#include "Platform/Classification/Src/RuleModels.h"

#include <benchmark/benchmark.h>

#include <deque>

using namespace Velmora;

namespace {

struct CCalculator {
    double Value = 0.5;
};
double measure(const CCalculator& calculator)
{
    return calculator.Value;
}

const CFeatureRow<double, CCalculator> rows[] = {
    {"ScoreByAbsHorzDistance", measure},
    {"ScoreByBeingInsideGradientComponent", measure},
    {"ScoreByDivisionFromOtherSource", measure},
    {"ScoreByDivisionTextFromHorzSeparator", measure},
    {"ScoreByHorzBlackSeparatorBetween", measure},
    {"ScoreByHorzDottedSeparatorBetween", measure},
    {"ScoreByHorzGradientSeparatorBetween", measure},
    {"ScoreByKernelHeightDifference", measure},
    {"ScoreByKernelVertDistance", measure},
    {"ScoreByNearbyInvertedZone", measure},
    {"ScoreByNearbyPicture", measure},
    {"ScoreByPossibleIntercolumns", measure},
    {"ScoreByVertBlackSeparatorBetween", measure},
    {"ScoreByVertDottedSeparatorBetween", measure},
    {"ScoreByVertGradientSeparatorBetween", measure},
    {"ScoreByVertWhiteSeparatorBetween", measure},
};

double rule(const CRuleInput& f)
{
    double p = 1;
    for (const auto& row : rows)
        p *= 1 - f(row.Name);
    return p;
}

void Classify(benchmark::State& state)
{
    // As many features as the whole analysis has, in as many groups.
    std::deque<CFeaturesRegistration<double, CCalculator>> registrations;
    for (int i = 0; i < 40; ++i)
        registrations.emplace_back(("Group" + std::to_string(i)).c_str(), rows);
    const auto model = CreateRuleModel({u"", u"", u"Group20", {u"Target"}, rule});
    const auto classifier = Vtl::CheckedCast<IClassifier>(model);
    const CCalculator calculator;
    for (auto _ : state) {
        const CObjectFeatures features = CalculateFeaturesOfSet<double>(calculator, classifier->GetFeaturesSet());
        benchmark::DoNotOptimize(classifier->EstimateProbability(features, 0));
    }
}
BENCHMARK(Classify);

}
