#pragma once

#include "Platform/Vantle/Array.h"
#include "Platform/Vantle/UnicodeString.h"

#include <optional>

namespace Velmora {

// What opens an item of a list: "3.", "(iv)", "b)", a bullet, a footnote's dagger.
struct CListMarker {
    int Value = -1;            // its place in the list, at most INT_MAX; -1: a bullet
    int LastNumberStart = 0;   // where in the text the value begins
    int End = 0;               // the position behind the marker and its suffix
    int Decoration = 0;        // which of its parser's decorations it has
    bool IsMultiLevel = false; // as 2.10 is, whose value is 10
    char16_t Suffix = 0;       // the dot, dash or bracket that closes it; 0: none
};

// One character of the first string stands before the value, one of the second behind it. Empty: none does.
struct CMarkerDecoration {
    Vtl::CUnicodeString Prefixes, Suffixes;
};

// Reads the list markers of one kind at the start of a text. It puts up with the characters that recognition confuses:
// to the parser of numbers "lO." is 10. Parsers are constant and last as long as the library; see
// GetEnumerationParsers.
class CEnumerationParser {
public:
    // The marker must be the whole text, unless it is a circled number, or allowTextAfterSuffix is set and a suffix
    // closes it.
    std::optional<CListMarker> Parse(const Vtl::CUnicodeString& text, bool allowTextAfterSuffix) const;
    // Replaces the look-alikes in the value that begins at the position by what they stand for. Returns where it ends.
    int Normalize(Vtl::CUnicodeString& text, int position) const;
    // Whether recognition with this alphabet can yield such markers.
    virtual bool IsApplicable(const Vtl::CUnicodeSet& alphabet) const;

    // For these two, both markers come from this parser.
    virtual bool IsNext(const CListMarker& marker, const CListMarker& next) const;
    // Whether the part may be what is left of the whole when characters get lost, as "2." of "12.".
    bool IsEmbedded(const CListMarker& part, const CListMarker& whole) const;

protected:
    using CDecorations = Vtl::CArray<CMarkerDecoration>;
    // Each symbol is the character that is meant, followed by its look-alikes.
    using CSymbols = Vtl::CArray<Vtl::CUnicodeString>;

    CEnumerationParser(CDecorations decorations, CSymbols symbols);
    virtual ~CEnumerationParser() = default;

    // The index of the first symbol that has the character at the position; -1: none, or the text ends there.
    int FindSymbol(const Vtl::CUnicodeString& text, int position) const;

    // Reads from the marker's End on and moves it behind the value. False: there is none.
    virtual bool ReadValue(const Vtl::CUnicodeString& text, CListMarker& marker) const = 0;
    virtual bool IsLevelSeparator(int /*symbol*/) const { return false; }
    virtual bool IsSelfDelimiting() const { return false; } // any text may follow the marker
    virtual bool IsValueEmbedded(int /*part*/, int /*whole*/, const CMarkerDecoration& /*ofPart*/) const
    {
        return false;
    }

private:
    std::optional<CListMarker> parseDecorated(const Vtl::CUnicodeString& text, int decoration) const;

    const CDecorations decorations;
    const CSymbols symbols;
};

enum class TEnumerationKind {
    Numbers,
    // These three are for Hebrew pages. Mirrored ones have the decoration as it comes out when text that runs from
    // right to left is read from the left.
    MirroredNumbers,
    MirroredHebrewLetters,
    HebrewLetters,
    CircledNumbers,
    SmallLatinLetters,
    CapitalLatinLetters,
    CyrillicLetters,
    Bullets,
    SmallRomanNumerals, // up to 49, without L
    CapitalRomanNumerals,
    FootnoteMarks, // asterisk, dagger, double dagger and plus-minus are 1 to 4; doubled they are 5 to 8, and so on
    Asterisks      // their number is the value
};

const CEnumerationParser& GetEnumerationParser(TEnumerationKind kind);
// All that are of use on a page of this language group, in the order of their kinds.
Vtl::CArray<const CEnumerationParser*> GetEnumerationParsers(int languageGroup);

}
