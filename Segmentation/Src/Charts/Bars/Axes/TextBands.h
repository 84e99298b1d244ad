#pragma once

#include "Charts/Bars/Axes/AxisSearch.h"
#include "Toolset/Src/Geometry/Intervals.h"

namespace Velmora {

// The rows of the lines, or only those of their small letters: sorted, with those united that touch.
CIntervals GetTextRows(const CAxisSearch& search, const Vtl::CArray<const CLineFragment*>& lines, bool useKernels);

// Parts the text in the rectangle into bands of rows that look like one text: equally high and equally far apart. For
// the value axis of lying bars only the row nearest to the chart is a band.
CIntervals FindTextBands(const CAxisSearch& search, const CAxisHypothesis& axis, const CSRect& rect);

}
