/*
 * Checks parsing, case folding, UTF-8 conversion and character classes at the edges of their
 * ranges. The parsers return whether they succeeded and write the value through a reference, so
 * the tests preset that variable to see whether it was written or left alone. Well-formed text is
 * converted both ways, damaged UTF-8 only one way, as U+FFFD can't give back the bytes it
 * replaced.
 */
#include "Platform/Vantle/UnicodeString.h"

#include <gtest/gtest.h>

using namespace Vtl;

TEST(UnicodeString, ParseInt)
{
    // 2147483648 is one more than INT_MAX, and 7 is the preset that a refused text must leave.
    const struct {
        CUnicodeString text;
        bool isNumber;
        int value;
    } cases[] = {
        {u"0", true, 0}, {u"-2147483648", true, INT_MIN}, {u"2147483647", true, INT_MAX}, {u"2147483648", false, 7},
        {u"", false, 7}, {u"-", false, 7}, {u"+1", false, 7}, {u" 1", false, 7}, {u"12px", false, 7},
        {u"\u0131", false, 7}, // its low byte is that of "1"
    };
    for (const auto& [text, isNumber, expected] : cases) {
        SCOPED_TRACE(ToUtf8(text));
        int value = 7;
        EXPECT_EQ(ParseInt(text, value), isNumber);
        EXPECT_EQ(value, expected);
    }
}

TEST(UnicodeString, ParseBool)
{
    for (const CUnicodeString text : {u"true", u"TRUE", u"1"}) {
        // The preset is the opposite of the expected value, so a parser that only returned true
        // would be noticed.
        bool value = false;
        EXPECT_TRUE(ParseBool(text, value) && value) << ToUtf8(text);
    }
    for (const CUnicodeString text : {u"False", u"0"}) {
        bool value = true;
        EXPECT_TRUE(ParseBool(text, value) && !value) << ToUtf8(text);
    }
    for (const CUnicodeString text : {u"", u"10", u"yes"}) {
        bool value = true;
        EXPECT_FALSE(ParseBool(text, value)) << ToUtf8(text);
        EXPECT_TRUE(value);
    }
}

TEST(UnicodeString, IsEqualNoCaseFoldsOnlyLatinLetters)
{
    EXPECT_TRUE(IsEqualNoCase(u"AZ-\u00C9", u"az-\u00C9"));
    EXPECT_FALSE(IsEqualNoCase(u"\u00C9", u"\u00E9"));
    EXPECT_FALSE(IsEqualNoCase(u"@[", u"`{")); // the neighbours of A and Z, as far apart as the letters
    EXPECT_FALSE(IsEqualNoCase(u"a", u"ab"));
}

TEST(UnicodeString, Utf8)
{
    // U+0080 and U+07FF, for example, are the ends of the two-byte range. The text with a zero
    // needs an explicit length, as it would otherwise end there.
    const struct {
        const char* what;
        std::string utf8;
        CUnicodeString text;
    } wellFormed[] = {
        {"each length, at both ends", "\x7F\xC2\x80\xDF\xBF\xE0\xA0\x80\xEF\xBF\xBF",
            u"\u007F\u0080\u07FF\u0800\uFFFF"},
        {"around the surrogates", "\xED\x9F\xBF\xEE\x80\x80", u"\uD7FF\uE000"},
        {"two units", "\xF0\x90\x80\x80\xF4\x8F\xBF\xBF", u"\U00010000\U0010FFFF"},
        {"a zero", std::string("a\0b", 3), CUnicodeString(u"a\0b", 3)},
    };
    for (const auto& [what, utf8, text] : wellFormed) {
        SCOPED_TRACE(what);
        EXPECT_EQ(FromUtf8(utf8), text);
        EXPECT_EQ(ToUtf8(text), utf8);
    }

    // Each bad byte is replaced on its own. Decoded without checks, C1 BF would give U+007F, which
    // fits in one byte, ED A0 80 the surrogate U+D800, and F4 90 80 80 U+110000.
    const struct {
        const char* what;
        std::string utf8;
        CUnicodeString text;
    } damaged[] = {
        {"nothing before it", "\x80x", u"\uFFFDx"},
        {"cut off by a letter", "\xE2\x82x", u"\uFFFD\uFFFDx"},
        {"cut off by the end", "\xE2\x82", u"\uFFFD\uFFFD"},
        {"two bytes for one", "\xC1\xBF", u"\uFFFD\uFFFD"},
        {"a surrogate", "\xED\xA0\x80", u"\uFFFD\uFFFD\uFFFD"},
        {"above U+10FFFF", "\xF4\x90\x80\x80", u"\uFFFD\uFFFD\uFFFD\uFFFD"},
        {"no first byte at all", "\xFF", u"\uFFFD"},
    };
    for (const auto& [what, utf8, text] : damaged) {
        SCOPED_TRACE(what);
        EXPECT_EQ(FromUtf8(utf8), text);
    }

    // The first two halves are in the wrong order and form no pair, and the last has nothing after
    // it. The 0 only ends the text.
    const char16_t halves[] = {0xDC00, 0xD800, u'x', 0xD800, 0};
    EXPECT_EQ(ToUtf8(halves), "\xEF\xBF\xBD\xEF\xBF\xBDx\xEF\xBF\xBD");
}

TEST(UnicodeString, IsSpace)
{
    for (const char16_t space : CUnicodeString(u"\t\r \u0085\u00A0\u1680\u2000\u200A\u2028\u202F\u205F\u3000"))
        EXPECT_TRUE(IsSpace(space)) << int(space);
    // U+0008 and U+000E lie just outside the run from tab to carriage return, and U+200B just
    // behind U+200A.
    for (const char16_t other : CUnicodeString(u"\u0008\u000E\u200B\u2060\uFEFF_"))
        EXPECT_FALSE(IsSpace(other)) << int(other);
}

TEST(UnicodeSet, Has)
{
    // U+FFFF is the last of the 65536 bits.
    CUnicodeSet set(u"a\uFFFF");
    EXPECT_TRUE(set.HasAll(u"a\uFFFFa"));
    EXPECT_FALSE(set.HasAll(u"ab"));
    EXPECT_TRUE(set.HasAny(u"ba"));
    EXPECT_FALSE(set.HasAny(u"b"));
    EXPECT_TRUE(set.HasAll(u""));
    EXPECT_FALSE(set.HasAny(u""));

    set |= CUnicodeSet(u"b");
    EXPECT_TRUE(set.HasAll(u"ab"));
}
