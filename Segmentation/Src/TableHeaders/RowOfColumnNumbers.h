#pragma once

#include "TableHeaders/TableHeaderContext.h"

namespace Velmora {

// Finds heads whose first row does nothing but number the columns: at least five, with a drawn line below the numbers.
// The rest of such a head branches. There is a horizontal split point.
CTableHeaderStructures GenerateStructuresWithRowOfColumnNumbers(const CTableHeaderContext& context);

}
