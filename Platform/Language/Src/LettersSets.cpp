/*
 * Builds the sets of Unicode's categories from ICU patterns, once each, and hands out references
 * to them. Letters and digits are built on the first call, so initialisers elsewhere can ask for
 * them at any time; the other sets are built when this file's own statics are initialised.
 */
#include "Platform/Language/LettersSets.h"

#include "Platform/Language/Src/IcuSet.h"
#include "Platform/Language/Unicode.h"
#include "Platform/Vantle/Errors.h"

namespace {

// Never destroyed: static objects may still ask for it when the process ends.
const Vtl::CUnicodeSet& createCategory(std::u16string_view pattern)
{
    UErrorCode status = U_ZERO_ERROR;
    const Glossaro::CIcuSet set(uset_openPattern(pattern.data(), static_cast<int>(pattern.size()), &status));
    // A pattern that ICU rejects is a mistake in this file.
    Vtl::CheckInternal(U_SUCCESS(status));
    return *new Vtl::CUnicodeSet(Glossaro::ToUnicodeSet(set));
}

}

namespace Unicode {

const Vtl::CUnicodeSet& GetLetters()
{
    static const Vtl::CUnicodeSet& letters = createCategory(u"[:L:]");
    return letters;
}

const Vtl::CUnicodeSet& GetDigits()
{
    static const Vtl::CUnicodeSet& digits = createCategory(u"[:Nd:]");
    return digits;
}

}

namespace Glossaro::LettersSets {

// The same set as GetDigits returns, not a second copy.
const Vtl::CUnicodeSet& DecimalNumerals = Unicode::GetDigits();
const Vtl::CUnicodeSet& LetterNumerals = createCategory(u"[:Nl:]");
const Vtl::CUnicodeSet& OtherNumerals = createCategory(u"[:No:]");
const Vtl::CUnicodeSet& Punctuation = createCategory(u"[:P:]");
const Vtl::CUnicodeSet& SpaceSeparators = createCategory(u"[:Zs:]");
const Vtl::CUnicodeSet& CurrencySymbols = createCategory(u"[:Sc:]");

}
