#pragma once

#include "Context/DocumentModelContext.h"
#include "PageModels/Cjk/CjkBlocks.h"

namespace Velmora::Cjk {

// Cuts the analysed region where the direction of its text changes, into as few blocks as MergeBlocks leaves. None if
// there is too little vertical text to be worth it; only one if the context prohibits mixed directions.
CBlocks CutByTextDirection(const CDocumentModelContext& context);

// Its steps

// Of the words of both directions that lie wholly in the cut page's area.
Vtl::CPtr<CLineFragments> BuildLines(const CRxycPage& page);
// Only lines that lie wholly in the region count, and no vertical ones inside tables.
bool HasEnoughVerticalText(
    const CLineFragments& lines, const Image::IRegion& region, const Vtl::CArray<CSRect>& tableRects);

}
