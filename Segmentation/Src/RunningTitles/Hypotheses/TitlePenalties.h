#pragma once

#include "RunningTitles/Hypotheses/RunningTitleHypothesis.h"
#include "RunningTitles/Hypotheses/RunningTitlesArea.h"

#include <span>

// What speaks against headers and footers: all that makes them look like a part of the body. Each lowers their
// qualities.

namespace Velmora {

// Gaps beside a title that go on between the columns of the body.
void PenalizeByWhiteChannels(std::span<const CRunningTitleHypotheses> lists, const CRunningTitlesArea& area);
// Drawings and the like around a title, or in it.
void PenalizeBySurroundingWords(const CRunningTitleHypotheses& titles, const CRunningTitlesArea& area);
// Tables and boxes around a title, and long vertical rules between titles.
void PenalizeByTablesAndBoxes(const CRunningTitleHypotheses& titles, const CRunningTitlesArea& area);

}
