#pragma once

#include "Platform/Document/Src/PageObjects/InkPieces.h"
#include "Platform/Document/Src/PageObjects/Page.h"

namespace Velmora::PageObjects {

// Ink that is shared out among components. They are lent.
struct COwnedInk {
    CInkRows Rows;
    Vtl::CArray<CRasterComponent*> Owners; // by position of the run; null for the markers
};

// A drawn rule. Its component is measured together with the other ink of the page.
struct CRule {
    Vtl::CPtr<CRasterComponent> Component;
    bool IsVertical = false;
    double InkedShare = 0; // of its length
};

struct CFoundRules {
    Vtl::CArray<CRule> Rules;
    COwnedInk Horizontal, Vertical; // without a common pixel
    CInkRows Rest;                  // what they leave of the page's ink
};

// Finds the rules of a page and their own ink: letters that stand on a rule or cross it keep theirs.
CFoundRules FindRules(const CPage& page, const CPageInk& ink);

}
