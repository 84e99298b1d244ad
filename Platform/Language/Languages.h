#pragma once

#include "Platform/Vantle/UnicodeString.h"

// What the analysis needs to know of a page's languages. They are named as "en", "ru", "sr-Latn", "zh-Hant".

namespace Glossaro {

// The letters that texts of the language are made of, in both cases. For a language without an alphabet on record these
// are the letters of its script, for an unknown one all letters.
Vtl::CUnicodeSet CreateLanguageLetters(const char* language);

// A TLanguageGroup.
int GetLanguageGroup(const char* language);
// The group of a page in several languages, folded one by one from LG_Unknown. Nearly every reader of another script
// also reads Latin, so Russian with English is Cyrillic.
int CombineLanguageGroups(int a, int b);

}
