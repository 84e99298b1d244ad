#pragma once

#include "CompoundPage/SplitJudges/JudgedArea.h"
#include "CompoundPage/Splits/PageSimpleSplit.h"

// Measures of a split that tell both how good it is and which of two is better. Shares go from 0 to 1.

namespace Velmora {

// The split as what it is; null if it is something else.
const CPageSimpleSplit* AsSimpleSplit(const CPageSplit& split);
const CPageSimpleSplit* AsHorzSplit(const CPageSplit& split);
const CPageSimpleSplit* AsVertSplit(const CPageSplit& split);
const CSeparatorsBox* GetSplitBox(const CPageSplit& split); // that of either kind of box split
const CCornerSeparatorsFrame* GetSplitCorner(const CPageSplit& split);

// Around both separators.
inline CSRect GetSeparatorsRect(const CCornerSeparatorsFrame& corner)
{
    return corner.Vertical.GetRect() | corner.Horizontal.GetRect();
}
bool ContainsSeparator(const CSeparatorVariants& separators, CSeparatorVariant separator);

// Any split

// The objects of the area that it cuts through.
int CountCrossedObjects(const CJudgedArea& area, const CPageSplit& split, TPageAreaObjectType type);
// How much of it runs along black, dotted or gradient separators.
double CalculateExplicitSeparatorsApprove(const CJudgedArea& area, const CPageSplit& split);
// The separators of all conglomerates that it runs through.
int CountSeparatorsOfCrossedConglomerates(const CJudgedArea& area, const CPageSplit& split, TConglomeratesKind kind);
// The rules at the split that stand for blanks in lines of text, and those that underline words.
int CountUnderlinesInSplit(const CJudgedArea& area, const CPageSplit& split);
int CountBrokenUnderlines(const CJudgedArea& area, const CPageSplit& split);

// Simple splits

// Whether the place reaches from one side of the gap to the other.
bool SpansGap(const CPageSimpleSplit& split, const CSRect& place);
// How far the place lies before or after the gap, wherever along the cut.
int GetDistanceToGap(const CPageSimpleSplit& split, const CSRect& place);
// What the objects of the area take up along the cut; without any it is the whole cut.
CSInterval GetFilledExtent(const CJudgedArea& area, const CPageSimpleSplit& split);
// How much of the cut such separators accompany.
double CalculateSeparatorsCoverageAlongCut(
    const CJudgedArea& area, const CPageSimpleSplit& split, CSeparatorKinds kinds);
// The rules of the area that begin and end like the one along the cut.
int CountParallelSeparators(const CJudgedArea& area, const CPageSimpleSplit& split);
// Those below a horizontal cut, as those of a table below its top rule; 0 if there are some above, too.
int CountRulesBelowTopRule(const CJudgedArea& area, const CPageSimpleSplit& split);
// How often separators of these kinds along and across the cut meet.
int CountSeparatorCrossings(const CJudgedArea& area, const CPageSimpleSplit& split, CSeparatorKinds kinds);
int CountExplicitSeparatorsAcrossCut(const CJudgedArea& area, const CPageSimpleSplit& split);
// Rows of dots between texts: those that a vertical cut ends; 1 if there are any both above and below a horizontal one.
int CountTocLeadersAroundSplit(const CJudgedArea& area, const CPageSimpleSplit& split);
// Vertical dotted separators at the cut that are rather the bullets of a list.
int CountBulletLikeDottedSeparators(const CJudgedArea& area, const CPageSimpleSplit& split);
// 0 at the border of the area, the best from so many text heights on.
CQuality RateDistanceToAreaBorder(const CJudgedArea& area, const CPageSimpleSplit& split, int farInTextHeights);

// Rows of dots that end at a vertical cut.
int CountDottedSeparatorsLeftOfCut(const CJudgedArea& area, const CPageSimpleSplit& split);
// How many times more the contents reach out on one side of a vertical cut than on the other; 0: one side has none.
double CalculateDisproportion(const CJudgedArea& area, const CPageSimpleSplit& split);

// The white separators that a horizontal cut ends or begins, as the gap between two columns does at a headline.
int CountWhiteSeparatorsAtCut(const CJudgedArea& area, const CPageSimpleSplit& split);
// Those that it cuts through.
CSeparatorVariants GetWhiteSeparatorsAcrossCut(const CPageSimpleSplit& split);

}
