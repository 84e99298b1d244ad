#pragma once

#include "Charts/Bars/Axes/AxisSearch.h"

namespace Velmora {

// Finds the title of the axis, whose scale is known: vertical text beside the scale, else up to three rows above it.
// Only the value axis of columns has one. An empty rectangle: there is none.
CChartAxisText FindAxisTitle(const CAxisSearch& search, const CAxisHypothesis& axis);

}
