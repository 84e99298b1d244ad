/*
 * Sorts characters into marks, numerals and letters, and links places on the page with the text
 * found there. The character tests are lookups in fixed sets. The functions for source text walk
 * the text runs of an object, whose characters are given by a half-open range of indices into a
 * shared source. Places are converted from page to source coordinates before they are compared
 * with the image or with characters.
 */
#include "Toolset/Src/Punctuation/Characters.h"

#include "Platform/Language/Languages.h"
#include "Platform/Language/LettersSets.h"
#include "Platform/Language/Unicode.h"

namespace Velmora {

bool IsPunctuationMark(char16_t character)
{
    constexpr std::u16string_view marks = u"!\"',-.?^_"
                                          u"\u00A1\u00BF"                                     // inverted ! and ?
                                          u"\u00B2\u00B3\u00B9\u00BA"                         // raised 2, 3, 1 and o
                                          u"\u2010\u2011\u2012\u2013\u2014\u2015\u203E"       // dashes, overline
                                          u"\u2018\u2019\u201A\u201B\u201C\u201D\u201E\u201F" // quotes
                                          u"\u00B7\u2022\u2024\u2025\u2026\u2027\u2043"       // bullets, leaders
                                          u"\u2032\u2033\u2034\u2035\u2036\u2037"             // primes
                                          u"\u3002";                                          // ideographic full stop
    // The view ends before the terminating zero, so character 0 is not a mark.
    return marks.find(character) != marks.npos;
}

bool IsNumeral(char16_t character)
{
    using namespace Glossaro::LettersSets;
    return DecimalNumerals.Has(character) || LetterNumerals.Has(character) || OtherNumerals.Has(character);
}

Vtl::CUnicodeSet GetLanguagesAlphabet(const Corvaine::ILanguageInfo& languages)
{
    Vtl::CUnicodeSet alphabet;
    for (const std::string& language : languages.Languages)
        alphabet |= Glossaro::CreateLanguageLetters(language.c_str());
    return alphabet;
}

Vtl::CRect GetRectToRecognize(
    const Corvaine::IPageObjects& page, const Corvaine::IRecognizer& recognizer, const CSRect& place)
{
    Vtl::CRect rect = place;
    page.ConvertToSource(rect);
    // The margin is added after the conversion, as it counts in source pixels, and before the cut,
    // as it may stick out of the image. A place just beyond the edge still passes the check when
    // its margin reaches inside.
    const int margin = recognizer.GetRectMargin();
    rect.InflateRect(margin, margin);
    rect = rect & page.GetSourceRect();
    Vtl::CheckInternal(!rect.IsEmpty());
    return rect;
}

int CountSourceCharacters(const CXObjectInfo& info)
{
    int count = 0;
    for (const auto& item : info.Items) {
        // The cast is made on a pointer, so another kind of item gives null instead of an
        // exception. One such item voids the whole count; an object without items has 0
        // characters.
        const auto* run = dynamic_cast<const CXTextRunObjectInfo*>(&*item);
        if (run == nullptr)
            return -1;
        count += run->To - run->From;
    }
    return count;
}

bool HasLetterOrDigit(const CXTextRunObjectInfo& run)
{
    for (int i = run.From; i < run.To; ++i) {
        const char16_t character = run.Source->Characters[i].Code;
        if (Unicode::GetLetters().Has(character) || Unicode::GetDigits().Has(character))
            return true;
    }
    return false;
}

Vtl::CUnicodeString GetSourceText(const CWordFragment& word, const Corvaine::IPageObjects& page)
{
    Vtl::CUnicodeString text;
    // A word without source objects yields an empty text, as does one whose place holds no
    // characters.
    if (word.XInfo == nullptr)
        return text;
    Vtl::CRect place = word.GetRect();
    page.ConvertToSource(place);
    for (const auto& item : word.XInfo->Items) {
        const auto* run = dynamic_cast<const CXTextRunObjectInfo*>(&*item);
        // Unlike in CountSourceCharacters, other items are passed over and the text around them is
        // kept.
        if (run == nullptr)
            continue;
        for (int i = run->From; i < run->To; ++i) {
            const auto& [code, rect] = run->Source->Characters[i];
            // A run may reach beyond the word, so each character is tested by its own rectangle. A
            // partial overlap is enough, and a character on the border of two words can turn up in
            // both. 0xFFFD is the Unicode replacement character.
            if (code != 0xFFFD && !(rect & place).IsEmpty())
                text += static_cast<char16_t>(code);
        }
    }
    return text;
}

bool HasCharacterWithRect(const Corvaine::CRecognizedText& text)
{
    for (const Corvaine::CRecognizedLine& line : text.Lines) {
        for (const Corvaine::CRecognizedWord& word : line.Words) {
            // A word without any rectangles passes all_of and so doesn't count as having one.
            if (!std::ranges::all_of(word.CharacterRects, &Vtl::CRect::IsEmpty))
                return true;
        }
    }
    return false;
}

}
