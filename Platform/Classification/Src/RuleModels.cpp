/*
 * Wraps rules written in code as models. A rule reads its input by plain name, so a classifier
 * first runs it once on an input that only notes the names, and thereby learns its features set;
 * later runs read real values at the same positions. A rule without targets becomes a regressor,
 * which takes whatever features it is given and names them on each call.
 */
#include "Platform/Classification/Src/RuleModels.h"

namespace Velmora {

namespace {

// Plain names, in the order of the values or of a features set.
using CNames = std::vector<std::string>;

class CNamedValues final : public CRuleInput {
public:
    CNamedValues(const CNames& names, const IFeaturesValues& values) : names(names), values(values) {}

    double operator()(std::string_view name) const override
    {
        const auto found = std::ranges::find(names, name);
        Vtl::CheckInternal(found != names.end());
        return values.GetAsDouble(static_cast<int>(found - names.begin()));
    }
    // Each value is held within the limit, so one extreme cannot outweigh the rest: with limit 2,
    // the values 5, -3 and 1 add up to 2 - 2 + 1 = 1.
    double Sum(TFilter accepts, double limit) const override
    {
        double sum = 0;
        for (int i = 0; i < values.GetSize(); ++i) {
            if (!accepts || accepts(names[i]))
                sum += std::clamp(values.GetAsDouble(i), -limit, limit);
        }
        return sum;
    }

private:
    const CNames& names;
    const IFeaturesValues& values;
};

// Notes what a rule asks for, each name once. Every value is 0.
class CNotedQuestions final : public CRuleInput {
public:
    CNotedQuestions(const Vtl::CUnicodeString& group, CNames& names, CFeaturesSet& set)
        : group(group), names(names), set(set)
    {
    }

    double operator()(std::string_view name) const override
    {
        const Vtl::CUnicodeString plainName = Vtl::FromUtf8(name);
        note(name, group.empty() ? plainName : CFeatureInfo::GetFullName(group, plainName));
        return 0;
    }
    double Sum(TFilter accepts, double) const override
    {
        const CFeaturesSet all = CFeaturesSet::GetGroup(group);
        Vtl::CheckInternal(all.Size() > 0);
        const auto prefixLength = CFeatureInfo::GetFullName(group, {}).size();
        for (int i = 0; i < all.Size(); ++i) {
            const std::string name = Vtl::ToUtf8(all.GetName(i).substr(prefixLength));
            if (!accepts || accepts(name))
                note(name, all.GetName(i));
        }
        return 0;
    }

private:
    // Names and set grow together, so a plain name and its full name have the same position.
    void note(std::string_view name, const Vtl::CUnicodeString& fullName) const
    {
        if (std::ranges::find(names, name) != names.end())
            return;
        Vtl::CheckInternal(group.empty() || CFeatureInfo::GetMap().contains(fullName)); // else it is misspelt
        names.emplace_back(name);
        set.Add(fullName);
    }

    const Vtl::CUnicodeString& group;
    CNames& names;
    CFeaturesSet& set;
};

class CRuleClassifier final : public IClassifier {
public:
    explicit CRuleClassifier(const CRuleModelInfo& info) : rule(info.Rule), targets(info.Targets)
    {
        // The rule sees zeros here, so it must ask for all its names whatever the values are. One
        // asked for only when another value is positive would be missed, and the check in
        // CNamedValues would fail later.
        rule(CNotedQuestions(info.FeaturesGroup, names, set));
    }

    const CFeaturesSet& GetFeaturesSet() const override { return set; }
    int GetTargetIndexAssociatedWith(const Vtl::CUnicodeString& target) const override
    {
        const auto found = std::ranges::find(targets, target);
        return found != targets.end() ? static_cast<int>(found - targets.begin()) : -1;
    }
    CQuality EstimateProbability(const CObjectFeatures& features, int targetIndex) const override
    {
        Vtl::CheckInternal(targetIndex == 0 || targetIndex == 1);
        // Values must stand in the order of the noted names, so features in another set or order
        // are picked anew.
        const CObjectFeatures own = features.GetFeaturesSet() == set ? features : features.GetSubset(set);
        // The rule speaks for target 0: a limited value of 0.75 gives 768, and target 1 gets the
        // remaining 256.
        const int quality = static_cast<int>(1024 * Limit(rule(CNamedValues(names, *own.GetValues()))));
        return CQuality(targetIndex == 0 ? quality : 1024 - quality);
    }
    int Classify(const CObjectFeatures& features) const override
    {
        // An even 512 goes to target 0.
        return EstimateProbability(features, 0) >= 512 ? 0 : 1;
    }

private:
    double (*const rule)(const CRuleInput&);
    const Vtl::CArray<Vtl::CUnicodeString> targets;
    CNames names;
    CFeaturesSet set;
};

class CRuleRegressor final : public IRegressor {
public:
    explicit CRuleRegressor(const CRuleModelInfo& info) : rule(info.Rule) {}

    const CFeaturesSet& GetFeaturesSet() const override { return everything; }
    double Predict(const CObjectFeatures& features) const override
    {
        CNames names;
        // Names are used as they stand in the set, with no group cut off, so the rule must ask for
        // them in that form.
        for (int i = 0; i < features.GetFeaturesSet().Size(); ++i)
            names.push_back(Vtl::ToUtf8(features.GetFeaturesSet().GetName(i)));
        return rule(CNamedValues(names, *features.GetValues()));
    }

private:
    double (*const rule)(const CRuleInput&);
    const CFeaturesSet everything; // empty
};

}

Vtl::CPtr<const IModel> CreateRuleModel(const CRuleModelInfo& info)
{
    if (info.Targets.empty())
        return new CRuleRegressor(info);
    return new CRuleClassifier(info);
}

}
