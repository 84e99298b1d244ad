#include "Platform/Vantle/Setup.h"

#include <cstdlib>
#include <fstream>
#include <map>
#include <mutex>
#include <utility>

namespace Vtl {

namespace {

using CSettings = std::map<std::pair<CUnicodeString, CUnicodeString>, CUnicodeString>; // section and key, text

std::recursive_mutex cacheSetupSection; // guards the settings and the values kept of them

CSettings readSettings()
{
    CSettings result;
    const char* const path = std::getenv("VANTLE_SETUP");
    std::ifstream file(path ? path : "");
    CUnicodeString section;
    for (std::string line; std::getline(file, line);) {
        if (line.ends_with('\r')) // written by an editor of another system
            line.pop_back();
        const std::size_t equals = line.find('=');
        if (line.starts_with('[') && line.ends_with(']'))
            section = FromUtf8(line.substr(1, line.size() - 2));
        else if (equals != line.npos)
            result[{section, FromUtf8(line.substr(0, equals))}] = FromUtf8(line.substr(equals + 1));
    }
    return result;
}

CSettings& settings()
{
    static CSettings result = readSettings();
    return result;
}

bool parse(const CUnicodeString& text, bool& value)
{
    return ParseBool(text, value);
}
bool parse(const CUnicodeString& text, int& value)
{
    return ParseInt(text, value);
}

}

CUnicodeString CSetup::GetString(const CUnicodeString& section, const CUnicodeString& key)
{
    const std::lock_guard guard(cacheSetupSection);
    const auto found = settings().find({section, key});
    return found == settings().end() ? CUnicodeString() : found->second;
}

void CSetup::SetString(const CUnicodeString& section, const CUnicodeString& key, const CUnicodeString& text)
{
    const std::lock_guard guard(cacheSetupSection);
    settings()[{section, key}] = text;
}

template<class T>
CCacheSetup<T>::CCacheSetup(const CUnicodeString& section, const CUnicodeString& key, T defaultValue)
    : section(section), key(key), defaultValue(defaultValue)
{
}

template<class T>
T CCacheSetup<T>::GetValue()
{
    const std::lock_guard guard(cacheSetupSection);
    if (!value) {
        value = defaultValue;
        parse(CSetup::GetString(section, key), *value);
    }
    return *value;
}

template class CCacheSetup<bool>;
template class CCacheSetup<int>;

CCacheSetupEnum::CCacheSetupEnum(
    const CUnicodeString& section, const CUnicodeString& key, const CEnumItem* items, int defaultValue)
    : section(section), key(key), items(items), defaultValue(defaultValue)
{
}

int CCacheSetupEnum::GetValue() const
{
    int value = defaultValue;
    FindEnumItem(CSetup::GetString(section, key), items, value);
    return value;
}

}
