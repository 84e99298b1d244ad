#pragma once

#include "Platform/Objects/WordFragment.h"
#include "Text/Paragraphs/ParagraphDocumentModelObject.h"

namespace Velmora {

enum class TBusinessObjectKind {
    Signature,
    Requisites, // a letterhead, an address, the details of a bank
    Seal,
    SignatureWithSeal,
    Other
};

// What stands around the text of a letter and is more than text.
struct CBusinessObject {
    CSRect Rect;
    TBusinessObjectKind Kind = TBusinessObjectKind::Other;
    CQuality Confidence = {}; // how surely it is one
    // Those that are known to be its ink. They live with the page.
    Vtl::CHashTable<const CWordFragment*> Words = {};
};
using CBusinessObjects = Vtl::CArray<CBusinessObject>;

inline bool HasSignature(const CBusinessObjects& objects)
{
    return std::ranges::find(objects, TBusinessObjectKind::Signature, &CBusinessObject::Kind) != objects.end();
}
long long GetUnitedArea(const CBusinessObjects& objects); // what several cover counts once

// Joins the pieces of objects that were found several times or in parts. Weak paragraphs that lie on an object are its
// ink, and those in requisites their text: they move into it. Afterwards no object lies within another; the largest
// comes first. The line height is that of the body.
void ConsolidateBusinessObjects(CBusinessObjects& objects, CParagraphs& paragraphs, int lineHeight);

}
