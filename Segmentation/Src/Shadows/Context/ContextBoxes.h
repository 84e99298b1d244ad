#pragma once

#include "Shadows/Context/RegionObjects.h"
#include "Toolset/Src/Separators/SeparatorsBox.h"

namespace Velmora {

// The boxes in a region: rules that frame something, and what frames large drawings. No two cover each other for the
// most part, and none is as large as the page.
CSeparatorsBoxes FindContextBoxes(
    const CRegionObjects& objects, const Image::IRegion& region, const CPageContent& content, int textHeight);

}
