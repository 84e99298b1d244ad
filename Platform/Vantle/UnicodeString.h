#pragma once

#include <bitset>
#include <concepts>
#include <string>
#include <string_view>
#include <type_traits>

namespace Vtl {

// Texts are UTF-16. Compared with < and ==, they are ordered by their code units, case-sensitive.
using CUnicodeString = std::u16string;

// Numbers and enumeration values are written in decimal, flags as "true" and "false".
CUnicodeString UnicodeStr(int value);
CUnicodeString UnicodeStr(std::same_as<bool> auto value)
{
    return value ? u"true" : u"false";
}
template<class TEnum>
requires std::is_enum_v<TEnum> CUnicodeString UnicodeStr(TEnum value)
{
    return UnicodeStr(static_cast<int>(value));
}

// False, with the value left alone, unless the whole text is a decimal number within int ("-12")
// or one of "true", "1", "false", "0" in any letter case.
bool ParseInt(const CUnicodeString& text, int& value);
bool ParseBool(const CUnicodeString& text, bool& value);

// Ignores the case of A to Z only: meant for names of settings and options.
bool IsEqualNoCase(const CUnicodeString& a, const CUnicodeString& b);

// Any white space of Unicode, line ends and no-break spaces included.
bool IsSpace(char16_t character);

// What isn't well-formed becomes U+FFFD: each bad byte, each surrogate without its other half.
CUnicodeString FromUtf8(std::string_view text);
std::string ToUtf8(const CUnicodeString& text);

// A set of characters from U+0000 to U+FFFF with the fastest possible question. It takes 8 KB: pass it by reference.
class CUnicodeSet {
public:
    CUnicodeSet() = default;
    explicit CUnicodeSet(const CUnicodeString& characters);

    bool IsEmpty() const { return characters.none(); }
    bool Has(char16_t character) const { return characters[character]; }
    bool HasAll(const CUnicodeString& text) const; // true for an empty text
    bool HasAny(const CUnicodeString& text) const;

    void Add(char16_t character) { characters.set(character); }
    CUnicodeSet& operator|=(const CUnicodeSet& other)
    {
        characters |= other.characters;
        return *this;
    }
    CUnicodeSet& operator&=(const CUnicodeSet& other)
    {
        characters &= other.characters;
        return *this;
    }

private:
    std::bitset<65536> characters;
};

}
