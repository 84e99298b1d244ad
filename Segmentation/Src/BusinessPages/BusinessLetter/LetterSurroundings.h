#pragma once

#include "BusinessPages/BusinessLetter/Letter.h"
#include "BusinessPages/BusinessLetter/LetterBody.h"
#include "Text/Blocks/AdditionalTextBlock.h"

namespace Velmora {

// What stands outside the body of a letter.
struct CLetterSurroundings {
    CAdditionalTextBlocks TextBlocks;
    Vtl::CArray<CSRect> Boxes; // of drawings, and of what holds several lines of text
};

// The words of the business objects, and all that lies in one of requisites, are left out.
CLetterSurroundings FindLetterSurroundings(
    const CDocumentModelContext& context, const CLetterBody& body, const CBusinessObjects& objects);

CParagraphs BuildParagraphs(const CAdditionalTextBlocks& blocks, const CDocumentModelContext& context);
// Leaves those that read like the text of this letter, and don't stand beside its body.
void RemoveOtherParagraphs(CLetter& letter);

}
