#pragma once

#include "Platform/Tools/SelfRegister.h"
#include "Platform/Vantle/UnicodeString.h"

#include <climits>
#include <functional>
#include <list>
#include <map>
#include <memory>
#include <span>
#include <type_traits>

// Measures of objects that are known to the whole process by name. The component that can take a measure keeps the
// function and registers it; a model names the features that it wants to read, and never meets the function's class.
//
// A group of features, all taken by one calculator class, is one table. It is there as long as its module is loaded:
//     const CFeatureRow<double, CLinesFeatures> rows[] = {
//         {"ScoreByInversion", &CLinesFeatures::ScoreByInversion, "Dark on light against light on dark"},
//         {"ScoreByBlackRules", BindMeasure(&CLinesFeatures::ScoreByRules, SVK_Black)},
//         ...
//     };
//     const CFeaturesRegistration registration("TextBlockBuilderFeatures", rows);

namespace Velmora {

static_assert(CHAR_MIN < 0, "Votes from -100 to 100 are kept as char");

// How to take one measure of what a calculator stands for.
class CFeatureInfo {
public:
    enum TValueKind { VK_Double = 0, VK_Char = 2 };
    // Between the group and the name. A constant, for static objects of other files read it while loading.
    static constexpr char groupFeatureDelimiter[] = "::";

    struct CCalculateFunctionBase {
        virtual ~CCalculateFunctionBase() = default;
    };
    // T is double or char.
    template<class T, class TCalculator>
    struct CCalculateFunction final : CCalculateFunctionBase {
        using TFunction = std::function<T(const TCalculator&)>; // a const member or a plain function
        explicit CCalculateFunction(TFunction function) : function(std::move(function)) {}
        T Calculate(const TCalculator& calculator) const { return function(calculator); }

    private:
        const TFunction function;
    };

    CFeatureInfo(const char* group, const char* description, TValueKind valueKind, CCalculateFunctionBase* function)
        : group(Vtl::FromUtf8(group)),
          description(Vtl::FromUtf8(description)),
          valueKind(valueKind),
          function(function) // owned from here on
    {
    }

    const Vtl::CUnicodeString& GetGroup() const { return group; }
    const Vtl::CUnicodeString& GetDescription() const { return description; }
    TValueKind GetValueKind() const { return valueKind; }
    const CCalculateFunctionBase& GetCalculateFunction() const { return *function; }

    static Vtl::CUnicodeString GetFullName(const Vtl::CUnicodeString& group, const Vtl::CUnicodeString& name);
    // All registered features by their full names: so those of a group lie together, in the order of their names.
    using CMap = std::map<Vtl::CUnicodeString, const CFeatureInfo*>;
    static const CMap& GetMap();
    static int GetMapVersion(); // above 0; grows whenever features come or go

private:
    Vtl::CUnicodeString group, description;
    TValueKind valueKind;
    std::unique_ptr<const CCalculateFunctionBase> function;
};

}

template<>
std::map<Vtl::CUnicodeString, const Velmora::CFeatureInfo*>&
Quillon::CSelfRegisterMapItem<Vtl::CUnicodeString, Velmora::CFeatureInfo>::GetMap();

namespace Velmora {

template<class T, class TCalculator>
struct CFeatureRow {
    const char* Name;
    std::function<T(const TCalculator&)> Function;
    const char* Description = nullptr; // null: the name says all that there is to say
};

// A function with an argument takes a feature for each value of it; this is the one for the given value.
template<class T, class TCalculator, class TArgument>
auto BindMeasure(T (TCalculator::*measure)(TArgument) const, std::type_identity_t<TArgument> argument)
{
    return [=](const TCalculator& calculator) { return (calculator.*measure)(argument); };
}

// While it lives, the features of its table are registered.
template<class T, class TCalculator>
class CFeaturesRegistration {
    static_assert(std::is_same_v<T, double> || std::is_same_v<T, char>);

public:
    template<int N>
    CFeaturesRegistration(const char* group, const CFeatureRow<T, TCalculator> (&rows)[N])
        : CFeaturesRegistration(group, std::span<const CFeatureRow<T, TCalculator>>(rows))
    {
    }
    // For rows that are derived from another table. They are read only here.
    CFeaturesRegistration(const char* group, std::span<const CFeatureRow<T, TCalculator>> rows)
    {
        constexpr auto kind = std::is_same_v<T, char> ? CFeatureInfo::VK_Char : CFeatureInfo::VK_Double;
        for (const auto& row : rows) {
            const char* const description = row.Description != nullptr ? row.Description : row.Name;
            items.emplace_back(CFeatureInfo::GetFullName(Vtl::FromUtf8(group), Vtl::FromUtf8(row.Name)),
                CFeatureInfo(
                    group, description, kind, new CFeatureInfo::CCalculateFunction<T, TCalculator>(row.Function)));
        }
    }

private:
    std::list<Quillon::CSelfRegisterMapItem<Vtl::CUnicodeString, CFeatureInfo>> items;
};

}
