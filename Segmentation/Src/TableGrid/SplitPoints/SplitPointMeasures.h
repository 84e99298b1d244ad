#pragma once

#include "Platform/Document/ObjectsExtraction.h"
#include "TableGrid/Structure/TableGridStructure.h"

// Measures of split points, and how they lie to each other. "Along" and "across" are those of the split point.

namespace Velmora {

// Drawn boundaries, and short strokes that lie on one.
inline constexpr CSplitPointTypes SPT_Drawn = SPT_Explicit | SPT_Dash;

// The length that pieces with one of the types cover, in the whole split point or in a range along it.
int CalculateSplitPointLength(const CSplitPoint& splitPoint, CSplitPointTypes types);
int CalculateSplitPointLengthInRange(const CSplitPoint& splitPoint, CSplitPointTypes types, CSInterval range);

struct CSplitPointsLengths {
    int Typed = 0; // of pieces with one of the types
    int Total = 0; // from end to end
};
// Sums over split points of either direction.
CSplitPointsLengths CalculateSplitPointsLengths(
    const Vtl::CArray<const CTableSplitPoint*>& splitPoints, CSplitPointTypes types);
CSplitPointsLengths CalculateInnerLengths(const CTableGridStructure& grid, bool isVertical, CSplitPointTypes types);

// Whether a horizontal split point covers less than a quarter of the table's width, or is less than half as wide.
bool IsShortHorzSplitPoint(const CSplitPoint& splitPoint, const CSRect& tableRect);
// Whether black and dotted pieces lead from one end of the interval to the other.
bool IsIntervalCoveredBySolidPieces(const CSplitPoint& splitPoint, int from, int to);

// Whether each of two split points of one direction lies in the other's thickness.
bool AreSplitPointsCoincident(const CSplitPoint& a, const CSplitPoint& b);
// Those of the other direction that reach the split point, give or take the tolerance.
int CountCrossingSplitPoints(const CSplitPoint& splitPoint, const CSplitPoints& others, int tolerance);

// Those of the same direction whose thickness overlaps that of the split point, widened by the margin on both sides.
int CountOverlappingSplitPoints(const CSplitPoint& splitPoint, const CSplitPoints& others, int margin);
Vtl::CPtr<CSplitPoint> FindSingleOverlappingSplitPoint( // null: none, or several
    const CSplitPoint& splitPoint, const CSplitPoints& others, int margin);

// Explicit ones, and those that are white gaps or white rectangles; all others are left out.
void SeparateExplicitSplitPoints(const CSplitPoints& splitPoints, CSplitPoints& explicitOnes, CSplitPoints& whiteOnes);

// Adds horizontal candidates where they fall between two neighbours of the kept ones and touch neither. Both are
// sorted.
void InsertSplitPointsBetween(const CSplitPoints& candidates, CSplitPoints& kept);

// Whether a drawn piece of a horizontal split point runs through several texts that stand apart.
bool DoesRuledSplitPointCrossText(
    const CLineFragments& lines, const CPageContent& content, const CSplitPoint& splitPoint);

// Takes the first and the last of the sorted split points out if they lie at the sides of the table. Each side has its
// border in the array by TSide; one that is set stays unless a split point runs through the table's side. The unit is
// the height of the text.
void ExtractBorders(const CSRect& tableRect, int unit, bool isVertical, CSplitPoints& splitPoints,
    std::array<Vtl::CPtr<CSplitPoint>, 4>& borders);

}
