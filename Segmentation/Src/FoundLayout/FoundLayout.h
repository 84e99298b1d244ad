#pragma once

#include "FoundLayout/FoundBlock.h"

namespace Velmora {

// What an analysis has found on a page, before it is translated for the host: a tree of blocks in page coordinates.
class CFoundLayout : public Vtl::CFastObject {
public:
    Vtl::CPtr<CFoundContainerBlock> Root = new CFoundContainerBlock; // never null
    CSRect PageRect; // what is left of the page without its shadows; empty: all of it

    // All but the containers, depth first: in reading order.
    CFoundBlocks GetBlocks() const;
};

// The blocks of one class, in their order.
template<class TBlock>
Vtl::CArray<Vtl::CPtr<TBlock>> CollectFoundBlocks(const CFoundBlocks& blocks)
{
    Vtl::CArray<Vtl::CPtr<TBlock>> result;
    for (CFoundBlock* block : blocks) {
        if (TBlock* const match = dynamic_cast<TBlock*>(block))
            result.Add(match);
    }
    return result;
}

}
