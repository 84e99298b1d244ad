#pragma once

#include "Tables/Extraction/TablesExtraction.h"

namespace Velmora {

// What ends the next row above or below a table: the edge of an inverted zone, a drawn line or a white gap, as a
// horizontal split point. The band begins at the table and is as wide; the row height is that of the table's usual
// rows. Null: there is nothing.
Vtl::CPtr<CSplitPoint> FindRowBoundary(
    const CTablesExtraction& extraction, const CTableStructure& table, const CSRect& band, int rowHeight, TSide side);

}
