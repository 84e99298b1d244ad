#pragma once

#include "Platform/Document/Src/PageObjects/DottedRows.h"
#include "Platform/Document/Src/PageObjects/InvertedZones.h"
#include "Platform/Objects/PageContent.h"

namespace Velmora::PageObjects {

// What the ink of a page turned out to be.
struct CFoundObjects {
    CFoundRules Rules;
    CFoundComponents Ink;
    CInvertedInk Inverted;
    CDottedRows DottedRows;
    Vtl::CArray<Vtl::CPtr<CTextureArea>> Textures;
    CFoundWords Words;
};

// The page's content but for gaps between columns, and for what needs a gray image.
Vtl::CPtr<CPageContent> CreateContent(const CPage& page, const CFoundObjects& found);

}
