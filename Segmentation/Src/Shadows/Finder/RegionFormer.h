#pragma once

#include "Shadows/Finder/ShadowSearch.h"
#include "Toolset/Src/Images/Regions.h"

namespace Velmora {

// What is left of the page.
struct CPageWithoutShadows {
    CSRect Rect;       // the page's objects lie in it
    CRegionPtr Region; // the same with a margin; on one side it may run along the text
};

// The rectangle that the search keeps grows to where it parts the fewest objects. The region is that being analysed.
CPageWithoutShadows FormPageWithoutShadows(
    const CShadowSearch& search, const Image::IRegion& region, const CPageContent& content);

}
