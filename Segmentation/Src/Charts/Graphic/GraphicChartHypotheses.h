#pragma once

#include "Charts/ChartsArea.h"
#include "Charts/GraphicChart.h"

namespace Velmora {

// The charts that graphic charts may grow from: one for each word fragment of the area that is a drawing, then one for
// each of the given components that is a large drawing with little ink and little text.
CCharts FindGraphicChartHypotheses(const CChartsArea& area, Vtl::CArray<const CRasterComponent*> bigComponents);

}
