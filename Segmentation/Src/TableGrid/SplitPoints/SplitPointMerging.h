#pragma once

#include "Platform/Document/ObjectsExtraction.h"
#include "Separators/SplitPoint.h"

namespace Velmora {

// Which split points may become one: any, those of equal types, or those that have a type in common.
enum class TSplitPointsAlike { Always, ByEqualTypes, ByCommonType };

// Several finders see the same boundary. Makes one split point of those that are at most about the distance apart,
// unless text lies between them; a white one between drawn ones goes. The result has the horizontal ones first, then
// the vertical ones, each by position. Lines may be null.
void MergeSplitPoints(CSplitPoints& splitPoints, int distance, const CLineFragments* lines = nullptr,
    TSplitPointsAlike alike = TSplitPointsAlike::Always);

}
