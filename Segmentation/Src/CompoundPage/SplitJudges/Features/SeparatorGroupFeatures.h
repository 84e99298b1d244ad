#pragma once

#include "CompoundPage/SplitJudges/PageSplitClassificationTools.h"

// How a split lies to separators that belong together: conglomerates, and the corner that it may be made by.

namespace Velmora::SplitFeatures {

// Whether the cut runs along a separator of a conglomerate.
bool RunsAlongConglomerate(const CJudgedArea& area, const CPageSimpleSplit& split, TConglomeratesKind kind);
// The number of separators of which the box frames a conglomerate, besides its own sides.
int CountSeparatorsFramedByBox(const CJudgedArea& area, const CSeparatorsBox& box);
// Made by just two rules; in text heights, -1: there is none.
double GetDistanceToBottomLeftCorner(const CJudgedArea& area, const CPageSimpleSplit& split);

// Whether a box of the area has one of the corner's separators, or holds both.
bool IsPartOfBox(const CJudgedArea& area, const CCornerSeparatorsFrame& corner);
bool IsInsideBox(const CJudgedArea& area, const CCornerSeparatorsFrame& corner);
// From 0, when its separators end with the corner or are long, to 1.
double RateOverhang(const CJudgedArea& area, const CCornerSeparatorsFrame& corner);
double RateShortness(const CJudgedArea& area, const CCornerSeparatorsFrame& corner);

}
