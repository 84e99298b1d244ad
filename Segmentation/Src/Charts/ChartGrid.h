#pragma once

#include "Charts/ChartsArea.h"
#include "Toolset/Src/Geometry/Sides.h"

namespace Velmora {

// The next line of the chart's grid beyond one of its sides, with the number beside it. Only lines that a bar or curve
// crosses hang together with it: the uppermost ones, or the axis below a curve, may not. They are as long as the chart,
// and no text stands between. Empty: there is none.
CSRect FindGridLineBeyond(const CSRect& chart, TSide side, const CChartsArea& area);

}
