#include "Platform/Document/LanguageInfo.h"

#include "Platform/Language/LanguageGroup.h"
#include "Platform/Language/Languages.h"

namespace Corvaine {

int ILanguageInfo::GetLanguageGroup() const
{
    int group = Glossaro::LG_Unknown;
    for (const std::string& language : Languages)
        group = Glossaro::CombineLanguageGroups(group, Glossaro::GetLanguageGroup(language.c_str()));
    return group;
}

void ILanguageInfo::CopyFrom(const Vtl::IObject& other)
{
    *this = *Vtl::CheckedCast<ILanguageInfo>(&other);
}

}
