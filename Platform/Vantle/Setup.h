#pragma once

#include "Platform/Vantle/EnumItem.h"

#include <optional>

namespace Vtl {

class CSetup { // the process's settings
public:
    static CUnicodeString GetString(const CUnicodeString& section, const CUnicodeString& key); // empty: unset
    static void SetString(const CUnicodeString& section, const CUnicodeString& key, const CUnicodeString& text);
};

template<class T>   // bool or int
class CCacheSetup { // read at the first question, then kept
public:
    CCacheSetup(const CUnicodeString& section, const CUnicodeString& key, T defaultValue);
    T GetValue(); // unset or unreadable: the default
private:
    CUnicodeString section, key;
    T defaultValue;
    std::optional<T> value;
};

class CCacheSetupEnum { // read at every question
public:
    CCacheSetupEnum(const CUnicodeString& section, const CUnicodeString& key, const CEnumItem* items, int defaultValue);
    int GetValue() const; // unset or not in the table: the default
private:
    CUnicodeString section, key;
    const CEnumItem* items;
    int defaultValue;
};

}
