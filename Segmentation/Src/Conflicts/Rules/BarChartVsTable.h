#pragma once

#include "Charts/Bars/BarChart.h"
#include "Conflicts/Rules/ConflictContext.h"
#include "TableGrid/Structure/TableStructure.h"

// A bar chart with a grid and labels looks like a ruled table of numbers. These two find the sure cases; both may
// answer false.

namespace Velmora {

// The bars are filled, and neither the grid nor the text around them makes a table.
bool IsBarChartStrongerThanTable(const CConflictContext&, const CTableStructure&, const CBarChart&);
// The bars are columns, or rows, of cells with text.
bool DoesTableExplainBarChart(const CConflictContext&, const CTableStructure&, const CBarChart&);

}
