/*
 * Puts a wrapper around each rule model in the classifiers manager, so that its answers pass
 * through Note. Note makes a key of the judge's name and the feature values, records the question
 * under it, and returns what Orders holds for that key, or else the judge's own answer. The same
 * input gets the same key in each analysis, so a key taken from Questions can be used to order
 * another answer in the next one. The wrappers share one CWatchedJudges by reference, which must
 * outlive their use.
 */
#include "Host/Study/WatchedJudges.h"

#include "Platform/Classification/ClassifiersManager.h"
#include "Platform/Classification/Src/DefaultModels.h"

#include <bit>

namespace Study {

using namespace Velmora;

namespace {

// The whole group to which the features belong: others may decide better.
CFeaturesSet getAllFeatures(const CFeaturesSet& features)
{
    // The first feature speaks for all; without a delimiter in its name the set stays as it is.
    const Vtl::CUnicodeString& first = features.GetName(0);
    const auto groupEnd = first.find(Vtl::FromUtf8(CFeatureInfo::groupFeatureDelimiter));
    return groupEnd == first.npos ? features : CFeaturesSet::GetGroup(first.substr(0, groupEnd));
}

class CWatchedClassifier final : public IClassifier {
public:
    CWatchedClassifier(CWatchedJudges& judges, const std::string& name, const Vtl::CPtr<const IClassifier>& own)
        : judges(judges),
          name(name),
          own(own),
          isPair(own->GetTargetIndexAssociatedWith(Vtl::UnicodeStr(PCT_FirstIsBetter)) == 0 &&
                 own->GetTargetIndexAssociatedWith(Vtl::UnicodeStr(PCT_SecondIsBetter)) == 1),
          features(getAllFeatures(own->GetFeaturesSet()))
    {
    }

    const CFeaturesSet& GetFeaturesSet() const override { return features; }
    int GetTargetIndexAssociatedWith(const Vtl::CUnicodeString& target) const override
    {
        return own->GetTargetIndexAssociatedWith(target);
    }
    CQuality EstimateProbability(const CObjectFeatures& features, int targetIndex) const override
    {
        // Target 0 is asked whichever is wanted, so both share one key and one order: 1024 ordered
        // gives 1024 for target 0 and 0 for the other.
        const double answer = own->EstimateProbability(features, 0).Value();
        const int given = static_cast<int>(judges.Note(name, isPair, false, features, answer));
        return CQuality(targetIndex == 0 ? given : 1024 - given);
    }
    int Classify(const CObjectFeatures& features) const override
    {
        return EstimateProbability(features, 0) >= 512 ? 0 : 1;
    }

private:
    CWatchedJudges& judges;
    const std::string name;
    const Vtl::CPtr<const IClassifier> own;
    const bool isPair;
    const CFeaturesSet features; // more than it reads
};

class CWatchedRegressor final : public IRegressor {
public:
    CWatchedRegressor(CWatchedJudges& judges, const std::string& name, const Vtl::CPtr<const IRegressor>& own)
        : judges(judges), name(name), own(own)
    {
    }

    const CFeaturesSet& GetFeaturesSet() const override { return own->GetFeaturesSet(); }
    double Predict(const CObjectFeatures& features) const override
    {
        return judges.Note(name, false, true, features, own->Predict(features));
    }

private:
    CWatchedJudges& judges;
    const std::string name;
    const Vtl::CPtr<const IRegressor> own;
};

}

// To be called once: a second call would wrap the wrappers. A name without a classifier is taken
// for a regressor.
void CWatchedJudges::Watch()
{
    for (const auto& [family, name] : GetRuleModelNames()) {
        const std::string fullName = Vtl::ToUtf8(family) + "/" + Vtl::ToUtf8(name);
        auto& manager = *CClassifiersManager::GetObject();
        if (const auto classifier = manager.GetClassifier(family, name))
            manager.Register(family, name, new CWatchedClassifier(*this, fullName, classifier));
        else
            manager.Register(family, name, new CWatchedRegressor(*this, fullName, manager.GetRegressor(family, name)));
    }
}

double CWatchedJudges::Note(
    const std::string& judge, bool isPair, bool isRank, const CObjectFeatures& features, double answer)
{
    const Vtl::CMemoryManagerSwitcher switcher(nullptr); // what is noted outlives the analysis
    std::vector<double> values(features.GetFeaturesSet().Size());
    for (int i = 0; i < std::ssize(values); ++i)
        values[i] = features.GetValues()->GetAsDouble(i);

    const auto first = std::ranges::find_if(values, [](double value) { return value != 0; });
    // A pair and its reverse are one question: the first value that isn't 0 is made positive.
    // Values -3, 2 with the answer 700 are noted as 3, -2 with 324.
    const bool isTurned = isPair && first != values.end() && *first < 0;
    TKey key = std::hash<std::string>()(judge);
    for (double& value : values) {
        if (isTurned)
            value = -value;
        // Adding 0 makes 0 of the -0 that turning leaves; their bits differ and would give another
        // key.
        key = (key ^ std::bit_cast<TKey>(value + 0.)) * 0x9E3779B97F4A7C15 + (key >> 29);
    }

    CQuestion& question = Questions[key];
    // Later calls with this key only raise the count; the first answer stays.
    if (question.Count++ == 0)
        question = {
            judge, isPair, isRank, features.GetFeaturesSet(), values, isTurned ? 1024 - answer : answer, 1, callsCount};
    ++callsCount;
    const auto order = Orders.find(key);
    // Orders are meant for the question as noted, so for a turned one they are turned back.
    return order == Orders.end() ? answer : isTurned ? 1024 - order->second : order->second;
}

}
