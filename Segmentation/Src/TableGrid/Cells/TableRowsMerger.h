#pragma once

#include "TableGrid/Structure/TableStructure.h"

namespace Velmora {

// Joins neighbouring rows of the grid that are one row of the table: a text that goes on in one column, beside columns
// that are empty in one of the rows. Tables of filled lines and key-value tables stay as they are.
void MergeTableRows(CTableStructure& table, bool useRoughKernelRects);

}
