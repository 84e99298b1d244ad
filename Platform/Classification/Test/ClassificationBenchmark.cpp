// A multi-column page has its boundaries between words priced by a classifier, thousands of them.

#include "Platform/Classification/ClassifiersManager.h"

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

void Classify(benchmark::State& state)
{
    // As many features as the whole analysis has, in as many groups.
    std::deque<CFeaturesRegistration<double, CCalculator>> registrations;
    for (int i = 1; i < 40; ++i)
        registrations.emplace_back(("Group" + std::to_string(i)).c_str(), rows);
    registrations.emplace_back("MCDivisionGraphEdge", rows);
    const auto classifier =
        CClassifiersManager::GetObject()->GetClassifier(u"MultyColumn", u"MC.DivisionGraphEdgeClassifier");
    const CCalculator calculator;
    for (auto _ : state) {
        const CObjectFeatures features = CalculateFeaturesOfSet<double>(calculator, classifier->GetFeaturesSet());
        benchmark::DoNotOptimize(classifier->EstimateProbability(features, 0));
    }
}
BENCHMARK(Classify);

}
