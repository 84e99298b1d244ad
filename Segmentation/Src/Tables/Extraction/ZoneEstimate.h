#pragma once

#include "Platform/Document/ObjectsExtraction.h"
#include "Tables/Extraction/TablesExtraction.h"

namespace Velmora {

// How well a table's own boundaries continue in a zone beside it.
struct CZoneEstimate {
    int Score = 0; // over all boundaries; from 1 on the zone looks like a part of the table
    bool CutsInk = false;
};

// The zone isn't empty. A row zone lies above or below the table: there its columns continue, else its rows.
CZoneEstimate EstimateZone(const CTablesExtraction& extraction, const CTableStructure& table, const CSRect& zone,
    const CWords& words, bool isRowZone, bool isStrict);

// The usual width or height of the cells that hold text; none: there is no such cell.
std::optional<int> GetMedianCellSize(const CTableStructure& table, bool isWidth);

}
