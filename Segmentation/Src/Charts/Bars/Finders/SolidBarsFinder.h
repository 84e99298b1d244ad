#pragma once

#include "Charts/Bars/BarArea.h"
#include "Charts/Bars/BarChart.h"
#include "Charts/ChartsArea.h"

// Finds filled bars that the page holds as objects of their own: components that are no text, thick rules, drawings.

namespace Velmora {

CBarGroup FindSolidBars(const CChartsArea& area, const CBarArea& barArea);
// The bar area is one bar: looks for others like it on its base line, all over the area.
CBarGroup FindSolidBarsAlongBase(const CChartsArea& area, const CBarArea& barArea);
// Those that the chart misses. None for a chart in perspective.
Vtl::CArray<CSRect> RefindSolidBars(const CChartsArea& area, const CBarChart& chart);

}
