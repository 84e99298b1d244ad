#pragma once

#include "Platform/Vantle/HashTable.h"
#include "RunningTitles/Hypotheses/RunningTitleHypothesis.h"
#include "RunningTitles/Hypotheses/RunningTitlesArea.h"

namespace Velmora {

// Lines that belong to a header or footer; each to one only.
using CUsedLines = Vtl::CHashTable<const CLineFragment*>;

// The lines between which and the page's upper or lower side there is nothing, each with those that continue it.
CRunningTitleHypotheses FindTitlesAtBorder(TSide side, const CRunningTitlesArea& area, CUsedLines& usedLines);

}
