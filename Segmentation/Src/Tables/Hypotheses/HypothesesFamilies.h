#pragma once

#include "Tables/Hypotheses/TableSearch.h"

// The kinds of evidence for tables. Each adds the places that it suggests to those of the search.

namespace Velmora {

// Tables drawn with rules in both directions.
void FindByRuleGroups(CTableSearch& search);
// Tables drawn with rules of one direction.
void FindByParallelRules(CTableSearch& search);
// Columns of text that stand side by side, row by row, with rules or white separators between them.
void FindByTableColumns(CTableSearch& search, const CTableColumns& columns);
// White separators of the same height with little text between them.
void FindByWhiteSeparators(CTableSearch& search);
// White gaps between lines side by side that lie below each other. These places are added even if the search is full.
void FindByWhiteRects(CTableSearch& search);

}
