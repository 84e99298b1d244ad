#pragma once

#include "TableGrid/Structure/TableStructure.h"
#include "Toolset/Src/DocumentModelObject.h"

// How far the rows of a table and its rules reach, for those who cut it between rows.

namespace Velmora {

// From side to side, of what the cells hold and the rules beside them; empty: nothing.
CSInterval GetCellsExtent(const CTableCells& cells);
// The same for what is drawn along a horizontal split point. Null has nothing.
CSInterval GetRulesExtent(const CTableSplitPoint* splitPoint, const CPageContent& content);

// The y at which the contents of the cells above a split point end (S_Bottom), or those of the cells below it begin
// (S_Top). On an image, contents that leave their cell don't count. Without any: the default.
int FindContentsSide(const CTableCells& cells, TSide side, const Corvaine::IPageObjects& page, int defaultValue);

Vtl::CArray<int> GetRowHeights(const CTableStructure& table); // from boundary to boundary, from the top
// A third of the rows are lower.
int GetLowRowHeight(const CTableStructure& table);

// How much of the rows (y) the longest vertical rule covers.
int GetLongestRuleAcross(const CTableStructure& table, CSInterval rows, bool withBorders);

}
