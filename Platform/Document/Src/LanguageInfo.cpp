#include "Platform/Document/LanguageInfo.h"

#include "Platform/Language/LanguageGroup.h"
#include "Platform/Language/Languages.h"

#include <mutex>
#include <unordered_map>

namespace Corvaine {

// Kept for each language that was asked for: an analysis asks thousands of times a page, and to work it out takes over
// half a microsecond.
static int findLanguageGroup(const std::string& language)
{
    static std::mutex lock;
    static std::unordered_map<std::string, int> groups;
    const std::lock_guard guard(lock);
    const auto found = groups.find(language);
    return found != groups.end() ? found->second
                                 : groups.emplace(language, Glossaro::GetLanguageGroup(language.c_str())).first->second;
}

int ILanguageInfo::GetLanguageGroup() const
{
    int group = Glossaro::LG_Unknown;
    for (const std::string& language : Languages)
        group = Glossaro::CombineLanguageGroups(group, findLanguageGroup(language));
    return group;
}

void ILanguageInfo::CopyFrom(const Vtl::IObject& other)
{
    *this = *Vtl::CheckedCast<ILanguageInfo>(&other);
}

}
