#pragma once

#include "TableHeaders/TableHeaderContext.h"

namespace Velmora {

// Finds heads whose cells branch: wide cells above span several columns, and what divides one row divides all rows
// below it, down to the body. The best come first, about equally good ones follow; none for a table of one row.
CTableHeaderStructures GenerateDendriticStructures(const CTableHeaderContext& context);

}
