#pragma once

#include "RunningTitles/Hypotheses/TitleSeeds.h"

// Text near headers and footers that belongs to none of them. It lowers their qualities.

namespace Velmora {

// Lines of the body close to a title on any side. The titles are all of one side of the page.
void PenalizeByNeighbourhood(
    const CRunningTitleHypotheses& titles, const CRunningTitlesArea& area, const CUsedLines& usedLines);
// Text as near to the side of the page as the title or nearer.
void PenalizeByBorderBands(
    const CRunningTitleHypotheses& titles, const CRunningTitlesArea& area, const CUsedLines& usedLines);

}
