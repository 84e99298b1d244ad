#pragma once

#include "Charts/FlowChart.h"

namespace Velmora {

// How surely a line of the chart with these ends joins two things in it: each end should lie close to a shape or a
// text, and not both to the same one.
CQuality CalculateLineEndsQuality(const CFlowChart& chart, int resolution, CSPoint start, CSPoint end);

}
