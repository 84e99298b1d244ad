#pragma once

#include "Charts/Bars/Axes/AxisSearch.h"

// Finds the labels that stand along an axis: numbers, or names of bars. Nothing is read: their places tell. An empty
// rectangle says that there is no scale.

namespace Velmora {

CChartAxisText FindAxisScale(const CAxisSearch& search, const CAxisHypothesis& axis);

// The two kinds of labels that a window beside the axis may hold.

// A row or column of similar words at regular distances.
CChartAxisText ReadNumericScale(const CAxisSearch& search, const CAxisHypothesis& axis, const CSRect& window);
// Lines of text beside lying bars, a name for each.
CChartAxisText ReadCategoryLabels(const CAxisSearch& search, const CAxisHypothesis& axis, const CSRect& window);

}
