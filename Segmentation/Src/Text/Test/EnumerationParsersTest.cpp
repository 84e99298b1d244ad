/*
 * Checks how list markers such as numbers, letters, Roman numerals, footnote marks and bullets are
 * read and compared. A parser is fetched by kind or by language group; Parse gives a marker with
 * its value and positions, or nothing, and IsNext and IsEmbedded then relate two markers of one
 * kind. Look-alike characters count as what the kind expects: a 1 is read as the letter l, 12,
 * among small Latin letters, and an l as 1 among numbers.
 */
#include "Text/Lists/EnumerationParsers.h"

#include "Platform/Language/LanguageGroup.h"

#include <gtest/gtest.h>

#include <climits>

namespace Velmora {

namespace {

using enum TEnumerationKind;
using Vtl::CUnicodeString;

// value() throws if the text is no marker, so a mistyped case ends the test instead of comparing
// nothing.
CListMarker parse(TEnumerationKind kind, const CUnicodeString& text)
{
    return GetEnumerationParser(kind).Parse(text, false).value();
}

}

// Cyrillic look-alikes are written as code points.
TEST(EnumerationParsers, ReadsValues)
{
    constexpr std::optional<int> no;
    const struct {
        TEnumerationKind kind;
        CUnicodeString text;
        std::optional<int> value;
    } cases[] = {
        {Numbers, u"7", 7},
        {Numbers, u"0.", 0},
        {Numbers, u"12–", 12},
        {Numbers, u"[3]", 3},
        {Numbers, u"（3）", 3},
        {Numbers, u"4、", 4},
        {Numbers, u"lO.", 10},
        {Numbers, u"\u0417\u0447S\u0431\u043E)", 34560},
        {Numbers, u"2.10", 10},
        {Numbers, u"", no},
        {Numbers, u".", no},
        {Numbers, u"()", no},
        {Numbers, u"(3", no},
        {Numbers, u"(3.", no},
        {Numbers, u"3rd", no},
        {Numbers, u"0.5", no},
        {Numbers, u")3(", no},
        {MirroredNumbers, u")3(", 3},
        {MirroredNumbers, u"(3)", no},
        // Long runs end at the greatest value.
        {Numbers, u"2147483646", INT_MAX - 1},
        {Numbers, u"2147483648", INT_MAX},
        {Numbers, CUnicodeString(500, u'9') + u".", INT_MAX},
        {Numbers, u"99999999999.2", 2},
        {SmallLatinLetters, u"responsibilities.", INT_MAX},

        {SmallLatinLetters, u"a)", 1},
        {SmallLatinLetters, u"(z)", 26},
        {SmallLatinLetters, u"\u044C.", 2},
        {SmallLatinLetters, u"1)", 12},
        {SmallLatinLetters, u"a", no},
        {SmallLatinLetters, u"A)", no},
        {CapitalLatinLetters, u"Z.", 26},
        {CapitalLatinLetters, u"\u041D)", 8},
        {CapitalLatinLetters, u"0)", 15},
        // The short i has no place in the count.
        {CyrillicLetters, u"\u0430)", 1},
        {CyrillicLetters, u"и)", 9},
        {CyrillicLetters, u"й)", no},
        {CyrillicLetters, u"\u043A)", 10},
        {CyrillicLetters, u"ф.", 20},
        {CyrillicLetters, u"6)", 2},
        {CyrillicLetters, u"y)", 19},
        {HebrewLetters, u"\u05D0.", 1},
        {HebrewLetters, u"(\u05D8)", 9},
        {HebrewLetters, u"\u05D9.", no},
        {HebrewLetters, u".\u05D1", no},
        {MirroredHebrewLetters, u".\u05D1", 2},
        {MirroredHebrewLetters, u")\u05D2(", 3},
        {CircledNumbers, u"⑩", 10},
        {CircledNumbers, u"②word", 2},
        {CircledNumbers, u"2", no},

        {SmallRomanNumerals, u"(iv)", 4},
        {SmallRomanNumerals, u"(iiii)", no},
        {SmallRomanNumerals, u"xix.", 19},
        {SmallRomanNumerals, u"\u0445\u0456", 11},
        {SmallRomanNumerals, u"IV", no},
        {CapitalRomanNumerals, u"VIII", 8},
        {CapitalRomanNumerals, u"\u04231l", 7},
        {CapitalRomanNumerals, u"VX", no},
        {CapitalRomanNumerals, u"XL", no},
        {CapitalRomanNumerals, u"XXXXIX", 49},
        {CapitalRomanNumerals, u"XXXXX", no},
        {CapitalRomanNumerals, u".", no},

        {FootnoteMarks, u"‡", 3},
        {FootnoteMarks, u"**", 5},
        {FootnoteMarks, u"(††)", 6},
        {FootnoteMarks, u"*†", no},
        {Asterisks, u"*•)", 2},
        {Asterisks, u"*****", 5},
        {Asterisks, u"******", no},
        {Asterisks, u"†", no},
        {Bullets, u"•", -1},
        {Bullets, u"–", -1},
        {Bullets, u"■", -1},
        {Bullets, u"•a", no},
        {Bullets, u"", no},
    };
    for (const auto& [kind, text, value] : cases) {
        SCOPED_TRACE(Vtl::ToUtf8(text) + " by parser " + std::to_string(static_cast<int>(kind)));
        const auto marker = GetEnumerationParser(kind).Parse(text, false);
        // Both sides are optional, so this also fails when a marker is found where none is
        // expected. A bullet's -1 is a value and differs from no marker.
        EXPECT_EQ(marker ? marker->Value : no, value);
    }
}

TEST(EnumerationParsers, OnlyASuffixLetsTextFollow)
{
    const CEnumerationParser& parser = GetEnumerationParser(Numbers);
    const auto marker = parser.Parse(u"(1.2) Text", true);
    ASSERT_TRUE(marker);
    EXPECT_EQ(marker->Value, 2);
    // Positions are offsets in the whole text: the 2 is at 3, and End is just behind the bracket
    // at 4.
    EXPECT_EQ(marker->LastNumberStart, 3);
    EXPECT_EQ(marker->End, 5);
    EXPECT_EQ(marker->Suffix, u')');
    EXPECT_TRUE(marker->IsMultiLevel);

    EXPECT_FALSE(parse(Numbers, u"(1)").IsMultiLevel);
    EXPECT_EQ(parse(Numbers, u"1.2.").Suffix, u'.');
    // The second argument lets text follow the marker. Even then a number without a suffix, or a
    // bullet, is refused.
    EXPECT_FALSE(parser.Parse(u"(1.2) Text", false));
    EXPECT_FALSE(parser.Parse(u"1 Text", true));
    EXPECT_FALSE(GetEnumerationParser(Bullets).Parse(u"• Text", true));
}

TEST(EnumerationParsers, RelatesTwoMarkers)
{
    // IsEmbedded tells whether the first marker can be the tail of the second, as 2. is of 12. but
    // 1. is not. The bracket in front of (2) rules that out for (12). Values are compared, not
    // texts: 99999999999 and 2147483648 both end at INT_MAX, so the first is embedded in the
    // second but not followed by it. A sublevel may start again at 1, so 2.1 comes next after 1.1.
    const struct {
        TEnumerationKind kind;
        CUnicodeString first, second;
        bool isNext, isEmbedded;
    } cases[] = {
        {Numbers, u"9.", u"10,", true, false},
        {Numbers, u"1.", u"2)", false, false},
        {Numbers, u"1.1", u"1.2", true, false},
        {Numbers, u"1", u"1.2", false, false},
        {Numbers, u"1.1", u"2.1", true, true},
        {Numbers, u"2.", u"12.", false, true},
        {Numbers, u"1.", u"12.", false, false},
        {Numbers, u"2.", u"12)", false, false},
        {Numbers, u"2)", u"(12)", false, true},
        {Numbers, u"(2)", u"(12)", false, false},
        {Numbers, u"2", u"123.", false, true},
        {Numbers, u"2147483646", u"99999999999", true, false},
        {Numbers, u"99999999999", u"2147483648", false, true},
        {SmallLatinLetters, u"b)", u"l)", false, false},
        {SmallRomanNumerals, u"iii.", u"iv.", true, false},
        {SmallRomanNumerals, u"v.", u"iv.", false, true},
        {FootnoteMarks, u"±", u"**", true, false},
        {FootnoteMarks, u"†", u"††", false, true},
        {Asterisks, u"*", u"**", true, true},
        {Bullets, u"•", u"*", true, false},
        {Bullets, u"•", u"-", false, false},
    };
    for (const auto& [kind, first, second, isNext, isEmbedded] : cases) {
        SCOPED_TRACE(Vtl::ToUtf8(first + u" and " + second));
        EXPECT_EQ(GetEnumerationParser(kind).IsNext(parse(kind, first), parse(kind, second)), isNext);
        EXPECT_EQ(GetEnumerationParser(kind).IsEmbedded(parse(kind, first), parse(kind, second)), isEmbedded);
    }
}

TEST(EnumerationParsers, NormalizesOnlyTheValue)
{
    CUnicodeString text = u"(l,O. Oil";
    // Parsing starts at 1, behind the bracket, and the result 4 is the index just behind the
    // number. The comma between the levels becomes a full stop, while the O of Oil stays.
    EXPECT_EQ(GetEnumerationParser(Numbers).Normalize(text, 1), 4);
    EXPECT_EQ(text, u"(1.0. Oil");
}

TEST(EnumerationParsers, DependOnAlphabetAndLanguage)
{
    // There is no small x, so the small numerals can't be applied. Circled numbers and bullets
    // can, although their own characters are absent from the alphabet.
    const Vtl::CUnicodeSet alphabet(u"IVXiv");
    EXPECT_TRUE(GetEnumerationParser(CapitalRomanNumerals).IsApplicable(alphabet));
    EXPECT_FALSE(GetEnumerationParser(SmallRomanNumerals).IsApplicable(alphabet));
    EXPECT_TRUE(GetEnumerationParser(CircledNumbers).IsApplicable(alphabet));
    EXPECT_TRUE(GetEnumerationParser(Bullets).IsApplicable(alphabet));

    // Counts the parsers of a group that read the text. Exactly one may do so for Hebrew, or plain
    // and mirrored kinds would compete for the same marker.
    const auto countReaders = [](int languageGroup, const CUnicodeString& text) {
        return std::ranges::count_if(
            GetEnumerationParsers(languageGroup), [&](auto parser) { return parser->Parse(text, false).has_value(); });
    };
    for (const char16_t* text : {u")2(", u"\u05D0.", u".\u05D0"}) {
        EXPECT_EQ(countReaders(Glossaro::LG_Hebrew, text), 1);
        EXPECT_EQ(countReaders(Glossaro::LG_Unknown, text), 0);
    }
}

}
