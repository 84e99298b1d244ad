#pragma once

#include "TextColumnAnalysis/ColumnContext.h"
#include "TextColumnAnalysis/SplitPoints/ColumnSplitPoint.h"

namespace Velmora {

// The cuts from top to bottom, no two with the same middle; the first and the last one are hard. None: the column has
// nothing that could be cut. Its connected parts must lie below each other.
CColumnSplitPoints FindColumnSplitPoints(const CColumnContext& column);

}
