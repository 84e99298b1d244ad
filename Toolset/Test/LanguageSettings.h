#pragma once

#include "Platform/Document/PageObjects.h"

namespace Test {

// The settings of a page in one language; "" is none:
//     IPageObjects::Create(DrawPage({"AAA BB"}), InLanguage("ar"))
inline Corvaine::CPageSettings InLanguage(const std::string& language, int textType = Corvaine::TT_Image)
{
    const Vtl::CPtr<Corvaine::ILanguageInfo> info = new Corvaine::ILanguageInfo;
    if (!language.empty())
        info->Languages.push_back(language);
    info->TextType = textType;
    return {.LanguageInfo = info};
}

}
