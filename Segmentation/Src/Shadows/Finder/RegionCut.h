#pragma once

#include "Shadows/Finder/ShadowSearch.h"
#include "Toolset/Src/Geometry/Sides.h"
#include "Toolset/Src/Images/Regions.h"

namespace Velmora {

// Where text and shadow interlock along the left or right side, no rectangle parts them. This is the part of the
// rectangle on the text's side of a line that winds between both, within the region.
CRegionPtr CutRegionBesideText(const CShadowSearch& search, const Image::IRegion& region, const CPageContent& content,
    TSide side, const CSRect& rect);

}
