#pragma once

#include "Platform/Document/ObjectsExtraction.h"
#include "Shadows/Context/RegionObjects.h"
#include "Shadows/TextKernel/TextKernelExtractor.h"

namespace Velmora {

// How words make lines as long as nobody knows what on the page is text.
CLinesParams GetLinesParamsForShadows(int languageGroup);

// The lines of a region, without those that are hardly text, and the height of a typical one. If the lines don't tell
// it, the words of the page do.
CTextKernelLines BuildRegionLines(
    const CRegionObjects& objects, const Image::IRegion& region, const Corvaine::IPageObjects& page);

}
