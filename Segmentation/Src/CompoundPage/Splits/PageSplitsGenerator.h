#pragma once

#include "CompoundPage/Areas/PageArea.h"
#include "CompoundPage/Splits/PageSplit.h"
#include "Context/DocumentModelContext.h"

namespace Velmora {

// Proposes ways to divide an area, which is lent: horizontal cuts, vertical cuts, at most one along a box of separators
// and at most one along two separators that meet. Straight cuts run between objects of the given types.
CPageSplits GeneratePageSplits(
    const CDocumentModelContext& context, const CPageArea& area, CPageAreaObjectTypes obstacleTypes);

}
