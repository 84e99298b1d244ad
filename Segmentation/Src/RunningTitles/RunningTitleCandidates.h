#pragma once

#include "Context/DocumentModelContext.h"
#include "RunningTitles/Hypotheses/RunningTitlesArea.h"
#include "RunningTitles/ReadTitle.h"

#include <array>

namespace Velmora {

using CRunningTitlesBySide = std::array<CReadTitles, 4>; // by TSide

// The region of the context, with its lines that are likely enough to be text.
CRunningTitlesArea CreateRunningTitlesArea(const CDocumentModelContext& context);

// Reads what the finders propose, and keeps the good ones. Those of one side are ordered by their sides that lie
// towards the edge of the page, in ascending order. If there are too many at one side, none of them is a title.
CRunningTitlesBySide FindRunningTitles(const CDocumentModelContext& context, const CRunningTitlesArea& area);

}
