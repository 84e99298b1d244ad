/*
 * Splits the block's region into its connected parts, gives each a child shaped by cut-outs, and
 * then shares out the block's words.
 */
#include "Rxyc/Splitters/SplitterByRegionParts.h"

#include "Rxyc/RxycBlockOperations.h"

namespace Velmora {

// Those of the block, on the sides where the part reaches them.
static CBoundingSplitPoints getBounds(const CSRect& part, const CRxycBlock& block)
{
    const CSRect& whole = block.GetRect();
    // The order must follow the values of TSide, which index this array below.
    const bool reaches[] = {
        part.left == whole.left, part.top == whole.top, part.right == whole.right, part.bottom == whole.bottom};
    CBoundingSplitPoints bounds;
    for (const TSide side : AllSides)
        if (reaches[side])
            bounds[side] = block.Bounds[side];
    return bounds;
}

CRxycSplitRecord CRxycSplitterByRegionParts::Split() const
{
    CRxycSplitRecord record;
    if (block.GetCutouts().empty() || block.GetRegion().IsConnected())
        return record;
    Vtl::CArray<CRegionPtr> parts;
    block.GetRegion().SplitIntoParts(parts);
    for (const CRegionPtr& part : parts) {
        const CSRect rect = GetRegionRect(*part);
        // The bounding rectangles of two parts may overlap, so what lies outside the part is cut
        // out of its child.
        record.AddChild(block, rect, getBounds(rect, block)).AddCutouts(GetRectsOutsideRegion(rect, *part));
    }
    DistributeWordFragments(block, record);
    return record;
}

}
