#pragma once

#include "RunningTitles/Hypotheses/RunningTitlesArea.h"
#include "RunningTitles/RunningTitleMeasures.h"
#include "Toolset/Src/Images/Regions.h"

namespace Velmora {

// The region of the area without headers and footers, which have been read, and without what lies between them and the
// edges of the page. Either list may be empty.
CRegionPtr BuildRegionWithoutHeadersAndFooters(
    const CRunningTitlesArea& area, const CRunningTitleHypotheses& headers, const CRunningTitleHypotheses& footers);

}
