/*
 * Finds the letters and the group of a language with the help of ICU. Letters come from the
 * alphabet on record or else from the script; the group comes from the script, with Vietnamese as
 * an exception. CombineLanguageGroups then folds the groups of several languages into one.
 */
#include "Platform/Language/Languages.h"

#include "Platform/Language/LanguageGroup.h"
#include "Platform/Language/Src/IcuSet.h"
#include "Platform/Language/Unicode.h"

#include <algorithm>
#include <string>
#include <unicode/uchar.h>
#include <unicode/uloc.h>
#include <unicode/ulocdata.h>

namespace Glossaro {

namespace {

// Four letters, such as "Latn"; empty: unknown.
std::string scriptOf(const std::string& language)
{
    if (language.empty() || language == "und")
        return {}; // ICU would take it for English
    char tags[ULOC_FULLNAME_CAPACITY] = "", script[ULOC_SCRIPT_CAPACITY] = "";
    UErrorCode status = U_ZERO_ERROR;
    uloc_addLikelySubtags(language.c_str(), tags, std::size(tags), &status);
    // ICU functions do nothing once the status is a failure, so one check at the end covers both
    // calls. For example, "sr" is completed to Serbian in Cyrillic and gives "Cyrl".
    uloc_getScript(tags, script, std::size(script), &status);
    return U_SUCCESS(status) ? script : "";
}

// Null: there are no data on the language.
CIcuSet openAlphabet(const char* language)
{
    UErrorCode status = U_ZERO_ERROR;
    const std::unique_ptr<ULocaleData, decltype(&ulocdata_close)> data(
        ulocdata_open(language, &status), ulocdata_close);
    if (U_FAILURE(status) || status == U_USING_DEFAULT_WARNING)
        return nullptr; // the data would be those of the machine's own language
    // The set is a new one that the caller owns, so it outlives the locale data closed on return.
    return CIcuSet(ulocdata_getExemplarSet(data.get(), nullptr, USET_ADD_CASE_MAPPINGS, ULOCDATA_ES_STANDARD, &status));
}

// An unknown script gives an empty set, which CreateLanguageLetters turns into all letters.
CIcuSet openScript(const std::string& script)
{
    CIcuSet set(uset_openEmpty());
    UErrorCode status = U_ZERO_ERROR;
    uset_applyIntPropertyValue(set.get(), UCHAR_SCRIPT, u_getPropertyValueEnum(UCHAR_SCRIPT, script.c_str()), &status);
    return set;
}

}

Vtl::CUnicodeSet CreateLanguageLetters(const char* language)
{
    CIcuSet characters = openAlphabet(language);
    if (characters == nullptr || uset_isEmpty(characters.get()))
        characters = openScript(scriptOf(language));
    Vtl::CUnicodeSet letters = ToUnicodeSet(characters);
    // Alphabets and scripts may also hold marks, signs or digits.
    letters &= Unicode::GetLetters();
    return letters.IsEmpty() ? Unicode::GetLetters() : letters;
}

int GetLanguageGroup(const char* language)
{
    static const struct {
        std::string_view script;
        TLanguageGroup group;
    } groups[] = {
        {"", LG_Unknown},
        {"Latn", LG_Latin},
        {"Cyrl", LG_Cyrillic},
        {"Grek", LG_Greek},
        {"Armn", LG_Armenian},
        {"Jpan", LG_Japanese},
        {"Hans", LG_Chinese},
        {"Hant", LG_Chinese},
        {"Kore", LG_Korean},
        {"Thai", LG_Thai},
        {"Hebr", LG_Hebrew},
        {"Arab", LG_Arabic},
        {"Geor", LG_Georgian},
        {"Mymr", LG_Burmese},
    };
    const std::string_view name = language;
    const std::string script = scriptOf(language);
    // Vietnamese shares its script with the other Latin languages, so the language part of the
    // name decides: "vi_VN" is cut to "vi".
    if (script == "Latn" && name.substr(0, name.find_first_of("-_")) == "vi")
        return LG_Vietnamese;
    const auto found = std::ranges::find(groups, script, [](const auto& known) { return known.script; });
    return found != std::end(groups) ? found->group : LG_Universal;
}

int CombineLanguageGroups(int a, int b)
{
    if (a == b || b == LG_Unknown)
        return a;
    if (a == LG_Unknown)
        return b;
    if (a == LG_Latin || b == LG_Latin)
        return std::max(a, b); // the other one
    // Between two hieroglyphic groups the first wins, so the order of folding matters: Korean with
    // Japanese stays Korean. Other mixtures become LG_Universal and remain so.
    return IsHieroglyphicLanguageGroup(a) && IsHieroglyphicLanguageGroup(b) ? a : LG_Universal;
}

}
