#pragma once

namespace Glossaro {

// Languages whose texts are treated alike, mostly those of one script. Passed as int.
enum TLanguageGroup {
    LG_Unknown = -1,
    LG_Latin,
    LG_Cyrillic,
    LG_Greek,
    LG_Armenian,
    LG_Japanese,
    LG_Chinese,
    LG_Korean,
    LG_Thai,
    LG_Hebrew,
    LG_Arabic,
    LG_Vietnamese,
    LG_Georgian,
    LG_Burmese,
    LG_Universal // any other script, or several
};

// All answer false for LG_Unknown; what is no group at all is an internal error.

// Chinese, Japanese, Korean.
bool IsHieroglyphicLanguageGroup(int group);
// Written from right to left.
bool IsRtlScript(int group);
// With many accents above and below the line.
bool IsRichDiacriticsLanguageGroup(int group);
// Quality of text is measured by thresholds of its own.
bool IsSpecialLanguageGroup(int group);
// Neither recognised nor searched for handwriting.
bool IsHardToReadLanguageGroup(int group);

}
