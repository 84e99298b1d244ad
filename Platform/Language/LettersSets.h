#pragma once

#include "Platform/Vantle/UnicodeString.h"

namespace Glossaro::LettersSets {

extern const Vtl::CUnicodeSet& DecimalNumerals; // Nd, the same set as Unicode::GetDigits
extern const Vtl::CUnicodeSet& LetterNumerals;  // Nl: Roman numeral signs and the like, no plain letter
extern const Vtl::CUnicodeSet& OtherNumerals;   // No
extern const Vtl::CUnicodeSet& Punctuation;     // P*; ours
extern const Vtl::CUnicodeSet& SpaceSeparators; // Zs
extern const Vtl::CUnicodeSet& CurrencySymbols; // Sc

}
