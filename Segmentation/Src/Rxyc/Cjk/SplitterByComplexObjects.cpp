/*
 * Cuts pictures, tables and similar objects out of a block as children of their own. Rectangles
 * that reach outside the block or cover text are dropped first. The rest may then grow in place,
 * one after another, each seeing how far the earlier ones have come. Those that overlap are united
 * into one region, which becomes one child, and the words are shared out at the end between these
 * children and the rest.
 */
#include "Rxyc/Cjk/SplitterByComplexObjects.h"

#include "Rxyc/RxycBlockOperations.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"

namespace Velmora {

namespace {

constexpr CQuality maxNonTextQuality(682);

// One region for each group of rectangles that overlap, in the order of their first members.
Vtl::CArray<CRegionPtr> uniteOverlapping(Vtl::CArray<CSRect> rects)
{
    Vtl::CArray<CRegionPtr> regions;
    while (!rects.empty()) {
        const CRegionPtr region = CreateEmptyRegion();
        // The search starts over after each union, since the grown region may reach a rectangle
        // passed over before. With A meeting only C, and C meeting B, A takes C first and then B.
        // Each pass erases a member, so the loop ends.
        for (auto next = rects.begin(); next != rects.end();) {
            region->UniteWithRect(*next);
            rects.erase(next);
            next = std::ranges::find_if(rects, [&](const CSRect& rect) { return region->IntersectsRect(rect); });
        }
        regions.Add(region);
    }
    return regions;
}

}

CRxycSplitRecord CRxycSplitterByComplexObjects::Split(Vtl::CArray<CSRect> objects) const
{
    std::erase_if(objects, [this](const CSRect& object) { return !block.ContainsRect(object) || coversText(object); });
    if (objects.empty())
        return {};
    if (options.ShouldGrowObjects)
        growObjects(objects);

    CRxycSplitRecord record;
    for (const CRegionPtr& region : uniteOverlapping(objects)) {
        CRxycBlock& child = record.AddChild(block, GetRegionRect(*region));
        // The child's rectangle surrounds the whole region. Corners that no object covers, as in
        // an L-shaped union, are cut out of it again.
        child.AddCutouts(GetRectsOutsideRegion(child.GetRect(), *region));
        child.IsFinal = true;
    }
    DistributeWordFragmentsWithRest(block, record, GetRegionSRects(*CreateRegionFromSRects(objects)));
    return record;
}

bool CRxycSplitterByComplexObjects::coversText(const CSRect& object) const
{
    return std::ranges::any_of(CollectObjectsInRect(lines, object), [&](const CLineFragment* line) {
        const long long characterSize =
            line->HasKernel() ? line->GetKernelHeight() : GetExtentAcross(line->GetRect(), line->IsVertical).Length();
        // At a character size of 30 pixels the overlap must exceed 900: 40 by 30 pixels of a good
        // line count as covered text, 25 by 30 don't.
        return GetArea(line->GetRect() & object) > characterSize * characterSize &&
               line->GetTextQuality() > maxNonTextQuality;
    });
}

void CRxycSplitterByComplexObjects::growObjects(Vtl::CArray<CSRect>& objects) const
{
    // Collected once, before any growth. A line that one object takes stays in the list, and the
    // next object to reach it stops there.
    CLines freeLines = CollectObjectsInRect(lines, block.GetRect());
    std::erase_if(freeLines, [&](const CLineFragment* line) {
        return !block.ContainsRect(line->GetRect()) ||
               std::ranges::any_of(objects, [&](const CSRect& object) { return Contains(object, line->GetRect()); });
    });
    for (int index = 0; index < objects.Size(); ++index) {
        // Lines go first, because a strip is added only if no line is in it: taking the lines near
        // the object can leave the remainder up to the block's side free.
        for (const TSide side : {S_Top, S_Bottom})
            absorbLines(objects, index, side, freeLines);
        for (const TSide side : {S_Top, S_Bottom, S_Left, S_Right})
            absorbFreeStrip(objects, index, side);
    }
}

// Stops at the first line that doesn't fit. One that another object has taken doesn't: the two objects would overlap.
void CRxycSplitterByComplexObjects::absorbLines(
    Vtl::CArray<CSRect>& objects, int index, TSide side, const CLines& freeLines) const
{
    CSRect& object = objects[index];
    const CSRect strip = GetStripBeside(object, side, GetSideCoordinate(block.GetRect(), side));
    CLines inStrip;
    std::ranges::copy_if(freeLines, std::back_inserter(inStrip),
        [&](const CLineFragment* line) { return Intersects(line->GetRect(), strip); });
    // Nearest line first: downwards below the object, upwards above it.
    Vtl::QuickSort(inStrip, ByTop);
    if (side == S_Top)
        std::ranges::reverse(inStrip);

    for (const CLineFragment* line : inStrip) {
        const CSRect grown = object | line->GetRect();
        const auto isInTheWay = [&](const CSRect& other) { return &other != &object && Intersects(other, grown); };
        // The line must lie within the object's columns. For an object from 100 to 500, a line
        // from 120 to 480 fits, while one from 90 to 300 would make it 410 wide and ends the
        // growth.
        if (grown.Width() > object.Width() || std::ranges::any_of(objects, isInTheWay) ||
            std::ranges::any_of(CollectObjectsInRect(lines, grown), &CLineFragment::IsVertical))
            return;
        object = grown;
    }
}

void CRxycSplitterByComplexObjects::absorbFreeStrip(Vtl::CArray<CSRect>& objects, int index, TSide side) const
{
    CSRect strip = GetStripBeside(objects[index], side, GetSideCoordinate(block.GetRect(), side));
    for (int other = 0; other < objects.Size(); ++other) {
        // An object in the way shortens the strip to its facing side, so that the two can't
        // overlap. With this object's bottom at 300 and another's top at 700, the strip below
        // covers 300 to 700.
        if (other != index && !strip.IsEmpty() && Intersects(objects[other], strip))
            strip = GetStripBeside(objects[index], side, GetSideCoordinate(objects[other], GetOppositeSide(side)));
    }
    if (!strip.IsEmpty() && !HasObjectsInRect(lines, strip))
        objects[index] |= strip;
}

}
