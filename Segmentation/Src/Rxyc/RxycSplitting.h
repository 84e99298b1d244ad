#pragma once

#include "Rxyc/RxycSplitRecord.h"
#include "Rxyc/Splitters/SplitterBySeparatorsBoxes.h"

#include <functional>

// The steps between a driver, which tries splitters in its own order, and the tree of blocks.

namespace Velmora {

// What drivers do differently when they apply a split.
struct CRxycSplitRules {
    // The rectangle that a new child shrinks to, inside the one that it has. The child has all its cut-outs by then.
    std::function<CSRect(const CRxycBlock& child)> FitRect;
    // Asked about each child that is left after shrinking; true undoes the whole split. May be null.
    std::function<bool(const CRxycBlock& child)> SpoilsSplit = nullptr;
    // A sole child as large as the block is no split, unless this is set and the child is framed by a new box.
    bool IsNewBoxEnough = false;
};

// Makes the record's blocks children of a leaf. They inherit its cut-outs and its inversion, and its spent splitters if
// they are as large as it; those that shrink to nothing, or are mere ink inside a cut, are dropped. The page keeps the
// cuts. False: nothing came of it, and the block is as it was.
bool ApplySplit(CRxycBlock& block, CRxycSplitRecord record, const CRxycSplitRules& rules);

// Calls split, unless that splitter is spent for the block. It then is for the children as large as the block.
CRxycSplitRecord SplitUnlessSpent(
    const CRxycBlock& block, TRxycSplitterFlag splitter, const std::function<CRxycSplitRecord()>& split);

// Splits by boxes, unless that splitter is spent for the block. It then is for what the boxes leave, and the page will
// look inside each box for further ones.
CRxycSplitRecord SplitByBoxesUnlessSpent(
    const CRxycBlock& block, const CRxycSplitterBySeparatorsBoxes::COptions& options);

}
