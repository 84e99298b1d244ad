#pragma once

#include "CompoundPage/Areas/PageArea.h"
#include "CompoundPage/Splits/PageSplit.h"
#include "Context/DocumentModelContext.h"

namespace Velmora {

// Straight cuts through the gaps between the objects of these types: horizontal ones from top to bottom, then vertical
// ones from left to right. Small strips of doubtful text don't part a gap.
CPageSplits FindSimpleSplits(
    const CDocumentModelContext& context, const CPageArea& area, CPageAreaObjectTypes obstacleTypes);

}
