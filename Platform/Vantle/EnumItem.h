#pragma once

#include "Platform/Vantle/UnicodeString.h"

namespace Vtl {

// A row of a table that gives values their names. Tables end with {0, nullptr}.
struct CEnumItem {
    int Value;
    const char16_t* Name;
};

// A value that isn't in the table is an internal error.
CUnicodeString GetEnumItemName(int value, const CEnumItem* items);

// The first row with this name in any letter case. False, with the value left alone, if there is none.
bool FindEnumItem(const CUnicodeString& name, const CEnumItem* items, int& value);

}
