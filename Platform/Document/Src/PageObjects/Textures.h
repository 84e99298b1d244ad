#pragma once

#include "Platform/Document/Src/PageObjects/Page.h"
#include "Platform/Objects/Zones.h"

namespace Velmora::PageObjects {

// Finds large areas with many specks everywhere: halftone, patterned ground, dirt.
Vtl::CArray<Vtl::CPtr<CTextureArea>> FindTextures(const CPage& page, const CComponents& components);

}
