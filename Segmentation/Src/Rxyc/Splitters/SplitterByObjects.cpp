/*
 * Finds the white gaps of both directions, turns them into cuts and keeps the cuts of one
 * direction, which Split then applies. Both cut makers work with the same finder. When both
 * directions offer cuts, each set is rated by how well it divides the block.
 */
#include "Rxyc/Splitters/SplitterByObjects.h"

#include "Rxyc/RxycBlockOperations.h"
#include "Rxyc/Splitters/ObjectCuts.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

CSplitPoints CRxycSplitterByObjects::FindCuts() const
{
    if (block.GetContentRect().IsEmpty())
        return {};
    const CObjectGapsFinder finder(block, options);
    const CObjectGaps horzGaps = finder.Find(false), vertGaps = finder.Find(true);
    const CObjectCutsMaker horzCuts(block, finder, false), vertCuts(block, finder, true);

    // One inner gap in either direction is enough to leave the margins of both alone.
    if (!horzGaps.Inner.empty() || !vertGaps.Inner.empty())
        return chooseCuts(horzCuts.MakeInnerCuts(horzGaps.Inner), vertCuts.MakeInnerCuts(vertGaps.Inner));
    return chooseCuts(horzCuts.MakeMarginCuts(horzGaps.Margins), vertCuts.MakeMarginCuts(vertGaps.Margins));
}

CQuality CRxycSplitterByObjects::RateCuts(const CSplitPoints& cuts) const
{
    if (cuts.empty())
        return CQuality::WorstQuality;
    const CLines lines = options.Lines != nullptr ? CollectObjectsInRect(*options.Lines, block.GetRect()) : CLines();
    return CalculateDivisionQuality(block, cuts.front()->IsVertical(), cuts, lines);
}

CRxycSplitRecord CRxycSplitterByObjects::Split() const
{
    return SplitBlockBySplitPoints(block, FindCuts());
}

CSplitPoints CRxycSplitterByObjects::chooseCuts(const CSplitPoints& horizontal, const CSplitPoints& vertical) const
{
    if (horizontal.empty() || vertical.empty())
        return horizontal.empty() ? vertical : horizontal;
    // On a tie the horizontal cuts win.
    return RateCuts(vertical) > RateCuts(horizontal) ? vertical : horizontal;
}

}
