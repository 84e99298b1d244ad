#pragma once

namespace Glossaro {

enum TLanguageGroup { // the "script code" or "language-group code"; passed as int
    LG_Unknown = -1,
    LG_Latin = 0,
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
    LG_Universal // 13
};

bool IsHieroglyphicLanguageGroup(int group);
bool IsRtlScript(int group);
bool IsRichDiacriticsLanguageGroup(int group);
bool IsSpecialLanguageGroup(int group);
bool IsHardToReadLanguageGroup(int group);

}
