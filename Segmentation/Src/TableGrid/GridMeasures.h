#pragma once

#include "TableGrid/Structure/TableStructure.h"

// Measures of a table's grid together with what its cells hold.

namespace Velmora {

// What lies of a grid's split points in a rectangle.
struct CSplitPointsInRange {
    int TypedLength = 0;  // of pieces with one of the types
    int InsideLength = 0; // from end to end
    int LongCount = 0;    // those whose typed length there is above the threshold
    int Count = 0;
};
CSplitPointsInRange AnalyzeSplitPointsInRange(const CTableStructure& table, CSplitPointTypes types, const CSRect& rect,
    bool isVertical, int threshold, bool withBorders);

// The white between what the cells on both sides hold, at least the thickness of the split point; -1: one side is
// empty.
int GetSplitPointGapWidth(const CTableSplitPoint& splitPoint);
int GetMedianSplitPointGapWidth(const CTableStructure& table, bool isVertical); // -1: none has a width

// Whether the columns don't show in a row: no drawn line runs through it from top to bottom, but for the margin, and at
// most a cell or two hold something below the limit. The table has at least two rows.
bool IsRowWithoutColumnSplit(const CTableStructure& table, int row, int margin, int yLimit);

// Whether the cell belongs to the body of a table that has a row for each line of text. Such rows don't take in others.
bool IsInLineByLineBody(const CTableStructure& table, const CTableCell& cell);

// The inner split point nearest to a coordinate, unless a side of the table is as near; null: there is none.
const CTableSplitPoint* FindNearestSplitPoint(const CTableStructure& table, int coordinate, bool isVertical);

}
