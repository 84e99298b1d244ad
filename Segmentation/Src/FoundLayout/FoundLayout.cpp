/*
 * Flattens a tree of found blocks: the leaves of each container take its place in the list, which
 * shares them with the tree.
 */
#include "FoundLayout/FoundLayout.h"

namespace Velmora {

static void collectLeaves(const CFoundContainerBlock& container, CFoundBlocks& leaves)
{
    for (const auto& child : container.GetChildren()) {
        if (child->GetType() == FBT_Container)
            collectLeaves(*Vtl::CheckedCast<CFoundContainerBlock>(child), leaves);
        else
            leaves.Add(child);
    }
}

CFoundBlocks CFoundLayout::GetBlocks() const
{
    CFoundBlocks leaves;
    collectLeaves(*Root, leaves);
    return leaves;
}

}
