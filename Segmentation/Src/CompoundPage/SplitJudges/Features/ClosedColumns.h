#pragma once

#include "CompoundPage/SplitJudges/PageSplitClassificationTools.h"

namespace Velmora::SplitFeatures {

// A text between two tables with the same columns is easily taken for rows of one, but none of these has a line that
// runs across all columns. 0: no such text begins or ends at this horizontal cut; else the number of gaps between the
// columns on its other side.
int CountClosedColumns(const CJudgedArea& area, const CPageSimpleSplit& split);

}
