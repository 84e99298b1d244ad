#pragma once

#include "Platform/Document/ObjectsExtraction.h"
#include "Separators/SplitPoint.h"

namespace Velmora {

// Cuts lines that run across the boundaries of a table, between two words, where other lines or the height of the text
// show that the boundary is real. Text height in pixels. If nothing is cut, the answer is the same collection.
Vtl::CPtr<const CLineFragments> SplitLinesBySplitPoints(const Vtl::CPtr<const CLineFragments>& lines,
    const CSRect& tableRect, int textHeight, const CSplitPoints& horzSplitPoints, const CSplitPoints& vertSplitPoints);

}
