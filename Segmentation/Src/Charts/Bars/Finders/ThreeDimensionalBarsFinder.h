#pragma once

#include "Charts/Bars/BarArea.h"
#include "Charts/Bars/BarChart.h"
#include "Charts/ChartsArea.h"

namespace Velmora {

// Finds columns that are drawn in perspective in such a frame: a front with a pair of upright edges and one on top, and
// perhaps a side face on the right.
CBarGroup FindThreeDimensionalBars(const CChartsArea& area, const CBarChartFrame& frame);

}
