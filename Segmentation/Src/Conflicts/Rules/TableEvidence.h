#pragma once

#include "Conflicts/Rules/ConflictContext.h"
#include "TableGrid/Structure/TableStructure.h"

// What speaks for a table, or against it: its rules and what its cells hold.

namespace Velmora {

// Whether more than a third of the boundaries between its rows, or columns (isVertical), consists of these types.
bool IsRuled(const CTableStructure& table, bool isVertical, CSplitPointTypes types = SPT_Explicit);

// The cells of each row, or column: those that begin there. None for a single one.
Vtl::CArray<CTableCells> GetBands(const CTableStructure& table, bool isVertical);

// Whether more than a quarter of the cells, and more than four, are empty. High ones need text, not only anything.
bool HasManyEmptyCells(const CConflictContext& context, const CTableStructure& table);

// The area of the cells in the rectangle, each taken as far as its lines are text. Marks and lines much higher than the
// text don't count.
long long GetTextCellsArea(const CConflictContext& context, const CTableStructure& table, const CSRect& rect);

}
