/*
 * Picks blocks from the tree of a page by going down from the root or from a region's largest
 * blocks. Both ways end in the same refinement, which replaces blocks by their children.
 */
#include "Rxyc/RxycCoverage.h"

#include "Rxyc/RxycPage.h"

namespace Velmora {

static void addChildren(const CRxycBlock& parent, CRxycBlocks& blocks)
{
    for (const CRxycBlock* child = parent.First(); child != nullptr; child = child->Next())
        blocks.Add(child);
}

CRxycCoverage::CRxycCoverage(const CRxycPage& page, CQuality minQuality, const CRxycBlockDivisionRule* rule)
    : page(&page), blocks{&page.GetRoot()}
{
    refine(minQuality, rule);
}

CRxycCoverage::CRxycCoverage(
    const CRxycPage& page, const Image::IRegion& region, CQuality minQuality, const CRxycBlockDivisionRule* rule)
    : page(&page)
{
    WalkRxycTree(page.GetRoot(), [&](const CRxycBlock& block) {
        if (!block.IntersectsRegion(region))
            return false;
        // A leaf can't be narrowed further, so it is taken whole even if it only reaches into the
        // region.
        if (block.HasChildren() && !block.LiesInRegion(region))
            return true;
        blocks.Add(&block);
        return false;
    });
    refine(minQuality, rule);
}

void CRxycCoverage::SplitBlock(int index)
{
    // The page owns the block, so the reference outlives its removal from the list.
    const CRxycBlock& block = *blocks[index];
    Vtl::CheckInternal(block.HasChildren());
    RemoveAt(index);
    addChildren(block, blocks);
}

void CRxycCoverage::refine(CQuality minQuality, const CRxycBlockDivisionRule* rule)
{
    CRxycBlocks queue = std::exchange(blocks, {});
    // The queue grows during the loop, so children are judged in turn. If a root splits into A and
    // B, and only A splits again, the result is B, then A's children.
    for (int i = 0; i < queue.Size(); ++i) {
        const CRxycBlock& block = *queue[i];
        if (block.HasChildren() && block.GetSplitQuality() >= minQuality && (rule == nullptr || rule->CanDivide(block)))
            addChildren(block, queue);
        else
            blocks.Add(&block);
    }
}

}
