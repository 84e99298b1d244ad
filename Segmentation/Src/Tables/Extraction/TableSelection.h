#pragma once

#include "Tables/Extraction/TablesExtraction.h"

namespace Velmora {

// Lets the tables grow, makes those that want the same place compete, and leaves the good ones that remain. They hardly
// overlap.
void SelectTables(CTablesExtraction& extraction, CAnalysedTables& tables);

}
