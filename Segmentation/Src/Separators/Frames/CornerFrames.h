#pragma once

#include "Separators/Frames/FramesArea.h"
#include "Separators/Frames/SeparatorsFrame.h"

namespace Velmora {

// At most one for each corner of the area, in the order of TAreaCorner.
Vtl::CArray<CCornerSeparatorsFrame> FindCornerFrames(
    const CFramesArea& area, const CSeparatorVariants& verticals, const CSeparatorVariants& horizontals);

}
