#pragma once

#include "Platform/Image/Pix.h"
#include "Platform/Vantle/Array.h"
#include "Platform/Vantle/UnicodeString.h"

namespace Host {

struct CReading {
    Vtl::CUnicodeString Text; // not empty
    int Confidence = 0;       // 0 worthless, 100 certain
    Vtl::CArray<Vtl::CRect> CharacterRects = {};
};

// A text engine as the recogniser uses it. The one class, "Host.TextReader", has a module of its own, because it brings
// dozens of libraries: only a program that reads shall load them.
//
// Images show nothing but upright text, dark on white, with a margin around it.
class ITextReader : public virtual Vtl::IObject {
public:
    static constexpr int Margin = 10;            // pixels
    static constexpr float Resolution = 300;     // of lines, in dots per inch
    static constexpr float CharacterHeight = 50; // of one that stands alone, in pixels

    // Once, before anything is read. The names are those of data files in the folder, as in "eng+deu". False: unusable.
    virtual bool LoadData(const std::string& folder, const std::string& names) = 0;

    virtual Vtl::CArray<Vtl::CArray<CReading>> ReadLines(const Image::CPix& image) = 0; // of words; none is empty
    virtual Vtl::CArray<CReading> ReadCharacter(const Image::CPix& image) = 0;          // the best comes first
};

}
