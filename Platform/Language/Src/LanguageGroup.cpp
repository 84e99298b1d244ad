/*
 * Answers questions about language groups by looking the group up in short lists. The shared
 * helper checks the range first, so a number that is no group raises an error instead of giving
 * false.
 */
#include "Platform/Language/LanguageGroup.h"

#include "Platform/Vantle/Errors.h"

#include <algorithm>
#include <initializer_list>

namespace Glossaro {

namespace {

bool isOneOf(int group, std::initializer_list<TLanguageGroup> groups)
{
    // Relies on LG_Unknown and LG_Universal staying the first and last values of the enum.
    Vtl::CheckInternal(LG_Unknown <= group && group <= LG_Universal);
    return std::find(groups.begin(), groups.end(), group) != groups.end();
}

}

bool IsHieroglyphicLanguageGroup(int group)
{
    return isOneOf(group, {LG_Japanese, LG_Chinese, LG_Korean});
}

bool IsRtlScript(int group)
{
    return isOneOf(group, {LG_Hebrew, LG_Arabic});
}

bool IsRichDiacriticsLanguageGroup(int group)
{
    return isOneOf(group, {LG_Thai, LG_Arabic, LG_Vietnamese, LG_Burmese});
}

bool IsSpecialLanguageGroup(int group)
{
    return group == LG_Universal || IsHardToReadLanguageGroup(group);
}

bool IsHardToReadLanguageGroup(int group)
{
    return isOneOf(group, {LG_Japanese, LG_Chinese, LG_Korean, LG_Thai, LG_Arabic, LG_Burmese});
}

}
