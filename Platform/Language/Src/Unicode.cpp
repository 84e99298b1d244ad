/*
 * Translates names of characters into the characters themselves. findSymbol tries the table, then
 * the hexadecimal form, the Cyrillic byte and plain ASCII; the public functions apply it to one
 * name or to a list separated by spaces. One wrong name makes the whole list fail.
 */
#include "Platform/Language/Unicode.h"

#include "Platform/Vantle/Errors.h"

#include <algorithm>
#include <charconv>

namespace Unicode {

namespace {

// A constant needs no initialisation at run time, so static initialisers elsewhere can rely on it.
constexpr struct {
    std::string_view name;
    char16_t character;
} symbols[] = {
    {"blt", u'\u2022'},
    {"blt1", u'\u25CF'},
    {"black_star", u'\u2605'},
    {"white_star", u'\u2606'},
    {"diamonds", u'\u2666'},
    {"black_diamond_minus_white_x", u'\u2756'},
    {"lozenge", u'\u25CA'},
    {"white_bullet", u'\u25E6'},
    {"bullseye", u'\u25CE'},
    {"white_square", u'\u25A1'},
    {"black_square", u'\u25A0'},
    {"check_mark", u'\u2713'},
    {"white_right-pointing_triangle", u'\u25B7'},
    {"black_right-pointing_triangle", u'\u25B6'},
    {"white_up-pointing_triangle", u'\u25B3'},
    {"black_up-pointing_triangle", u'\u25B2'},
    {"white_down-pointing_triangle", u'\u25BD'},
    {"black_down-pointing_triangle", u'\u25BC'},
    {"white_left-pointing_triangle", u'\u25C1'},
    {"black_left-pointing_triangle", u'\u25C0'},
    {"dag", u'\u2020'},
    {"ddag", u'\u2021'},
    {"pm", u'\u00B1'},
    {"--", u'\u2013'},
    {"alef", u'\u05D0'},
    {"bet", u'\u05D1'},
    {"gimel", u'\u05D2'},
    {"dalet", u'\u05D3'},
    {"he", u'\u05D4'},
    {"vav", u'\u05D5'},
    {"zayin", u'\u05D6'},
    {"het", u'\u05D7'},
    {"tet", u'\u05D8'},
    {"_I", u'\u0406'}, // the Cyrillic look-alikes
    {"_i", u'\u0456'},
};

char16_t findSymbol(std::string_view name)
{
    const auto symbol = std::ranges::find(symbols, name, [](const auto& known) { return known.name; });
    if (symbol != std::end(symbols))
        return symbol->character;

    // Any other length falls through to the last check and fails there, as 0x123 does.
    if (name.size() == 6 && name.starts_with("0x")) {
        unsigned short code = 0;
        const auto result = std::from_chars(name.begin() + 2, name.end(), code, 16);
        // from_chars stops at the first character that is no hexadecimal digit, so 0x12G4 parses
        // as 0x12 and is caught here.
        Vtl::CheckInternal(result.ptr == name.end());
        return code;
    }
    constexpr unsigned char firstLetterInWindows1251 = 0xC0;
    // Without the cast a byte from 0x80 on could be negative where char is signed.
    if (name.size() == 2 && name[0] == '_' && static_cast<unsigned char>(name[1]) >= firstLetterInWindows1251)
        return static_cast<char16_t>(u'\u0410' + static_cast<unsigned char>(name[1]) - firstLetterInWindows1251);

    // The size is tested first, so an empty name is never indexed.
    Vtl::CheckInternal(name.size() == 1 && '!' <= name[0] && name[0] <= '~');
    return static_cast<char16_t>(name[0]);
}

}

char16_t GetSymbol(const char* name)
{
    return findSymbol(name);
}

Vtl::CUnicodeString CreateStringFromNames(const char* names)
{
    Vtl::CUnicodeString result;
    std::string_view rest = names;
    for (;;) {
        // With nothing but spaces left the search gives npos, which min turns into the whole rest.
        rest.remove_prefix(std::min(rest.find_first_not_of(' '), rest.size()));
        if (rest.empty())
            return result;
        const std::string_view name = rest.substr(0, rest.find(' '));
        result += findSymbol(name);
        rest.remove_prefix(name.size());
    }
}

// As a set, the result keeps neither the order of the names nor repetitions.
Vtl::CUnicodeSet CreateSetFromNames(const char* names)
{
    return Vtl::CUnicodeSet(CreateStringFromNames(names));
}

}
