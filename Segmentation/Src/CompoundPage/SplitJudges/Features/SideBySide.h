#pragma once

#include "CompoundPage/SplitJudges/PageSplitClassificationTools.h"

// What tells two tables side by side, or a table and the text beside it, from the columns of one table. Each for a
// vertical cut down the gap between them, or a horizontal one at the line that ends the gap.

namespace Velmora::SplitFeatures {

// Columns of a table share their base lines; a text beside the table has its own. The share of rows of both that are on
// no level with the other side, from 0 to 1. 0 also where no text stands beside a table: two tables have rows that may
// well be level, and one that slants has rows that aren't.
double GetUnlevelShare(const CJudgedArea& area, const CPageSimpleSplit& split);
// The rules as wide as the text on their side of the gap, on the side that has fewer. 0: one runs on across the gap,
// other than above all text.
int CountRulesOnBothSides(const CJudgedArea& area, const CPageSimpleSplit& split);

}
