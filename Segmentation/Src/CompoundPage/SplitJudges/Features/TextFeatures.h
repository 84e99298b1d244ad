#pragma once

#include "CompoundPage/SplitJudges/PageSplitClassificationTools.h"

// What the text in an area and on both sides of a split says of it. A proportion tells how many times larger the larger
// side is; -1: the other one has none.

namespace Velmora::SplitFeatures {

// Any split

double GetTextShare(const CJudgedArea& area, const CPageSplit& split); // of the area's contents
int CountTextBlocks(const CJudgedArea& area, const CPageSplit& split);
// In text heights; -1: no blocks. Each block counts by its lines.
double GetBlocksWidthQuantile(const CJudgedArea& area, const CPageSplit& split, Vtl::rational fraction);

// Simple splits

double GetTextAreaProportion(const CJudgedArea& area, const CPageSimpleSplit& split);
// The height of the highest text block that spans the gap, in text heights; -1: none does.
double GetCrossedBlockHeight(const CJudgedArea& area, const CPageSimpleSplit& split);
double GetLostLinesArea(const CJudgedArea& area, const CPageSimpleSplit& split); // of lines in the gap, in pixels

// Vertical splits

int CountRowsBesideCut(const CJudgedArea& area, const CPageSimpleSplit& split); // on the side with more of them
double GetRowsProportion(const CJudgedArea& area, const CPageSimpleSplit& split);
// The difference between the widest gaps in the rows, or (horizontal splits) in the columns, of both sides.
double GetWidestGapsDifference(const CJudgedArea& area, const CPageSimpleSplit& split);
// The lines left of the cut that are keys of a form.
int CountKeysLeftOfCut(const CJudgedArea& area, const CPageSimpleSplit& split);

// Horizontal splits

// The keys that stand left of one white column both above and below the cut; the smaller number.
int CountKeysAboveAndBelowCut(const CJudgedArea& area, const CPageSimpleSplit& split);

}
