#pragma once

#include "Tables/Extraction/TablesExtraction.h"

// Where a table could end if it went on beside, above or below. A place counts if the white that parts the table's own
// rows or columns continues up to there. Coordinates of the side that would move, the farthest first.

namespace Velmora {

// In the gaps between the columns of text on the left or the right.
Vtl::CArray<int> FindColumnPositions(const CTablesExtraction& extraction, const CTableStructure& table, TSide side);
// At what may part rows above or below: edges of inverted zones, drawn lines, white gaps.
Vtl::CArray<int> FindRowPositions(CTablesExtraction& extraction, const CTableStructure& table, TSide side);

}
