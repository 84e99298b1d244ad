#pragma once

#include "Tables/Extraction/TablesExtraction.h"

namespace Velmora {

// Of tables that want the same place one stays: each competes with the one that it overlaps most. A table that lost
// comes back if none of those left around it had beaten it, itself or by way of others.
void ResolveConflicts(CTablesExtraction& extraction, CAnalysedTables& tables);

}
