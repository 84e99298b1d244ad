#pragma once

#include "CompoundPage/SplitJudges/PageSplitClassificationTools.h"

namespace Velmora::SplitFeatures {

// Whether a horizontal split runs along a blank to be filled in: a rule that has a line of text close below, or
// continues one to the side.
bool RunsAlongBlank(const CJudgedArea& area, const CPageSimpleSplit& split);

}
