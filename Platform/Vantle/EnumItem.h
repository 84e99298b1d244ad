#pragma once

#include "Platform/Vantle/UnicodeString.h"

namespace Vtl {

struct CEnumItem {
    int Value;
    const char16_t* Name;
}; // tables end with {0, nullptr}

CUnicodeString GetEnumItemName(int value, const CEnumItem* items);                 // not in the table: internal error
bool FindEnumItem(const CUnicodeString& name, const CEnumItem* items, int& value); // first match, any letter case

}
