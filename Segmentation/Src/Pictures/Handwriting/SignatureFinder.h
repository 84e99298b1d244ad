#pragma once

#include "Pictures/Handwriting/HandwrittenText.h"
#include "Platform/Vantle/Rational.h"

namespace Velmora {

// Where signatures are looked for, and what the print of the page is like.
struct CSignatureSearch {
    CSRect Rect;                          // only what lies wholly in it
    const Image::IRegion& ExcludedRegion; // nothing that lies wholly in it
    Vtl::rational InkDensity;             // the share of black pixels in the words of the page
    int TextHeight = 0;                   // in pixels
};

// Signatures are taller than print, and their ink is sparser. Where too many things look like one, there is none.
CHandwrittenTexts FindSignatures(const CPageContent& content, const CSignatureSearch& search);

}
