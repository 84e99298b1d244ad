#include "Platform/Classification/Src/RuleModels.h"

#include "Platform/Classification/Test/MakeFeatures.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

// What a component registers while it's loaded, and the models over it.
struct CPair {
    int Votes[3];
};
const CFeatureRow<char, CPair> rows[] = {
    {"DiffByRows", [](const CPair& pair) { return static_cast<char>(pair.Votes[0]); }},
    {"DiffByText", [](const CPair& pair) { return static_cast<char>(pair.Votes[1]); }},
    {"DiffByTextQuality", [](const CPair& pair) { return static_cast<char>(pair.Votes[2]); }},
};

}

TEST(RuleModels, AClassifierReadsWhatItsRuleAsksFor)
{
    const CFeaturesRegistration registration("Pair", rows);
    const auto model = CreateRuleModel({u"", u"", u"Pair", {u"Same"}, [](const CRuleInput& f) {
                                            const double text = f("DiffByText"), rows = f("DiffByRows");
                                            return 1 - (text + rows * f("DiffByText")) / 100;
                                        }});
    const auto classifier = Vtl::CheckedCast<IClassifier>(model);
    const CFeaturesSet& set = classifier->GetFeaturesSet();
    ASSERT_EQ(set.Size(), 2);
    EXPECT_EQ(set.GetName(0), u"Pair::DiffByText");

    EXPECT_EQ(classifier->GetTargetIndexAssociatedWith(u"Same"), 0);
    EXPECT_EQ(classifier->GetTargetIndexAssociatedWith(u"same"), -1);
    const struct {
        CPair pair;
        int quality, target;
    } cases[] = {
        {{{0, 33, 0}}, 686, 0}, // 686.08
        {{{1, 25, 0}}, 512, 0},
        {{{0, 51, 0}}, 501, 1}, // 501.76
        {{{-3, 50, 0}}, 1024, 0},
        {{{3, 50, 0}}, 0, 1},
    };
    for (const auto& [pair, quality, target] : cases) {
        const CObjectFeatures features = CalculateFeaturesOfSet<char>(pair, set);
        EXPECT_EQ(classifier->EstimateProbability(features, 0), quality);
        EXPECT_EQ(classifier->EstimateProbability(features, 1), 1024 - quality);
        EXPECT_EQ(classifier->Classify(features), target);
    }
    // More than it asked for, in another order.
    EXPECT_EQ(classifier->EstimateProbability(
                  MakeFeatures({{u"Other", 7}, {u"Pair::DiffByRows", 1}, {u"Pair::DiffByText", 25}}), 0),
        512);
    const CObjectFeatures misnamed = MakeFeatures({{u"DiffByText", 1}});
    EXPECT_EQ(ThrownError([&] { classifier->EstimateProbability(misnamed, 0); }), "InternalError");
    // Not a number.
    EXPECT_EQ(
        classifier->EstimateProbability(MakeFeatures({{u"Pair::DiffByRows", 1}, {u"Pair::DiffByText", NAN}}), 0), 0);
}

TEST(RuleModels, BothOrdersOfAPairAgree)
{
    const CFeaturesRegistration registration("Pair", rows);
    const auto model = CreateRuleModel(
        {u"", u"", u"Pair", PairTargets, [](const CRuleInput& f) {
             return FirstIsBetter(f.Sum([](std::string_view name) { return !name.ends_with("Quality"); }));
         }});
    const auto classifier = Vtl::CheckedCast<IClassifier>(model);
    EXPECT_EQ(classifier->GetFeaturesSet().Size(), 2);
    const int first = classifier->GetTargetIndexAssociatedWith(Vtl::UnicodeStr(PCT_FirstIsBetter));
    const int second = classifier->GetTargetIndexAssociatedWith(Vtl::UnicodeStr(PCT_SecondIsBetter));
    const auto estimate = [&](const CPair& pair, int target) {
        return classifier->EstimateProbability(CalculateFeaturesOfSet<char>(pair, classifier->GetFeaturesSet()), target)
            .Value();
    };
    const struct {
        CPair pair;
        int quality;
    } cases[] = {{{{2, -2, 9}}, 512}, {{{2, -1, 0}}, 515}, {{{-100, 99, 0}}, 509}, {{{100, 100, 0}}, 1024},
        {{{-90, -90, 0}}, 0}};
    for (const auto& [pair, quality] : cases) {
        const CPair swapped{{-pair.Votes[0], -pair.Votes[1], -pair.Votes[2]}};
        EXPECT_EQ(estimate(pair, first), quality);
        EXPECT_EQ(estimate(swapped, second), quality);
    }
}

TEST(RuleModels, ARegressorReadsWhateverItIsOffered)
{
    const auto model = CreateRuleModel(
        {u"", u"", u"", {}, [](const CRuleInput& f) {
             return f.Sum([](std::string_view name) { return name.ends_with("Penalty"); }) + 60 * (1 - f("Quality"));
         }});
    const auto regressor = Vtl::CheckedCast<IRegressor>(model);
    const CObjectFeatures features =
        MakeFeatures({{u"ByTextPenalty", 40}, {u"Quality", 0.5}, {u"PenaltyBox", 1000}, {u"ByTablePenalty", -15.5}});
    EXPECT_EQ(regressor->Predict(features.GetSubset(regressor->GetFeaturesSet())), 40 + 30 - 15.5);
    EXPECT_EQ(ThrownError([&] { regressor->Predict(MakeFeatures({{u"ByTextPenalty", 40}})); }), "InternalError");
}

TEST(RuleModels, AMisspeltNameIsRefusedAtOnce)
{
    const auto create = [](TRule rule) { CreateRuleModel({u"", u"", u"Pair", {u"Same"}, rule}); };
    const TRule misspelt = [](const CRuleInput& f) { return f("DiffByColumns"); };
    const TRule sum = [](const CRuleInput& f) { return f.Sum(); };
    {
        const CFeaturesRegistration registration("Pair", rows);
        EXPECT_EQ(ThrownError([&] { create(misspelt); }), "InternalError");
        create(sum);
    }
    // So is a group that isn't there.
    EXPECT_EQ(ThrownError([&] { create(sum); }), "InternalError");
}
