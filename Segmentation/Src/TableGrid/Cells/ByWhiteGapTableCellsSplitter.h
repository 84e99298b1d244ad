#pragma once

#include "TableGrid/Structure/TableStructure.h"

namespace Velmora {

// Divides columns whose cells hold two texts side by side, with a white gap between them at the same place.
void SplitTableCellsByWhiteGaps(CTableStructure& table);

}
