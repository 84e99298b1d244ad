#pragma once

#include "BusinessPages/BusinessLetter/BusinessObject.h"
#include "Context/DocumentModelContext.h"
#include "TextColumns/TextColumnDocumentModelObject.h"

namespace Velmora {

// A page read as a letter: running text, with addresses, dates, seals and signatures around it.
struct CLetter {
    const CDocumentModelContext& Context; // lent
    int LineHeight, InkDensity;           // as in CLetterBody
    CTextColumns Body;                    // by top; at least one
    CParagraphs Paragraphs;               // outside the body
    CBusinessObjects Objects;

    const CPageContent& GetContent() const { return *Context.PageObjects->GetContent(); }
};

}
