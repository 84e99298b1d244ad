/*
 * Checks which letters belong to a language, which group it falls into and how groups combine,
 * with tables of languages that take different ways through the code. The last test runs all the
 * group questions over the edges of the valid range.
 */
#include "Platform/Language/Languages.h"

#include "Platform/Language/LanguageGroup.h"
#include "Platform/Language/Unicode.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

using namespace Glossaro;

TEST(Languages, Letters)
{
    // All of inside must be in the set and nothing of outside. The outside letters are near
    // misses: French and Spanish ones for German, Ukrainian and Belarusian ones for Russian.
    // Hungarian has dzs as one entry of its alphabet, which must arrive as d, z and s.
    const struct {
        const char *what, *language;
        Vtl::CUnicodeString inside, outside;
    } cases[] = {
        {"plain letters in both cases", "en", u"azAZ", u"äß1.'я"},
        {"letters of their own", "de", u"azÄäß", u"éñ"},
        {"another script", "ru", u"аяёЁ", u"aіў"},
        {"the script is named", "sr-Latn", u"čž", u"ч"},
        {"letters that are written as several", "hu", u"dzsőű", u"ř"},
        {"no alphabet on record: the script's", "la", u"azé", u"яא1"},
        {"an empty alphabet on record: the script's", "mn-Mong", u"ᠠᠮ", u"aя"},
        {"unknown: all letters", "xx", u"aяא漢", u"1."},
        {"none: all letters", "", u"aяא漢", u"1."},
    };
    for (const auto& [what, language, inside, outside] : cases) {
        const Vtl::CUnicodeSet letters = CreateLanguageLetters(language);
        EXPECT_TRUE(letters.HasAll(inside)) << what;
        EXPECT_FALSE(letters.HasAny(outside)) << what;
    }
}

TEST(Languages, Groups)
{
    // A script in the name overrides the usual one, so "sr" is Cyrillic but "sr-Latn" Latin.
    // Yiddish and Persian count by the script they are written in. Hindi has a known script
    // without a group of its own, which differs from "xx", whose script is unknown.
    const struct {
        const char* language;
        int group;
    } cases[] = {
        {"en", LG_Latin},
        {"vi", LG_Vietnamese},
        {"vi-VN", LG_Vietnamese},
        {"vi_VN", LG_Vietnamese},
        {"sr", LG_Cyrillic},
        {"sr-Latn", LG_Latin},
        {"zh", LG_Chinese},
        {"zh-Hant", LG_Chinese},
        {"ja", LG_Japanese},
        {"ko", LG_Korean},
        {"yi", LG_Hebrew},
        {"fa", LG_Arabic},
        {"hi", LG_Universal},
        {"xx", LG_Unknown},
        {"und", LG_Unknown},
        {"", LG_Unknown},
    };
    for (const auto& [language, group] : cases)
        EXPECT_EQ(GetLanguageGroup(language), group) << language;
}

TEST(Languages, CombineLanguageGroups)
{
    // Korean and Japanese appear in both orders because the first one wins there; Latin and
    // unknown give way from either side.
    const struct {
        int a, b, combined;
    } cases[] = {
        {LG_Unknown, LG_Unknown, LG_Unknown},
        {LG_Unknown, LG_Latin, LG_Latin},
        {LG_Latin, LG_Unknown, LG_Latin},
        {LG_Latin, LG_Cyrillic, LG_Cyrillic},
        {LG_Universal, LG_Latin, LG_Universal},
        {LG_Greek, LG_Greek, LG_Greek},
        {LG_Greek, LG_Cyrillic, LG_Universal},
        {LG_Korean, LG_Japanese, LG_Korean},
        {LG_Japanese, LG_Korean, LG_Japanese},
        {LG_Korean, LG_Thai, LG_Universal},
    };
    for (const auto& [a, b, combined] : cases)
        EXPECT_EQ(CombineLanguageGroups(a, b), combined) << a << " with " << b;
}

TEST(LanguageGroup, UnknownIsOrdinary)
{
    // The five functions share one signature, so a list of pointers to them will do.
    for (const auto test : {IsHieroglyphicLanguageGroup, IsRtlScript, IsRichDiacriticsLanguageGroup,
             IsSpecialLanguageGroup, IsHardToReadLanguageGroup}) {
        EXPECT_FALSE(test(LG_Unknown));
        // -2 and LG_Universal + 1 are the nearest numbers outside the range.
        EXPECT_EQ(ThrownError([&] { test(-2); }), "InternalError");
        EXPECT_EQ(ThrownError([&] { test(LG_Universal + 1); }), "InternalError");
    }
}
