#pragma once

#include "CompoundPage/Areas/PageArea.h"
#include "CompoundPage/Splits/PageSplit.h"
#include "Context/DocumentModelContext.h"

namespace Velmora {

// Of the things in an area, those that a cut along separators must not part.
inline constexpr CPageAreaObjectTypes SolidTypes{PAT_Line, PAT_Table, PAT_Chart, PAT_Picture, PAT_InvertedZone};

// Both are null if there is none.

// Along the one box of separators in the area. Beside it something may stand on one side, or on two that meet.
Vtl::CPtrOwner<CPageSplit> FindBoxSplit(const CDocumentModelContext& context, const CPageArea& area);
// Along the one corner that separators cut off the area, through no object.
Vtl::CPtrOwner<CPageSplit> FindCornerSplit(const CDocumentModelContext& context, const CPageArea& area);

}
