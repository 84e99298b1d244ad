#pragma once

#include "RunningTitles/Hypotheses/RunningTitleHypothesis.h"
#include "RunningTitles/Hypotheses/RunningTitlesArea.h"

namespace Velmora {

struct CHeadersAndFooters {
    CRunningTitleHypotheses Headers; // by top
    CRunningTitleHypotheses Footers; // by bottom, the lowest first
};

CHeadersAndFooters FindHeadersAndFooters(const CRunningTitlesArea& area);

}
