#pragma once

#include "Lines/LineDocumentModelObject.h"
#include "Toolset/Test/PlacedWords.h"

namespace Test {

// Calculated; its range is all rows of the words, unless one is given.
inline Vtl::CPtr<Velmora::CLineDocumentModelObject> PlaceLine(const Corvaine::IPageObjects& page,
    const Velmora::CLineDocumentModelObject::CFragments& words, CSInterval range = {0, INT16_MAX})
{
    const auto line = Velmora::CLineDocumentModelObject::Create(&page);
    line->SetVertRange(range.start, range.end);
    for (const auto& word : words)
        line->AddFragment(word);
    line->Calculate();
    return line;
}

}
