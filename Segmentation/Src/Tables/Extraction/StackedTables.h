#pragma once

#include "Tables/Extraction/TablesExtraction.h"

// What decides between a table and a longer one in the same columns, before the two are compared as a whole.

namespace Velmora {

// Whether the first table holds the second, with no text beside it in the same rows, and goes on above or below it.
bool GoesOnVertically(const CTablesExtraction& extraction, const CAnalysedTable& first, const CAnalysedTable& second);

// Whether a table of filled lines goes on below the other one only by what stands close to it, and far from what
// follows.
bool AddsLastFilledLine(CTablesExtraction& extraction, const CAnalysedTable& longer, const CAnalysedTable& shorter);

// Whether good ones among the tables fill this one from top to bottom, with rows between them that no column parts.
bool IsStackOfTables(CTablesExtraction& extraction, const CAnalysedTable& table, const CAnalysedTables& tables);

}
