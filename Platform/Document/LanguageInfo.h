#pragma once

#include "Platform/Vantle/Object.h"

#include <string>
#include <vector>

namespace Corvaine {

enum TTextType {
    TT_Image = 0,         // an image: a scan, a photo
    TT_ImageWithText = 1, // an image with a hidden text layer
    TT_Source = 2         // a document with its own text, pictures and drawings; all of it is in the page content
};

// What the host knows of the text on a page or in a block before any of it is read.
class ILanguageInfo : public virtual Vtl::IObject {
public:
    std::vector<std::string> Languages; // named as in ICU: "en", "sr-Latn"; may be empty
    int TextType = TT_Image;
    // The page isn't laid out like print: white gaps and page borders say little about it. Never so on images.
    bool IsSpecialText = false;

    // The Glossaro::TLanguageGroup of all languages together; -1, a normal value, when there are none.
    int GetLanguageGroup() const;

    void CopyFrom(const Vtl::IObject& other) override;
};

}
