#pragma once

#include "CompoundPage/SplitJudges/PageSplitClassificationTools.h"

namespace Velmora::SplitFeatures {

// A text between two tables with the same columns is easily taken for rows of one, but none of these has a line that
// runs across all columns. 0: no such text begins or ends at this horizontal cut; else the number of gaps between the
// columns on its other side.
int CountClosedColumns(const CJudgedArea& area, const CPageSimpleSplit& split);

// Rows of one table stand in the same columns above and below a heading. This takes the line below the cut for one, and
// counts the columns, on the side that has fewer, without any on the other side that has an edge in the same place. 0
// also where a side has but one column; a heading with nothing below ends all columns above it.
int CountUnalignedColumns(const CJudgedArea& area, const CPageSimpleSplit& split);

}
