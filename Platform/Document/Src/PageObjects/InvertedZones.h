#pragma once

#include "Platform/Document/Src/PageObjects/Components.h"
#include "Platform/Document/Src/PageObjects/Words.h"
#include "Platform/Objects/Zones.h"

namespace Velmora::PageObjects {

// Dark areas with light text, and the light ink in them.
struct CInvertedInk {
    Vtl::CArray<Vtl::CPtr<CInvertedZone>> Zones;
    COwnedInk Ink;
    Vtl::CArray<Vtl::CPtr<CRasterComponent>> Components; // the owners of the light ink
    CFoundWords Words;

    // For each piece of the page's ink whether it is a zone's ground, which is no word: the dark piece itself, or what
    // shows through a light letter.
    Vtl::CArray<bool> IsGround;
};

CInvertedInk FindInvertedInk(const CPage& page, const CPageInk& ink);

}
