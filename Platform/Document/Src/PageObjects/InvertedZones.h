#pragma once

#include "Platform/Document/Src/PageObjects/Components.h"
#include "Platform/Document/Src/PageObjects/Words.h"
#include "Platform/Objects/Zones.h"

namespace Velmora::PageObjects {

// Dark areas with light text, and the light ink in them.
struct CInvertedInk {
    Vtl::CArray<Vtl::CPtr<CInvertedZone>> Zones;
    Vtl::CArray<bool>
        IsGround; // for each piece of the page's ink: whether it's a zone's ground, or seen through a light letter
    COwnedInk Ink;
    Vtl::CArray<Vtl::CPtr<CRasterComponent>> Components; // the owners of the light ink
    CFoundWords Words;
};

CInvertedInk FindInvertedInk(const CPage& page, const CPageInk& ink);

}
