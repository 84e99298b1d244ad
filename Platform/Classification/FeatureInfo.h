#pragma once

#include "Platform/Tools/SelfRegister.h"
#include "Platform/Vantle/UnicodeString.h"

#include <functional>
#include <list>
#include <map>

namespace Velmora {

class CFeatureInfo {
public:
    enum TValueKind { VK_Double = 0, VK_Char = 2 };
    static constexpr char groupFeatureDelimiter[] = "::";

    struct CCalculateFunctionBase {
        virtual ~CCalculateFunctionBase() = default;
    };
    template<class T, class TCalculator>
    struct CCalculateFunction : CCalculateFunctionBase {
        typedef std::function<T(const TCalculator&)> TFunction; // a const member or a plain function
        explicit CCalculateFunction(TFunction);
        T Calculate(const TCalculator&) const;
    };

    CFeatureInfo(const char* group, const char* description, TValueKind, CCalculateFunctionBase*); // owns the function
    const Vtl::CUnicodeString& GetGroup() const;
    const Vtl::CUnicodeString& GetDescription() const;
    TValueKind GetValueKind() const;
    const CCalculateFunctionBase& GetCalculateFunction() const;

    typedef std::map<Vtl::CUnicodeString, const CFeatureInfo*> CMap;
    static const CMap& GetMap(); // all features, by full name
};

// a group's features stand in one table, and one static object registers it: const CFeaturesRegistration
// registration( group, rows ). It enters the infos while the library loads and takes them out at unload.
template<class T, class TCalculator>
struct CFeatureRow {
    const char* Name;
    std::function<T(const TCalculator&)> Function;
    const char* Description = "";
};
template<class T, class TCalculator>
class CFeaturesRegistration {
public:
    template<int N>
    CFeaturesRegistration(const char* group, const CFeatureRow<T, TCalculator> (&rows)[N]);

private:
    std::list<Quillon::CSelfRegisterMapItem<Vtl::CUnicodeString, CFeatureInfo>> items;
};

}
template<>
std::map<Vtl::CUnicodeString, const Velmora::CFeatureInfo*>&
Quillon::CSelfRegisterMapItem<Vtl::CUnicodeString, Velmora::CFeatureInfo>::GetMap(); // CFeatureInfo::GetMap returns it
