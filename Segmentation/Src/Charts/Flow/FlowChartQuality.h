#pragma once

#include "Charts/ChartsArea.h"
#include "Charts/FlowChart.h"

namespace Velmora {

// Lowers the quality by all that speaks against a flow chart: it should have several shapes, which neither overlap nor
// fill it, lines that lead from one to the other, and its text in the shapes, not around them.
CQuality RateFlowChart(const CFlowChart& chart, const CChartsArea& area, CQuality quality);

}
