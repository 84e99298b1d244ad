#pragma once

#include "Charts/Bars/BarChart.h"
#include "Charts/ChartsArea.h"

namespace Velmora {

// Finds the axes on those sides of the chart where it has none yet: a drawn line, a side of the frame, or else a white
// gap, with labels along it. The best one of each side must be good enough.
CChartAxes FindBarChartAxes(const CChartsArea& area, const CBarChart& chart);

}
