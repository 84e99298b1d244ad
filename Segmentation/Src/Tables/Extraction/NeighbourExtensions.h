#pragma once

#include "Tables/Extraction/TablesExtraction.h"

// What was found is often only the core of a table: a first column stands apart, or there are rows above and below.
// These make new tables from known ones, as far as columns and rows seem to go on. The known ones stay.

namespace Velmora {

// For the tables of a page: over columns and rows in turns, within a budget.
CAnalysedTables ExtendOverNeighbours(CTablesExtraction& extraction, const CAnalysedTables& tables);

// For the tables of a text column, along rules and over its neighbours: sideways, and upwards or downwards.
CAnalysedTables ExtendSideways(CTablesExtraction& extraction, const CAnalysedTables& tables);
CAnalysedTables ExtendUpAndDown(CTablesExtraction& extraction, const CAnalysedTables& tables);

}
