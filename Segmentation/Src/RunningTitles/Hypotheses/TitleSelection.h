#pragma once

#include "RunningTitles/Hypotheses/TitleSeeds.h"

// Which headers and footers stay. All titles of a list are of one side; lines of those that go may be used by others,
// and count as body again.

namespace Velmora {

void RemoveWeakTitles(CRunningTitleHypotheses& titles, const CRunningTitlesArea& area, CUsedLines& usedLines);
// Labels with a rule beside them to write on.
void RemoveFormFields(CRunningTitleHypotheses& titles, const CRunningTitlesArea& area, CUsedLines& usedLines);
// Those nearer to the side of the page come first, and those behind them that say no more go.
void OrderAndSuppress(CRunningTitleHypotheses& titles, const CRunningTitlesArea& area);

}
