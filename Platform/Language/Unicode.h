#pragma once

#include "Platform/Vantle/UnicodeString.h"

// Characters by kind and by name, for tables that list them. All of it may be used by static initialisers.

namespace Unicode {

// Letters of all scripts; decimal digits of all scripts.
const Vtl::CUnicodeSet& GetLetters();
const Vtl::CUnicodeSet& GetDigits();

// A name is, tested in this order,
//     a name of the table in Unicode.cpp, such as black_star, dag, alef, -- or _i;
//     0x and four hexadecimal digits: that code point;
//     _ and a byte from 0xC0 on: that letter of Windows-1251, one of the Cyrillic А to я;
//     one visible ASCII character: itself.
// Anything else is an internal error.
char16_t GetSymbol(const char* name);
// Names stand between spaces. The string has one character for each name, in order; no name: nothing.
Vtl::CUnicodeString CreateStringFromNames(const char* names);
Vtl::CUnicodeSet CreateSetFromNames(const char* names);

}
