/*
 * Reads the markers of list items and footnotes and tells which may follow which. A parser has
 * decorations, the characters that may enclose a value, and symbols, each a string of characters
 * that are taken for one another. Parse tries the decorations in turn, while the derived class
 * reads the value between prefix and suffix in ReadValue. A marker keeps its decoration as an
 * index into its parser's table, so IsNext and IsEmbedded must be asked of the parser that made
 * it. The parsers are constants, handed out by the two functions at the end.
 */
#include "Text/Lists/EnumerationParsers.h"

#include "Platform/Language/LanguageGroup.h"
#include "Platform/Language/Unicode.h"

#include <climits>

namespace Velmora {

using Vtl::CUnicodeString;

namespace {

// A position at the end of the text gives false, so callers may look there without checking the
// length.
bool isOneOf(const CUnicodeString& text, int position, const CUnicodeString& characters)
{
    return position < std::ssize(text) && characters.find(text[position]) != CUnicodeString::npos;
}

}

CEnumerationParser::CEnumerationParser(CDecorations decorations, CSymbols symbols)
    : decorations(std::move(decorations)), symbols(std::move(symbols))
{
}

std::optional<CListMarker> CEnumerationParser::Parse(const CUnicodeString& text, bool allowTextAfterSuffix) const
{
    // The first decoration that fits wins. For "3)" the bare number is refused, as it ends at 1
    // and the text at 2; stops and dashes don't match, and the closing bracket does. Text behind a
    // marker needs a suffix before it, so "3 x" fails even if such text is allowed.
    for (int decoration = 0; decoration < decorations.Size(); decoration++) {
        const auto marker = parseDecorated(text, decoration);
        if (marker &&
            (marker->End == std::ssize(text) || IsSelfDelimiting() || (allowTextAfterSuffix && marker->Suffix != 0)))
            return marker;
    }
    return std::nullopt;
}

std::optional<CListMarker> CEnumerationParser::parseDecorated(const CUnicodeString& text, int decoration) const
{
    const auto& [prefixes, suffixes] = decorations[decoration];
    if (!prefixes.empty() && !isOneOf(text, 0, prefixes))
        return std::nullopt;
    const int start = prefixes.empty() ? 0 : 1;
    CListMarker marker{.LastNumberStart = start, .End = start, .Decoration = decoration};
    if (!ReadValue(text, marker))
        return std::nullopt;
    // In "1.2" the last number starts at 2 and the value at 0, so there are levels; in "(7)" both
    // start at 1.
    marker.IsMultiLevel = marker.LastNumberStart != start;
    if (!suffixes.empty()) {
        if (!isOneOf(text, marker.End, suffixes))
            return std::nullopt;
        // Parse takes a suffix of 0 to mean that there was none.
        marker.Suffix = text[marker.End++];
    }
    return marker;
}

// Writes the first character of its symbol over each look-alike, up to the first character that is
// no symbol, and returns where the value ends. With the number parser "l2,3." becomes "12.3." and
// gives 4: the last separator is rewritten but not counted in.
int CEnumerationParser::Normalize(CUnicodeString& text, int position) const
{
    Vtl::CheckInternal(0 <= position && position <= std::ssize(text));
    bool endsInSeparator = false;
    for (int symbol; (symbol = FindSymbol(text, position)) != -1; position++) {
        text[position] = symbols[symbol].front();
        endsInSeparator = IsLevelSeparator(symbol);
    }
    return endsInSeparator ? position - 1 : position;
}

bool CEnumerationParser::IsApplicable(const Vtl::CUnicodeSet& alphabet) const
{
    // Only the character that Normalize would write must be in the alphabet, not its look-alikes.
    // A parser without symbols passes.
    return std::ranges::all_of(symbols, [&](const CUnicodeString& symbol) { return alphabet.Has(symbol.front()); });
}

bool CEnumerationParser::IsNext(const CListMarker& marker, const CListMarker& next) const
{
    // A value may be INT_MAX, so the sum is made in long long. The start of the last number must
    // agree, which tells 1.2 and 1.3 from 1.2 and 3.
    const bool countsOn = next.Value == marker.Value + 1LL && next.LastNumberStart == marker.LastNumberStart;
    // As 1.1 and 2.1, where a higher level counts on.
    const bool keepsLastLevel = marker.IsMultiLevel && next.IsMultiLevel && next.Value == marker.Value;
    // With a kept last level the starts may differ, as in 9.1 and 10.1.
    return marker.Decoration == next.Decoration && (countsOn || keepsLastLevel);
}

// Whether the part may be what was left when some of the whole got lost, as "2)" of "12)". A
// decoration that the part still has must share a character with that of the whole; one that it
// lacks may have been lost.
bool CEnumerationParser::IsEmbedded(const CListMarker& part, const CListMarker& whole) const
{
    const CMarkerDecoration &ofPart = decorations[part.Decoration], &ofWhole = decorations[whole.Decoration];
    // What is closed on both sides has lost nothing.
    if (!ofPart.Prefixes.empty() && !ofPart.Suffixes.empty())
        return false;
    const auto isKept = [](const CUnicodeString& inPart, const CUnicodeString& inWhole) {
        return inPart.empty() || inPart.find_first_of(inWhole) != CUnicodeString::npos;
    };
    return isKept(ofPart.Prefixes, ofWhole.Prefixes) && isKept(ofPart.Suffixes, ofWhole.Suffixes) &&
           IsValueEmbedded(part.Value, whole.Value, ofPart);
}

// Gives -1 at the end of the text too, which is what ends the loops that read values.
int CEnumerationParser::FindSymbol(const CUnicodeString& text, int position) const
{
    for (int symbol = 0; symbol < symbols.Size(); symbol++) {
        if (isOneOf(text, position, symbols[symbol]))
            return symbol;
    }
    return -1;
}

namespace {

// The kinds of values

int appendDigit(int value, int digit)
{
    // Long runs of digits stay at INT_MAX instead of overflowing.
    return static_cast<int>(std::min<long long>(10LL * value + digit, INT_MAX));
}

// On the side where the part has its decoration, nothing of the whole can be missing.
bool isTextEmbedded(const CUnicodeString& part, const CUnicodeString& whole, const CMarkerDecoration& ofPart)
{
    // For 2 and 12 this holds with a suffix, as 12 ends in 2, but not with a prefix, as it doesn't
    // begin with it.
    return !ofPart.Prefixes.empty()   ? whole.starts_with(part)
           : !ofPart.Suffixes.empty() ? whole.ends_with(part)
                                      : whole.find(part) != CUnicodeString::npos;
}

// Decimal numbers of one or more levels.
class CNumberParser final : public CEnumerationParser {
public:
    // Behind the Latin look-alikes stand Cyrillic ones.
    explicit CNumberParser(CDecorations decorations)
        : CEnumerationParser(std::move(decorations),
              {u"0OoоО", u"1IliІі", u"2", u"3ЗзэЭ", u"4чЧ", u"5S", u"6&б", u"7", u"8", u"9", u".,"})
    {
    }

private:
    bool ReadValue(const CUnicodeString& text, CListMarker& marker) const override
    {
        const int start = marker.End;
        marker.Value = 0;
        bool endsInSeparator = false;
        for (int symbol; (symbol = FindSymbol(text, marker.End)) != -1;) {
            // A new level begins only once something follows the separator, so that a last dot
            // doesn't wipe out the value. "2.15" gives the value 15, with the last number starting
            // at 2.
            if (endsInSeparator) {
                marker.LastNumberStart = marker.End;
                marker.Value = 0;
            }
            marker.End++;
            // A separator after a value of 0 ends the reading: "0.5" yields just the 0, and a text
            // that begins with a dot yields no value.
            endsInSeparator = IsLevelSeparator(symbol);
            if (!endsInSeparator)
                marker.Value = appendDigit(marker.Value, symbol);
            else if (marker.Value == 0)
                break;
        }
        // A last dot is left for the suffix.
        if (endsInSeparator)
            marker.End--;
        return marker.End > start;
    }
    // The place of a digit among the symbols is its value, so the separators have to come after
    // all ten.
    bool IsLevelSeparator(int symbol) const override { return symbol > 9; }
    bool IsValueEmbedded(int part, int whole, const CMarkerDecoration& ofPart) const override
    {
        return isTextEmbedded(Vtl::UnicodeStr(part), Vtl::UnicodeStr(whole), ofPart);
    }
};

// The symbols count from 1. Several in a row are taken as the digits of a decimal number.
class CLetterParser : public CEnumerationParser {
public:
    CLetterParser(CDecorations decorations, CSymbols letters)
        : CEnumerationParser(std::move(decorations), std::move(letters))
    {
    }

private:
    bool ReadValue(const CUnicodeString& text, CListMarker& marker) const override
    {
        marker.Value = 0;
        // In the Latin alphabet "c" is 3, and "ab" is 10 * 1 + 2 = 12.
        for (int symbol; (symbol = FindSymbol(text, marker.End)) != -1; marker.End++)
            marker.Value = appendDigit(marker.Value, symbol + 1);
        return marker.Value > 0;
    }
};

class CCircledNumberParser final : public CLetterParser {
public:
    CCircledNumberParser()
        : CLetterParser(CDecorations(1), {u"①", u"②", u"③", u"④", u"⑤", u"⑥", u"⑦", u"⑧", u"⑨", u"⑩"})
    {
    }
    bool IsApplicable(const Vtl::CUnicodeSet&) const override { return true; }

private:
    // The circle closes the number, so Parse accepts it with text right behind it.
    bool IsSelfDelimiting() const override { return true; }
};

// The symbols are one, five and ten. Only the regular way to write a number counts.
class CRomeEnumerationParser final : public CEnumerationParser {
public:
    CRomeEnumerationParser(CDecorations decorations, CSymbols symbols)
        : CEnumerationParser(std::move(decorations), std::move(symbols))
    {
    }

private:
    static constexpr int maxValue = 49;

    static CUnicodeString toNumeral(int value)
    {
        constexpr const char16_t* units[] = {u"", u"I", u"II", u"III", u"IV", u"V", u"VI", u"VII", u"VIII", u"IX"};
        Vtl::CheckInternal(1 <= value && value <= maxValue);
        return CUnicodeString(value / 10, u'X') + units[value % 10];
    }
    bool ReadValue(const CUnicodeString& text, CListMarker& marker) const override
    {
        CUnicodeString numeral;
        // Look-alikes are turned into plain I, V and X by their index, so the symbols must be
        // given in that order.
        for (int symbol; (symbol = FindSymbol(text, marker.End)) != -1; marker.End++)
            numeral += u"IVX"[symbol];
        // The value is found by writing out the numerals from 1 on and comparing. "XIV" is met at
        // 14; "IIII" is met nowhere and is refused.
        for (marker.Value = 1; !numeral.empty() && marker.Value <= maxValue; marker.Value++) {
            if (toNumeral(marker.Value) == numeral)
                return true;
        }
        return false;
    }
    bool IsValueEmbedded(int part, int whole, const CMarkerDecoration& ofPart) const override
    {
        // Numerals are compared as they are written: 5 is the beginning of 7, as V is of VII. Both
        // values must come from this parser, since toNumeral checks their range.
        return isTextEmbedded(toNumeral(part), toNumeral(whole), ofPart);
    }
};

// Footnote marks: the first so many of them are used in turn, then doubled, and so on.
class CAsteriskParser final : public CEnumerationParser {
public:
    CAsteriskParser(CDecorations decorations, int marksInUse)
        : CEnumerationParser(
              std::move(decorations), {Unicode::CreateStringFromNames("* blt blt1 black_star"), u"†", u"‡", u"±"}),
          marksInUse(marksInUse)
    {
    }

private:
    static constexpr int maxRunLength = 5;

    bool ReadValue(const CUnicodeString& text, CListMarker& marker) const override
    {
        const int start = marker.End, symbol = FindSymbol(text, start);
        // The marks beyond those in use are known as symbols but refused here.
        if (symbol == -1 || symbol >= marksInUse)
            return false;
        while (FindSymbol(text, marker.End) == symbol)
            marker.End++;
        const int length = marker.End - start;
        if (length > maxRunLength)
            return false;
        // With four marks in use the single ones count from 1 to 4, and a doubled first one is 0 +
        // 1 + 4 * 1 = 5.
        marker.Value = symbol + 1 + marksInUse * (length - 1);
        return true;
    }
    bool IsValueEmbedded(int part, int whole, const CMarkerDecoration&) const override
    {
        // Holds for the same mark in a longer run: with four in use, 2 and 6 are the second mark,
        // single and doubled.
        return part < whole && (whole - part) % marksInUse == 0;
    }

    const int marksInUse;
};

// A bullet is a prefix without a value. Those that may be taken for each other make one decoration.
class CBulletParser final : public CEnumerationParser {
public:
    CBulletParser()
        : CEnumerationParser(
              {
                  bullets("blt blt1 * # black_star diamonds black_diamond_minus_white_x"), bullets("- --"),
                  bullets("< white_left-pointing_triangle black_left-pointing_triangle"),
                  bullets("> white_right-pointing_triangle black_right-pointing_triangle"), bullets("check_mark V Y"),
                  bullets("black_up-pointing_triangle white_up-pointing_triangle"),
                  bullets("black_down-pointing_triangle white_down-pointing_triangle"), bullets("lozenge white_star"),
                  bullets("white_bullet bullseye"), bullets("white_square"), bullets("black_square"),
                  bullets("0x0660"), // the Arabic zero is a dot
              },
              {})
    {
    }
    bool IsNext(const CListMarker& marker, const CListMarker& next) const override
    {
        // There is no value to count on, so bullets of one decoration may follow each other in any
        // order.
        return marker.Decoration == next.Decoration;
    }

private:
    static CMarkerDecoration bullets(const char* names) { return {Unicode::CreateStringFromNames(names), {}}; }
    // The prefix has been matched already and is the whole marker, so End stays right behind it.
    bool ReadValue(const CUnicodeString&, CListMarker&) const override { return true; }
};

// The parsers

// With the full-width forms of CJK text.
const CUnicodeString none, opening = u"[(（［", closing = u")]）］", stops = u".,、。", dashes = u"-–";
// Constants in one file are set up from top to bottom, so the strings must stay above the tables
// that copy them, and the tables above the parsers.
const CUnicodeString letterStops = stops + u"］";

using CDecorations = Vtl::CArray<CMarkerDecoration>;
// "5" gets decoration 0 and "5." decoration 1, so for IsNext "6." doesn't follow "5".
const CDecorations ofNumbers = {
    {none, none}, {none, stops}, {none, dashes}, {none, closing}, {opening, closing}, {u"O", none}};
// The first four are those of ofNumbers; the last two have prefix and suffix swapped.
const CDecorations ofMirroredNumbers = {
    {none, none}, {none, stops}, {none, dashes}, {none, closing}, {closing, opening}, {none, u"O"}};
// There is no bare form, so a letter by itself isn't a marker.
const CDecorations ofLetters = {{none, closing}, {opening, closing}, {none, letterStops}};
const CDecorations ofMirroredLetters = {{closing, none}, {closing, opening}, {letterStops, none}};
const CDecorations ofFootnotes = {{none, none}, {none, closing}, {opening, closing}};

Vtl::CArray<CUnicodeString> getHebrewLetters()
{
    Vtl::CArray<CUnicodeString> letters;
    // The order of the names gives the values, from 1 for alef to 9 for tet.
    for (const char16_t letter : Unicode::CreateStringFromNames("alef bet gimel dalet he vav zayin het tet"))
        letters.Add({letter});
    return letters;
}

// Where a letter seems to stand twice, the second is its twin in the other of the Latin and Cyrillic alphabets.
const CNumberParser numbers(ofNumbers);
const CNumberParser mirroredNumbers(ofMirroredNumbers);
const CLetterParser mirroredHebrewLetters(ofMirroredLetters, getHebrewLetters());
const CLetterParser hebrewLetters(ofLetters, getHebrewLetters());
const CCircledNumberParser circledNumbers;
// A letter's place is its value, so a new look-alike belongs in an existing string. "1)" is read
// here as the twelfth letter, and as 1 by the number parser.
const CLetterParser smallLatinLetters(
    ofLetters, {u"aа", u"bьЬъЪ", u"cс", u"d", u"eе", u"f", u"g", u"h", u"iі", u"j", u"kк", u"l1I", u"m", u"n", u"oо",
                   u"pр", u"q", u"r", u"s", u"t", u"u", u"v", u"w", u"xх", u"yу", u"z"});
const CLetterParser capitalLatinLetters(
    ofLetters, {u"AА", u"BВ", u"CС", u"D", u"EЕ", u"F", u"G", u"HН", u"IІ1", u"J", u"KК", u"L", u"MМ", u"N", u"OО0",
                   u"PР", u"Q", u"R", u"S", u"TТ", u"U", u"V", u"W", u"XХ", u"Y", u"Z"});
// There is no й, so к is 10, right after и with 9.
const CLetterParser cyrillicLetters(ofLetters, {u"аa", u"б6", u"в", u"г", u"д", u"еe", u"ж", u"з3э", u"иu", u"кk", u"л",
                                                   u"м", u"н", u"оo", u"п", u"рp", u"сc", u"т", u"уy", u"ф"});
const CBulletParser bullets;
// With the decorations of numbers a bare numeral will do. "i)" is 1 here but 9 among the Latin
// letters.
const CRomeEnumerationParser smallRomanNumerals(ofNumbers, {u"iі", u"v", u"xх"});
const CRomeEnumerationParser capitalRomanNumerals(ofNumbers, {u"IІ1l", u"VУ", u"XХ"});
const CAsteriskParser footnoteMarks(ofFootnotes, 4);
// With one mark in use a doubled asterisk is 2, where footnoteMarks reads 5.
const CAsteriskParser asterisks(ofFootnotes, 1);

// In the order of TEnumerationKind.
const CEnumerationParser* const parsers[] = {&numbers, &mirroredNumbers, &mirroredHebrewLetters, &hebrewLetters,
    &circledNumbers, &smallLatinLetters, &capitalLatinLetters, &cyrillicLetters, &bullets, &smallRomanNumerals,
    &capitalRomanNumerals, &footnoteMarks, &asterisks};

}

const CEnumerationParser& GetEnumerationParser(TEnumerationKind kind)
{
    // The kind is the index, so a new kind needs its parser at the same place in the array.
    return *parsers[static_cast<int>(kind)];
}

Vtl::CArray<const CEnumerationParser*> GetEnumerationParsers(int languageGroup)
{
    // The pointers lead to the constants above, so the caller owns just the array. What is left
    // after the removal keeps its order.
    Vtl::CArray<const CEnumerationParser*> result(std::begin(parsers), std::end(parsers));
    if (languageGroup != Glossaro::LG_Hebrew) {
        std::erase_if(result, [](const CEnumerationParser* parser) {
            return parser == &mirroredNumbers || parser == &mirroredHebrewLetters || parser == &hebrewLetters;
        });
    }
    return result;
}

}
