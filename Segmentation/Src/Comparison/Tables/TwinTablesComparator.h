#pragma once

#include "Comparison/DocumentModelInstancesComparatorTools.h"

namespace Velmora {

// Two tables side by side in one frame, or a single one? What speaks against twins if the other reading has a single
// good table in their place: up to 32 for each. Down to -32, for the twins, without such a table.
CInstancePenalty PenalizeTwinTables;

}
