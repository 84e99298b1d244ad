#pragma once

#include "Platform/Objects/LineFragment.h"
#include "Toolset/Src/DocumentModelObject.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

// The text lines of a region, broken at the separators. Never null.
Vtl::CPtr<const CLineFragments> BuildRegionLines(
    const Image::IRegion& region, const Corvaine::IPageObjects& page, const CSeparatorVariants& separators);

// Many searches cover the same text: while the cache exists, the same words and separators give the same lines.
void CreateRegionLinesCache();
void DestroyRegionLinesCache();

}
