#pragma once

#include "CompoundPage/SplitJudges/PageSplitClassificationTools.h"

// What single separators near a simple split say of it.

namespace Velmora::SplitFeatures {

// Any simple split: the places side by side with vertical separators (or horizontal ones, as the cut runs) besides its
// own.
int CountPlacesOfParallelSeparators(const CJudgedArea& area, const CPageSimpleSplit& split);

// Horizontal splits

// A separator that the cut would break has text and the like on its narrower side, both above and below the cut.
bool BreaksDividingSeparator(const CJudgedArea& area, const CPageSimpleSplit& split);
// The groups of white gaps that the cut breaks.
int CountBrokenWhiteGaps(const CJudgedArea& area, const CPageSimpleSplit& split);
// The vertical rules that end at the cut, with no line in between, and belong to no box.
int CountRulesEndingAtCut(const CJudgedArea& area, const CPageSimpleSplit& split);

// Vertical splits

// The rules that the cut breaks, each counted by how nearly it spans all text.
double CountBrokenTextWideRules(const CJudgedArea& area, const CPageSimpleSplit& split);
// The white gaps that run beside the cut, each counted by the share of it that they accompany.
double CountParallelWhiteGaps(const CJudgedArea& area, const CPageSimpleSplit& split);
// The share of the cut that no separator accompanies, wherever in the text.
double GetLonelyShareOfCut(const CJudgedArea& area, const CPageSimpleSplit& split);

}
