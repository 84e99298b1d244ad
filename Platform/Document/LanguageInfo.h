#pragma once

#include "Platform/Vantle/Object.h"

#include <string>
#include <vector>

namespace Corvaine {

enum TTextType { TT_Image = 0, TT_ImageWithText = 1, TT_Source = 2 };

class ILanguageInfo : public virtual Vtl::IObject {
public:
    std::vector<std::string> Languages; // ICU names: "en", "sr-Latn"; may be empty
    int TextType = TT_Image;
    bool IsSpecialText = false;   // see the table of answers
    int GetLanguageGroup() const; // -1 to 13
    void CopyFrom(const Vtl::IObject& other) override;
};

}
