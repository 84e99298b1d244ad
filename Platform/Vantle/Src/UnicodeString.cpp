/*
 * Converts text between UTF-8 and UTF-16 and parses, compares and classifies it. FromUtf8 peels
 * characters off its view through takeCharacter and writes one or two UTF-16 units for each;
 * ToUtf8 joins surrogate pairs and hands the characters to appendUtf8. Both put U+FFFD where the
 * input is malformed instead of failing. UnicodeStr and ParseInt go through UTF-8 to reach the
 * standard library's char routines.
 */
#include "Platform/Vantle/UnicodeString.h"

#include <algorithm>
#include <bit>
#include <charconv>

namespace Vtl {

namespace {

const char32_t replacement = 0xFFFD;

bool isSurrogate(char32_t character)
{
    return character >= 0xD800 && character <= 0xDFFF;
}

// Takes the next character off the text, or a single byte if no well-formed character starts there.
char32_t takeCharacter(std::string_view& text)
{
    // The text must not be empty. The first byte is taken off before anything is checked, so the
    // loop in FromUtf8 always advances and resumes right after a bad byte: E2 82 41 gives U+FFFD
    // twice, then 'A'.
    const auto first = static_cast<unsigned char>(text[0]);
    text.remove_prefix(1);
    if (first < 0x80)
        return first;

    const int length = std::countl_one(first); // in bytes; 1 is a byte from the middle of a character
    if (length < 2 || length > 4 || static_cast<int>(text.size()) < length - 1)
        return replacement;
    // Drops the length bits of the first byte: for three bytes the mask is 0x7F >> 3 = 0x0F, which
    // leaves four bits of the character.
    char32_t character = first & (0x7F >> length);
    for (int i = 0; i < length - 1; ++i) {
        const auto byte = static_cast<unsigned char>(text[i]);
        if (std::countl_one(byte) != 1)
            return replacement;
        character = character << 6 | (byte & 0x3F);
    }
    // Indexed by length - 2. C0 80 would decode to 0, which is below 0x80, and is refused.
    const char32_t smallest[] = {0x80, 0x800, 0x10000}; // what fits into fewer bytes must be written so
    if (character < smallest[length - 2] || character > 0x10FFFF || isSurrogate(character))
        return replacement;
    text.remove_prefix(length - 1);
    return character;
}

void appendUtf8(std::string& text, char32_t character)
{
    if (character < 0x80) {
        text += static_cast<char>(character);
        return;
    }
    const int following = character < 0x800 ? 1 : character < 0x10000 ? 2 : 3;
    // The cast to char below keeps just the low byte: with two following bytes 0xFF00 >> 3 is
    // 0x1FE0, which leaves the mark E0.
    const unsigned lengthMark = 0xFF00 >> (following + 1);
    text += static_cast<char>(lengthMark | character >> 6 * following);
    for (int i = following - 1; i >= 0; --i)
        text += static_cast<char>(0x80 | (character >> 6 * i & 0x3F));
}

char16_t toLower(char16_t character)
{
    return character >= u'A' && character <= u'Z' ? static_cast<char16_t>(character - u'A' + u'a') : character;
}

}

CUnicodeString UnicodeStr(int value)
{
    return FromUtf8(std::to_string(value));
}

// The whole text must be one number that fits into an int. Empty text, spaces, a leading plus and
// overflow give false, and value then stays as it was.
bool ParseInt(const CUnicodeString& text, int& value)
{
    const std::string digits = ToUtf8(text);
    const char* const end = digits.data() + digits.size();
    int parsed = 0;
    const auto [stop, error] = std::from_chars(digits.data(), end, parsed);
    if (error != std::errc() || stop != end)
        return false;
    value = parsed;
    return true;
}

bool ParseBool(const CUnicodeString& text, bool& value)
{
    const bool isTrue = IsEqualNoCase(text, u"true") || text == u"1";
    if (!isTrue && !IsEqualNoCase(text, u"false") && text != u"0")
        return false;
    value = isTrue;
    return true;
}

bool IsEqualNoCase(const CUnicodeString& a, const CUnicodeString& b)
{
    return std::ranges::equal(a, b, {}, toLower, toLower);
}

bool IsSpace(char16_t character)
{
    static const std::u16string_view others = u"\u0020\u0085\u00A0\u1680\u2028\u2029\u202F\u205F\u3000";
    return (character >= 0x0009 && character <= 0x000D) || (character >= 0x2000 && character <= 0x200A) ||
           others.find(character) != others.npos;
}

CUnicodeString FromUtf8(std::string_view text)
{
    CUnicodeString result;
    // Enough for any input, as no UTF-8 sequence gives more UTF-16 units than it has bytes.
    result.reserve(text.size());
    while (!text.empty()) {
        const char32_t character = takeCharacter(text);
        if (character < 0x10000) {
            result += static_cast<char16_t>(character);
        } else {
            // U+1F600 becomes D83D DE00: 0xF600 >> 10 is 0x3D, and the low ten bits, 0x200, are
            // the same with or without the 0x10000.
            result += static_cast<char16_t>(0xD800 + ((character - 0x10000) >> 10));
            result += static_cast<char16_t>(0xDC00 + (character & 0x3FF));
        }
    }
    return result;
}

std::string ToUtf8(const CUnicodeString& text)
{
    std::string result;
    result.reserve(text.size());
    for (std::size_t i = 0; i < text.size(); ++i) {
        char32_t character = text[i];
        // The 0 after the last unit is no low surrogate, so a high one at the end stays alone and
        // becomes U+FFFD.
        const char32_t next = i + 1 < text.size() ? text[i + 1] : 0;
        if (character >= 0xD800 && character <= 0xDBFF && next >= 0xDC00 && next <= 0xDFFF) {
            character = 0x10000 + ((character - 0xD800) << 10) + (next - 0xDC00);
            ++i;
        }
        appendUtf8(result, isSurrogate(character) ? replacement : character);
    }
    return result;
}

CUnicodeSet::CUnicodeSet(const CUnicodeString& characters)
{
    for (const char16_t character : characters)
        Add(character);
}

// True for empty text, whereas HasAny is false for it.
bool CUnicodeSet::HasAll(const CUnicodeString& text) const
{
    return std::ranges::all_of(text, [this](char16_t character) { return Has(character); });
}

bool CUnicodeSet::HasAny(const CUnicodeString& text) const
{
    return std::ranges::any_of(text, [this](char16_t character) { return Has(character); });
}

}
