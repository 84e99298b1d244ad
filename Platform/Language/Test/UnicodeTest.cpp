/*
 * Checks the translation of names into characters, the refusal of misspelt names, and samples from
 * each category set.
 */
#include "Platform/Language/Unicode.h"

#include "Platform/Language/LettersSets.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

TEST(Unicode, CreateStringFromNames)
{
    // Similar names sit side by side: a hyphen and the dash --, the Cyrillic _i and the Latin i, a
    // lone 0 and a code starting with 0x.
    const struct {
        const char* names;
        const char16_t* characters;
    } cases[] = {
        {"", u""},
        {"  ", u""},
        {"O ", u"O"},
        {" a  b", u"ab"},
        {"- -- _ _i i", u"-–_іi"},
        {"blt white_left-pointing_triangle tet", u"•◁ט"},
        {"0x3001 0 x 0xff09", u"、0x）"},
        {"_\xC0 _\xDF _\xE0 _\xFF", u"АЯая"},
    };
    for (const auto& [names, characters] : cases)
        EXPECT_EQ(Unicode::CreateStringFromNames(names), characters) << names;
}

TEST(Unicode, MisspeltNames)
{
    // Most names miss a rule by little: a digit too few or too many, or the byte just before 0xC0
    // or just after ~. "a b" fails because GetSymbol doesn't split at spaces.
    for (const char* name : {"", "black-star", "0x123", "0x12345", "0x12G4", "_a", "_\xBF", "\xC0", "\x7F", "a b"})
        EXPECT_EQ(ThrownError([&] { Unicode::GetSymbol(name); }), "InternalError") << name;
}

TEST(LettersSets, Categories)
{
    using namespace Glossaro::LettersSets;
    const struct {
        const char* what;
        const Vtl::CUnicodeSet& set;
        Vtl::CUnicodeString inside, outside;
    } cases[] = {
        {"letters", Unicode::GetLetters(), u"aZßЯאʰ漢ª", u"1Ⅷ_ \u0301"},
        {"decimal numerals", DecimalNumerals, u"09٣０", u"²Ⅷ½a"},
        {"letter numerals", LetterNumerals, u"Ⅷⅷ〇", u"VI1"},
        {"other numerals", OtherNumerals, u"²½①", u"2Ⅷ"},
        {"punctuation", Punctuation, u".-–«_、", u"+$a "},
        {"spaces", SpaceSeparators, u" \u00A0\u3000", u"\t\n"},
        {"currencies", CurrencySymbols, u"$€£", u"%E"},
    };
    for (const auto& [what, set, inside, outside] : cases) {
        EXPECT_TRUE(set.HasAll(inside)) << what;
        EXPECT_FALSE(set.HasAny(outside)) << what;
    }
}
