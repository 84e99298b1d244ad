#pragma once

#include "Charts/Chart.h"
#include "Charts/ChartsArea.h"

namespace Velmora {

// Adds the legend beside, below or above the chart to it: at least two small filled boxes, each with text on its right.
// False: there is none.
bool AddLegend(CChart& chart, const CChartsArea& area);

}
