#pragma once

#include "CompoundPage/SplitJudges/PageSplitClassificationTools.h"

namespace Velmora::SplitFeatures {

// Columns of a table share their base lines; a text beside the table has its own. The share of rows of both that are on
// no level with the other side, from 0 to 1, for a vertical cut between them or a horizontal one at the line that ends
// the gap between them. 0 also where no text stands beside a table.
double GetUnlevelShare(const CJudgedArea& area, const CPageSimpleSplit& split);

}
