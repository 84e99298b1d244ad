#pragma once

#include "Charts/Bars/BarChart.h"
#include "Charts/ChartsArea.h"

namespace Velmora {

// Finds bars that the chart misses: two rules or edges for the sides and one for the free end, as thick as the bars
// that it has, among them or beside them.
Vtl::CArray<CSRect> RefindBarsBySeparators(const CChartsArea& area, const CBarChart& chart);

}
