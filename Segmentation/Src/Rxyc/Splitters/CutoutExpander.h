#pragma once

#include "Rxyc/RxycBlock.h"

namespace Velmora {

// Keeps cut-outs from making holes in a block.
class CCutoutExpander {
public:
    explicit CCutoutExpander(const CRxycBlock& block) : block(block) {}

    // The rectangle itself if it touches a side or a cut-out of the block; else widened to the nearest side, or empty
    // if a word is in the way.
    CSRect ExpandRect(const CSRect& rect) const;

private:
    CSRect getStripToNearestSide(const CSRect& rect) const;

    const CRxycBlock& block;
};

}
