#pragma once

#include "Platform/Document/Recognizer.h"
#include "Platform/Objects/XObjectInfo.h"

// Questions about characters, be they recognized or given by the source document.

namespace Velmora {

// The small marks of running text: stops, commas, quotes, dashes, bullets, raised digits. Not brackets, nor colons.
bool IsPunctuationMark(char16_t character);

// The letters of all the languages; none when no language is given.
Vtl::CUnicodeSet GetLanguagesAlphabet(const Corvaine::ILanguageInfo& languages);

// -1: it stands for something else than text, too.
int CountSourceCharacters(const CXObjectInfo& info);
bool HasLetterOrDigit(const CXTextRunObjectInfo& run);
// Whether the place of any character is known.
bool HasCharacterWithRect(const Corvaine::CRecognizedText& text);

}
