#pragma once

#include "Platform/Vantle/EnumItem.h"

#include <optional>

namespace Vtl {

// The process's settings, which change how the library works without the host's knowledge. They come from the file that
// the environment variable VANTLE_SETUP names, read once at the first question. It is UTF-8, without spaces around "=":
//     [Section\Of\Any\Name]
//     Key=Text
class CSetup {
public:
    static CUnicodeString GetString(const CUnicodeString& section, const CUnicodeString& key); // empty: unset
    // For hosts and tests.
    static void SetString(const CUnicodeString& section, const CUnicodeString& key, const CUnicodeString& text);
};

// A bool or an int among the settings: read at the first question and then kept. Usually a static object.
template<class T>
class CCacheSetup {
public:
    CCacheSetup(const CUnicodeString& section, const CUnicodeString& key, T defaultValue);
    T GetValue(); // unset or unreadable: the default

private:
    const CUnicodeString section, key;
    const T defaultValue;
    std::optional<T> value;
};

// A setting that names a value of a table. Read at every question: a change counts at once.
class CCacheSetupEnum {
public:
    // The table is lent: it must outlive the object.
    CCacheSetupEnum(const CUnicodeString& section, const CUnicodeString& key, const CEnumItem* items, int defaultValue);
    int GetValue() const; // unset or not in the table: the default

private:
    const CUnicodeString section, key;
    const CEnumItem* const items;
    const int defaultValue;
};

}
