#pragma once

#include "Tables/Extraction/TablesExtraction.h"

#include <initializer_list>

// Where exactly a table's sides lie when it grows, and what stands beside them.

namespace Velmora {

CSRect MoveSide(CSRect rect, TSide side, int coordinate);
bool IsBorderDrawn(const CTableStructure& table, TSide side);

// Each side moves, in turn, to the outermost drawn line near it; without one, to the middle of the emptiest white.
void SnapSides(const CTablesExtraction& extraction, CSRect& rect, std::initializer_list<TSide> sides);

// For each row (isVertical) or column of the strip the summed lengths of the words that cross it. One more tells
// of the place behind the strip, where a side may lie, too.
Vtl::CArray<int> BuildCoverageProfile(const CTablesExtraction& extraction, const CSRect& strip, bool isVertical);

// Whether there is text or a rule in the strip; specks don't count. The text height of the tables in pixels.
bool IsStripOccupied(const CTablesExtraction& extraction, const CSRect& strip, int textHeight);
// The same for what is left of the region on both sides of the rectangle.
bool HasTextBeside(const CTablesExtraction& extraction, const CSRect& rect, int textHeight);

// Where most of the ascending positions lie close together. Of equal clusters the outer one wins, which for a right or
// bottom side is the last. A single position is a cluster, else it takes two.
std::optional<int> FindDensestCluster(const Vtl::CArray<int>& positions, TSide side, int resolution);

}
