#pragma once

#include "Context/DocumentModelContext.h"
#include "Lines/DropCapDocumentModelObject.h"
#include "Lines/LineDocumentModelObject.h"
#include "Lines/LinesExtractor.h"
#include "Pictures/SealSignatureDocumentModelObject.h"
#include "Platform/Document/ObjectsExtraction.h"

#include <optional>

namespace Velmora {

// What the page was signed and stamped with, each with its ink.
using CSealsAndSignatures = Vtl::CArray<Vtl::CPtr<CSealSignatureDocumentModelObject>>;

// Signatures don't count.
bool IsInsideSeal(const CSRect& rect, const CSealsAndSignatures& seals);

// The print of a page, or of a part of it. Both arrays are ordered by bottom.
struct CRequisitesPrint {
    CLines Lines;
    Vtl::CArray<const CBlackSeparator*> Rules; // horizontal ones that underline nothing
};

// What the search for requisites goes by. The objects belong to the page, but for the lines.
struct CRequisitesPage {
    const CDocumentModelContext& Context; // lent
    Vtl::CPtr<const CLineFragments> AllLines;
    CRequisitesPrint Print; // of the analysed region; short and doubtful lines are left out
    int TextHeight = -1;    // the unit of all limits, in pixels; -1: there is no text to tell it by
};

CRequisitesPage ReadRequisitesPage(const CDocumentModelContext& context);

// The middle of the highest white strip, if it is high enough and a seal stands right above it: there the requisites
// end.
std::optional<int> FindRequisitesEnd(const CRequisitesPage& page, const CSealsAndSignatures& seals);

// The lines of a part of the region, without the ink of seals and signatures and what is hard to read under it.
CExtractedLines ExtractLinesBesideSeals(
    const CRequisitesPage& page, const Image::IRegion& region, const CSealsAndSignatures& seals);

}
