#pragma once

#include "Rxyc/RxycSplitRecord.h"
#include "Separators/Frames/SeparatorsFrame.h"

namespace Velmora {

// Divides a block along separators that don't run through it in a straight line. Simple and corner frames become
// children, with a last child for the rest. The other kinds divide the block into columns with stepped sides.
class CRxycSplitterBySeparatorsFrames {
public:
    struct COptions {
        CSeparatorKinds SeparatorKinds = SK_Ruled | SK_White;
        CSeparatorsFrameKinds FrameKinds = SFK_All;
    };

    CRxycSplitterBySeparatorsFrames(const CRxycBlock& block, const COptions& options) : block(block), options(options)
    {
    }

    CRxycSplitRecord Split() const;

private:
    const CRxycBlock& block;
    const COptions options;
};

}
