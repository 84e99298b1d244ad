#pragma once

#include "Platform/Objects/LineFragment.h"
#include "Toolset/Src/DocumentModelObject.h"

namespace Velmora {

// Builds the text lines of a region in the form that table analysis needs: no line runs across a gap between columns,
// and what would mislead a grid is left out. Never null.
Vtl::CPtr<CLineFragments> BuildLinesForTableAnalysis(const Image::IRegion& region, const CPagePtr& page);
// Words are judged by their kernels, and the region shrinks to the rectangle around them; without words it stays.
Vtl::CPtr<CLineFragments> BuildLinesAndFitRegion(Image::IRegion& region, const CPagePtr& page);

}
