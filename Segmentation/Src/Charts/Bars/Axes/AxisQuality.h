#pragma once

#include "Charts/Bars/Axes/AxisSearch.h"

namespace Velmora {

// How well the line or gap and its scale, which must be known, fit each other and the bars.
CQuality CalculateAxisQuality(const CAxisSearch& search, const CAxisHypothesis& axis);

}
