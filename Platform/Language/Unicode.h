#pragma once

#include "Platform/Vantle/UnicodeString.h"

namespace Unicode {

const Vtl::CUnicodeSet& GetLetters();                         // categories L*
const Vtl::CUnicodeSet& GetDigits();                          // category Nd
Vtl::CUnicodeString CreateStringFromNames(const char* names); // one character a name, in order
Vtl::CUnicodeSet CreateSetFromNames(const char* names);
char16_t GetSymbol(const char* name);

}
