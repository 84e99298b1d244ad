#pragma once

#include "Charts/Bars/BarChart.h"
#include "Conflicts/Rules/ConflictContext.h"
#include "TableGrid/Structure/TableStructure.h"

// How the bars and the axes of a chart lie in the grid of a table.

namespace Velmora {

// Bars that have a boundary of the grid along both sides.
int CountBarsBetweenBoundaries(const CConflictContext&, const CTableStructure&, const CBarChart&);
// Bars with a rule along a side that goes on far beyond them.
int CountBarsWithLongRules(const CConflictContext&, const CTableStructure&, const CBarChart&);
// Bars whose free end is less than the distance from the table's border.
int CountBarsAtBorder(const CTableStructure&, const CBarChart&, int distance);

// How much of the table beyond the axis is ruled in its continuation. The worst if no boundary runs where the axis
// does.
CQuality RateRulesBeyondAxis(const CConflictContext&, const CTableStructure&, const CChartAxis&);
// How much of the axis has rules beside it: the next boundaries on both sides, as a chart's own grid has them. The
// borders may be left out.
CQuality RateRulesBesideAxis(const CConflictContext&, const CTableStructure&, const CChartAxis&, bool withBorders);

}
