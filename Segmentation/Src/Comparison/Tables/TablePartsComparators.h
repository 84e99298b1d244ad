#pragma once

#include "Comparison/DocumentModelInstancesComparatorTools.h"

// Comparators that ask whether what one reading has by itself is a part of a table, and whether tables have the right
// heads.

namespace Velmora {

// What speaks against line numbers that lie in one column of the other reading's tables: up to 100.
CInstancePenalty PenalizeNumbersInTables;

// The same against texts with white gaps where the other reading's tables have their columns: up to 75.
CInstancePenalty PenalizeTextsInTables;

// The same against cells in the first row of a table that span wide gaps between blocks of the other reading: up to 50.
CInstancePenalty PenalizeGapsInHeaderCells;

// The same against texts that stand side by side in a head that the other reading has: up to 50 for each.
CInstancePenalty PenalizeTextsInHeaders;

}
