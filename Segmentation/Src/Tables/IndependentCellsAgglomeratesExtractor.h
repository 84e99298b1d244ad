#pragma once

#include "Platform/Document/Recognizer.h"
#include "Tables/IndependentCellsAgglomerate.h"

namespace Velmora {

// Finds ruled boxes in the region that have small ruled cells. They don't overlap; the largest comes first. What is not
// better than doubtful is left out.
CIndependentCellsAgglomerates ExtractIndependentCellsAgglomerates(const Image::IRegion& region, const CPagePtr& page,
    const Vtl::CPtr<Corvaine::IRecognizer>& recognizer, CQuality doubtfulQuality = CQuality(512));

}
