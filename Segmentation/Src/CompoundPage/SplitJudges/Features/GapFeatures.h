#pragma once

#include "CompoundPage/SplitJudges/PageSplitClassificationTools.h"

// What the gap of a simple split looks like, and how it compares with the other gaps in the text of its area.

namespace Velmora::SplitFeatures {

double GetGapInTextHeights(const CJudgedArea& area, const CPageSimpleSplit& split);
double RelateGapToInterlineGap(const CJudgedArea& area, const CPageSimpleSplit& split);
double RelateWhiteGapToInterlineGap(const CJudgedArea& area, const CPageSimpleSplit& split);
// The share of the gap that isn't white from end to end.
double GetFilledShareOfGap(const CJudgedArea& area, const CPageSimpleSplit& split);
// How many times the cut through the objects is longer than the gap is wide.
double GetElongation(const CJudgedArea& area, const CPageSimpleSplit& split);
// 1 at the border of the area, 0 from three text heights on.
double GetNearnessToAreaBorder(const CJudgedArea& area, const CPageSimpleSplit& split);
// Against the usual gap between rows of text; 0: there are less than three rows, or none on one side of the cut.
double RelateToGapsBetweenRows(const CJudgedArea& area, const CPageSimpleSplit& split);

// White gaps as in a table: wide ones between the rows beside a vertical cut; gaps that run through all lines of the
// area.
int CountWideGapsBetweenRows(const CJudgedArea& area, const CPageSimpleSplit& split);
int CountGapsBetweenColumns(const CJudgedArea& area, const CPageSimpleSplit& split);
// Gaps between columns that go on across the cut.
int CountGapsOnBothSides(const CJudgedArea& area, const CPageSimpleSplit& split);

// How much of the shorter one of the texts above and below the cut stands beside the other one, from 0 to 1. 0 also
// where one looks like rows of a table.
double GetShiftOfTexts(const CJudgedArea& area, const CPageSimpleSplit& split);
// How many times higher than usual text the line below the cut is. 0: it doesn't stand alone in its row.
double GetHeightOfTitleBelow(const CJudgedArea& area, const CPageSimpleSplit& split);

// The smallest number of pixels in a row (column) of the gap that probably are such content, in text heights.
// -1: the page isn't large enough for gaps to be judged so.
double GetProbableContent(const CJudgedArea& area, const CPageSimpleSplit& split, TProbableContent content);

}
