#pragma once

#include "Platform/Classification/Classifier.h"

#include <limits>
#include <string_view>

// Models whose whole knowledge is one small function of the features: a rule. DefaultModels.cpp lists them all.

namespace Velmora {

// The features of an object as a rule reads them: by their names without the group.
class CRuleInput {
public:
    using TFilter = bool (*)(std::string_view name);

    virtual double operator()(std::string_view name) const = 0; // no such feature: internal error
    // Of all features, or of those accepted; none counts for more than the limit, above or below 0.
    virtual double Sum(TFilter accepts = nullptr, double limit = std::numeric_limits<double>::infinity()) const = 0;

protected:
    ~CRuleInput() = default;
};

using TRule = double (*)(const CRuleInput& f);

struct CRuleModelInfo {
    const char16_t* Family;
    const char16_t* Name;
    const char16_t* FeaturesGroup; // must be registered when the model is made; empty: features that never are

    // A classifier's rule gives the probability of the first target; the second one, with or without a name, has the
    // rest. Without targets it is a regressor, and the rule gives its answer.
    Vtl::CArray<Vtl::CUnicodeString> Targets;

    // A classifier reads what its rule asks for. That is found out by one call in which every feature is 0, so the rule
    // must ask for all its features on every path: first read them, then decide (StudyTest finds those
    // that don't). A regressor reads whatever it is offered.
    TRule Rule;
};

Vtl::CPtr<const IModel> CreateRuleModel(const CRuleModelInfo& info);

// What rules are made of. Probabilities are numbers from 0 to 1.

// Cuts off what is outside. Not a number counts as 0.
inline double Limit(double probability)
{
    return probability > 0 ? std::min(probability, 1.) : 0;
}

// 0 up to a, 1 from b on, linear between.
inline double Rise(double value, double a, double b)
{
    return Limit((value - a) / (b - a));
}

// 1 up to a, 0 from b on, linear between.
inline double Fall(double value, double a, double b)
{
    return 1 - Rise(value, a, b);
}

// Of features that are never below 0.
inline double GreatestOf(const CRuleInput& f, std::initializer_list<const char*> names)
{
    double greatest = 0;
    for (const char* name : names)
        greatest = std::max(greatest, f(name));
    return greatest;
}

inline double SumOf(const CRuleInput& f, std::initializer_list<const char*> names)
{
    double sum = 0;
    for (const char* name : names)
        sum += f(name);
    return sum;
}

// For classifiers of pairs: the probability that the first is better. Votes for the first are positive and those for
// the second negative; none is a tie. A single one decides, also where the answer is rounded to a number from -100 to
// 100.
inline double FirstIsBetter(double votes)
{
    return 0.5 + 3 * votes / 1024;
}
inline const Vtl::CArray<Vtl::CUnicodeString> PairTargets = {
    Vtl::UnicodeStr(PCT_FirstIsBetter), Vtl::UnicodeStr(PCT_SecondIsBetter)};

}
