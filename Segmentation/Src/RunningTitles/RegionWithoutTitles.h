#pragma once

#include "RunningTitles/Hypotheses/RunningTitlesArea.h"
#include "RunningTitles/ReadTitle.h"
#include "Toolset/Src/Images/Regions.h"

namespace Velmora {

// The region of the area without these titles, and without what lies between them and the edges of the page. Either
// list may be empty.
CRegionPtr BuildRegionWithoutHeadersAndFooters(
    const CRunningTitlesArea& area, const CReadTitles& headers, const CReadTitles& footers);
CRegionPtr BuildRegionWithoutSideTitles(
    const CRunningTitlesArea& area, const CReadTitles& left, const CReadTitles& right);

}
