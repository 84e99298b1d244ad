#pragma once

#include "Context/DocumentModelContext.h"
#include "Toolset/Src/Images/Regions.h"

namespace Velmora {

// The connected areas of the context's region that certainly belong to pictures, the largest first: ink too large for
// letters, and the specks of halftones where they are dense. Text and dark page edges are left out.
Vtl::CArray<CRegionPtr> FindPictureSeeds(const CDocumentModelContext& context);

// Whether the place holds text rather than a picture. That of a region is also shown to the picture classifier, if the
// words leave a doubt.
bool IsTextPlace(const CDocumentModelContext& context, const CSRect& rect);
bool IsTextPlace(const CDocumentModelContext& context, const Image::IRegion& region);

}
