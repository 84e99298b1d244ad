#pragma once

#include "CompoundPage/Areas/PageArea.h"
#include "Rxyc/RxycCoverage.h"

namespace Velmora {

// Pictures of a source document, together with those that they touch. What stands on them has a layout of its own.

// Whether the area, a part of the page, lies wholly in one of the page's.
bool LiesInPictureWordRegion(const CPageArea& area);
// Those in the area that are made of large pictures whose borders cut through little; none on a page without text.
CRegions FindPictureWordRegions(const CPageArea& area, const CRxycCoverage& coverage);

}
