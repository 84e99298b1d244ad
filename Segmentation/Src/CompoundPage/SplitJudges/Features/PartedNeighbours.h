#pragma once

#include "CompoundPage/SplitJudges/PageSplitClassificationTools.h"

namespace Velmora::SplitFeatures {

// Whether a line above and one below the cut of a horizontal split look like neighbours in one text. The second one is
// stricter with doubtful lines and more lenient with others.
bool PartsNeighbourLines(const CJudgedArea& area, const CPageSimpleSplit& split);
bool SurelyPartsNeighbourLines(const CJudgedArea& area, const CPageSimpleSplit& split);

}
