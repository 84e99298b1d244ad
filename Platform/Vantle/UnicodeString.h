#pragma once

#include <bitset>
#include <concepts>
#include <string>
#include <string_view>
#include <type_traits>

namespace Vtl {

using CUnicodeString = std::u16string; // 16-bit code units

CUnicodeString UnicodeStr(int value); // decimal
CUnicodeString UnicodeStr(std::same_as<bool> auto value)
{
    return value ? u"true" : u"false";
}
template<class TEnum>
requires std::is_enum_v<TEnum> CUnicodeString UnicodeStr(TEnum value)
{
    return UnicodeStr(static_cast<int>(value));
}

bool ParseInt(const CUnicodeString& text, int& value); // false: value unchanged
bool ParseBool(const CUnicodeString& text, bool& value);
bool IsEqualNoCase(const CUnicodeString& a, const CUnicodeString& b);
bool IsSpace(char16_t character);
CUnicodeString FromUtf8(std::string_view text); // bad bytes become U+FFFD
std::string ToUtf8(const CUnicodeString& text);

class CUnicodeSet { // characters U+0000 to U+FFFF; 8 KB, so pass it by reference
public:
    CUnicodeSet() = default; // empty
    explicit CUnicodeSet(const CUnicodeString& characters);
    void Add(char16_t character) { characters.set(character); }
    bool Has(char16_t character) const { return characters[character]; }
    bool HasAll(const CUnicodeString& text) const; // true for an empty text
    bool HasAny(const CUnicodeString& text) const;
    bool IsEmpty() const { return characters.none(); }
    CUnicodeSet& operator|=(const CUnicodeSet& other)
    {
        characters |= other.characters;
        return *this;
    }

private:
    std::bitset<65536> characters;
};

}
