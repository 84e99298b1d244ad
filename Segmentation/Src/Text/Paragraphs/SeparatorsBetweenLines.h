#pragma once

#include "Lines/DropCapDocumentModelObject.h"
#include "Lines/LineDocumentModelObject.h"
#include "Toolset/Src/SeparatorVariant.h"

namespace Velmora::Paragraphs {

// The horizontal rules that stand between two lines and yet don't part them: they belong to the text, as the blanks of a
// form do.
struct CSeparatorsBetweenLines {
    Vtl::CArray<CSeparatorVariant> Separators; // by top

    // Whether one of them lies in the white between two consecutive lines.
    bool HasSeparatorBetween(const CLineDocumentModelObject& above, const CLineDocumentModelObject& below) const;
};

}
