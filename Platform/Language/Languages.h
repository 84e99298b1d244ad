#pragma once

#include "Platform/Vantle/UnicodeString.h"

namespace Glossaro {

Vtl::CUnicodeSet CreateLanguageLetters(const char* language);
int GetLanguageGroup(const char* language);
int CombineLanguageGroups(int a, int b);

}
