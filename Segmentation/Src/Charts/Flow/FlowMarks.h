#pragma once

#include "Charts/ChartsArea.h"
#include "Charts/FlowChart.h"

namespace Velmora {

// How well the fragment fits into the chart as a part of its lines: a drawn line that joins shapes, or an arrow head.
CQuality CalculateFlowMarkQuality(const CWordFragment& fragment, const CFlowChart& chart, const CChartsArea& area);

}
