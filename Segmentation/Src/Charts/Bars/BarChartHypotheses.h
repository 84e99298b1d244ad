#pragma once

#include "Charts/Bars/BarChart.h"
#include "Charts/ChartsArea.h"

namespace Velmora {

// Finds bars in several ways and makes a chart of each group, without frame and axes unless the bars were found by
// them. The same bars may come more than once. The components are what is drawn in the area: those with a smaller side
// of at least 8 text heights, and of at least 3.
Vtl::CArray<Vtl::CPtr<CBarChart>> FindBarChartHypotheses(const CChartsArea& area,
    const Vtl::CArray<const CRasterComponent*>& bigComponents,
    const Vtl::CArray<const CRasterComponent*>& mediumComponents);

}
