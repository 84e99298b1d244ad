#pragma once

#include "Platform/Document/PageObjects.h"
#include "Platform/Objects/XObjectInfo.h"

// Questions about characters, be they recognized or given by the source document.

namespace Velmora {

// The small marks of running text: stops, commas, quotes, dashes, bullets, raised digits. Not brackets, nor colons.
bool IsPunctuationMark(char16_t character);
// Digits of all scripts, fractions, signs for Roman numerals; no plain letters.
bool IsNumeral(char16_t character);

// The letters of all the languages; none when no language is given.
Vtl::CUnicodeSet GetLanguagesAlphabet(const Corvaine::ILanguageInfo& languages);

// What the recognizer is to read for a place on the page: in source coordinates, with its margin, cut to the image. A
// place outside the image is an internal error.
Vtl::CRect GetRectToRecognize(
    const Corvaine::IPageObjects& page, const Corvaine::IRecognizer& recognizer, const CSRect& place);

// -1: it stands for something else than text, too.
int CountSourceCharacters(const CXObjectInfo& info);
bool HasLetterOrDigit(const CXTextRunObjectInfo& run);
// What the source document has in the place of the word, without unknown characters.
Vtl::CUnicodeString GetSourceText(const CWordFragment& word, const Corvaine::IPageObjects& page);
// Whether the place of any character is known.
bool HasCharacterWithRect(const Corvaine::CRecognizedText& text);

}
