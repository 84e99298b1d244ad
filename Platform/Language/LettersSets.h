#pragma once

#include "Platform/Vantle/UnicodeString.h"

// Unicode's categories of characters up to U+FFFF. A static initialiser within this library can't use them yet: it has
// the functions of Unicode.h.

namespace Glossaro::LettersSets {

extern const Vtl::CUnicodeSet& DecimalNumerals;
extern const Vtl::CUnicodeSet& LetterNumerals; // signs for Roman numerals and the like, no plain letters
extern const Vtl::CUnicodeSet& OtherNumerals;  // fractions, raised and circled numbers
extern const Vtl::CUnicodeSet& Punctuation;
extern const Vtl::CUnicodeSet& SpaceSeparators;
extern const Vtl::CUnicodeSet& CurrencySymbols;

}
