#pragma once

#include "Charts/Bars/BarArea.h"
#include "Charts/ChartsArea.h"

namespace Velmora {

// Whether what looks like outlined bars are the cells of a table, or of the grid of a chart: most of them end on one
// line, and they are as white as what lies between them. The group has bars, in their order.
bool AreCells(const CChartsArea& area, const CBarGroup& group);

}
