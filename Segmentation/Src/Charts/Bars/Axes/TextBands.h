#pragma once

#include "Charts/Bars/Axes/AxisSearch.h"
#include "Toolset/Src/Geometry/Intervals.h"

namespace Velmora {

// The rows of each line, or only those of its small letters.
CIntervals GetLineRows(const Vtl::CArray<const CLineFragment*>& lines, bool useKernels);
// The same, sorted, with those united that touch.
CIntervals GetTextRows(const Vtl::CArray<const CLineFragment*>& lines, bool useKernels);

// Parts the text in the rectangle into bands of rows that look like one text: equally high and equally far apart. For the
// value axis of lying bars only the row nearest to the chart is a band.
CIntervals FindTextBands(const CAxisSearch& search, const CAxisHypothesis& axis, const CSRect& rect);

}
