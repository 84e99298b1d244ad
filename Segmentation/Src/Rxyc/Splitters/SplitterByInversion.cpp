/*
 * Turns the inverted zones that touch a block into children of their own and leaves the other text
 * to a last child. The zones are gathered first, optionally thinned to those with an inverted line
 * inside, and then cut out in the order they were gathered. That order decides who gets shared
 * pixels.
 */
#include "Rxyc/Splitters/SplitterByInversion.h"

#include "Rxyc/RxycBlockOperations.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

static bool holdsInvertedLine(const CInvertedZone& zone, const CLineFragments& lines)
{
    const auto region = zone.GetRegion();
    // Lines are looked up by the zone's rectangle, but its region decides, so a line in a notch of
    // a shaped zone doesn't count.
    return std::ranges::any_of(CollectObjectsInRect(lines, zone.GetRect()),
        [&](const CLineFragment* line) { return line->IsInverted && region->ContainsRect(line->GetRect()); });
}

CRxycSplitRecord CRxycSplitterByInversion::Split() const
{
    return splitByZones(collectZones());
}

CRxycSplitRecord CRxycSplitterByInversion::SplitByLineFragments(const CLineFragments& lines) const
{
    CZones zones = collectZones();
    std::erase_if(zones, [&](const CInvertedZone* zone) { return !holdsInvertedLine(*zone, lines); });
    return splitByZones(zones);
}

auto CRxycSplitterByInversion::collectZones() const -> CZones
{
    CZones zones = CollectObjectsInRect(*block.GetContent().InvertedZones, block.GetRect());
    std::erase_if(zones, [this](const CInvertedZone* zone) { return !block.Intersects(*zone); });
    return zones;
}

CRxycSplitRecord CRxycSplitterByInversion::splitByZones(const CZones& zones) const
{
    CRxycSplitRecord record;
    if (zones.empty())
        return record;
    Vtl::CArray<CSRect> taken; // by the zones so far
    for (const CInvertedZone* const zone : zones) {
        CRxycBlock& child = record.AddChild(block, zone->GetRect() & block.GetRect());
        child.IsInverted = true;
        child.AddCutouts(taken); // pixels that two zones share stay with the earlier one
        if (zone->HasShape()) {
            // The child starts as the zone's bounding rectangle, so what the shape leaves free is
            // cut out of it.
            child.AddCutouts(GetRectsOutsideRegion(zone->GetRect(), *zone->OwnRegion));
            taken.AppendArray(GetRegionSRects(*zone->OwnRegion));
        } else {
            taken.Add(zone->GetRect());
        }
    }
    DistributeWordFragmentsWithRest(block, record, taken).Bounds = {};
    return record;
}

}
