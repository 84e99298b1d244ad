#pragma once

#include "Rxyc/RxycBlock.h"

namespace Velmora {

// How a splitter would divide a block. A splitter is made for one block, which it doesn't change and which knows the
// page, and answers with a record:
//
//     CRxycSplitterByRegionParts(block).Split();
//     CRxycSplitterBySeparatorsBoxes(block, {.ShouldExpandCutouts = true}).Split();
//
// ApplySplit then makes the new blocks children of the block.
struct CRxycSplitRecord {
    // With their bounding split points, their words and the cut-outs that the parent lacks. None: no split.
    Vtl::CPointerArray<CRxycBlock> Children;
    CSplitPoints SplitPoints; // the new cuts, for the page to keep

    bool IsEmpty() const { return Children.empty(); }
    CRxycBlock& AddChild(const CRxycBlock& parent, const CSRect& rect, const CBoundingSplitPoints& bounds = {})
    {
        return *Children.emplace_back(new CRxycBlock(parent.GetPage(), rect, bounds));
    }
};

}
