/*
 * Collects separators by direction, joins them to sides, and turns the outlines that the sides
 * form into boxes. Separators are filtered by their share in the area when they are added, so
 * building works on the stored lists and changes nothing in the builder. Outlines are filtered by
 * size and crossings first; only then do they become boxes, get missing sides completed and have
 * overlaps resolved. With corners, another builder does all of this from the same separators.
 */
#include "Separators/SeparatorsBoxesBuilder.h"

#include "Separators/Boxes/BoxFilters.h"
#include "Separators/Boxes/BoxSides.h"
#include "Separators/CornersSeparatorsBoxesBuilder.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

// Null: the separator counts with its rectangle, as dotted and gradient ones always do.
static const Image::IRegion* getShape(CSeparatorVariant variant)
{
    const CSeparator& separator = variant.GetSeparator();
    return variant.IsBlack() && separator.HasShape() ? &*separator.OwnRegion : nullptr;
}

CSeparatorsBoxesBuilder::CSeparatorsBoxesBuilder(const Image::IRegion& area, int resolution,
    const CBlockers& verticalJoinBlockers, const CBlockers& horizontalJoinBlockers)
    : area(area), areaRect(GetRegionRect(area)), resolution(resolution)
{
    for (const bool isVertical : {false, true})
        for (const CRectangularArea* blocker : isVertical ? verticalJoinBlockers : horizontalJoinBlockers)
            blockers[isVertical].AddObject(blocker);
}

void CSeparatorsBoxesBuilder::AddSeparator(CSeparatorVariant separator)
{
    Vtl::CheckInternal(separator.IsOneOf(SK_Visible));
    if (isMostlyInArea(separator))
        separators[separator.IsVertical()].Add(separator);
}

void CSeparatorsBoxesBuilder::CollectSeparatorsInArea(const CPageContent& content, CSeparatorKinds kinds, TAreaFit fit)
{
    // Even with Overlapping, AddSeparator still applies its own test, so a separator that barely
    // reaches into the area stays out.
    for (const bool isVertical : {false, true})
        for (const CSeparatorVariant separator : CollectSeparatorVariantsInRect(content, areaRect, isVertical, kinds))
            if (fit == TAreaFit::Overlapping || isWhollyInArea(separator))
                AddSeparator(separator);
}

CSeparatorsBoxes CSeparatorsBoxesBuilder::BuildBoxes(
    const CSeparatorsBoxesParams& params, CSeparatorsBoxSides* joinedSides) const
{
    // The arrays are indexed by isVertical, so the horizontal ones come first.
    const auto& [horizontal, vertical] = separators;
    const int maxGap = toPixels(params.MaxGap);
    // This way uses neither the blockers nor the parameters for size, crossings and overlaps.
    if (params.ShouldUseCorners)
        return CCornersSeparatorsBoxesBuilder(horizontal, vertical, maxGap, toPixels(params.MaxCornerDistance))
            .BuildBoxes();

    // A box that lacks one side still has two sides of one direction and one of the other, so one
    // of each is the least that can do.
    const int minSidesCount = params.ShouldAllowMissingSide ? 1 : 2; // of each direction
    const CSeparatorsBoxSides horizontalSides = JoinToSides(horizontal, false, maxGap, blockers[false]);
    CSeparatorsBoxSides verticalSides;
    // Otherwise verticalSides stays empty, and the single check below covers both directions.
    if (horizontalSides.Size() >= minSidesCount)
        verticalSides = JoinToSides(vertical, true, maxGap, blockers[true]);
    // Comes before the early return, so that the caller gets the sides even if they are too few
    // for a box.
    if (joinedSides != nullptr) {
        joinedSides->AppendArray(horizontalSides);
        joinedSides->AppendArray(verticalSides);
    }
    if (verticalSides.Size() < minSidesCount)
        return {};
    return buildFromSides(params, horizontalSides, verticalSides);
}

bool CSeparatorsBoxesBuilder::isWhollyInArea(CSeparatorVariant separator) const
{
    const Image::IRegion* const shape = getShape(separator);
    // Without a shape the whole rectangle must lie in the area, not just in its bounding
    // rectangle.
    return Contains(areaRect, separator.GetRect()) &&
           (shape != nullptr ? area.Contains(*shape) : area.ContainsRect(separator.GetRect()));
}

bool CSeparatorsBoxesBuilder::isMostlyInArea(CSeparatorVariant separator) const
{
    // Doubling avoids the rounding of a division: of 101 pixels, 51 must lie in the area, as 2 *
    // 50 is less than 101. Exactly half is enough.
    if (const Image::IRegion* const shape = getShape(separator))
        return 2 * area.GetAreaInRegion(*shape) >= shape->GetArea();
    return 2 * area.GetAreaInRect(separator.GetRect()) >= GetArea(separator.GetRect());
}

CSeparatorsBoxes CSeparatorsBoxesBuilder::buildFromSides(const CSeparatorsBoxesParams& params,
    const CSeparatorsBoxSides& horizontalSides, const CSeparatorsBoxSides& verticalSides) const
{
    const int maxGap = toPixels(params.MaxGap);
    const int minWidth = toPixels(params.MinBoxWidth), minHeight = toPixels(params.MinBoxHeight);

    auto outlines = FindBoxOutlines(horizontalSides, verticalSides, maxGap, params.ShouldAllowMissingSide);
    // Goes by the outline's rectangle, before any box is made. An outline of exactly the least
    // width and height stays.
    std::erase_if(outlines, [&](const CBoxOutline& outline) {
        return outline.Rect.Width() < minWidth || outline.Rect.Height() < minHeight;
    });
    if (!params.ShouldKeepCrossedBoxes) {
        RemoveCrossedBoxes(outlines, horizontalSides, maxGap);
        RemoveCrossedBoxes(outlines, verticalSides, maxGap);
    }

    CSeparatorsBoxes boxes;
    for (const CBoxOutline& outline : outlines)
        boxes.Add(outline.ToBox());
    // Uses the single separators as they were added, not the joined sides. It runs before overlaps
    // are resolved, so that those steps work on the completed boxes.
    if (params.ShouldAllowMissingSide)
        for (const bool isVertical : {false, true})
            CompleteMissingSides(boxes, separators[isVertical], isVertical, resolution);
    if (!params.ShouldKeepOverlappingBoxes) {
        ResolveOverlappingBoxes(boxes);
        RemoveBoxesWithSharedSeparators(boxes);
    }
    return boxes;
}

int CSeparatorsBoxesBuilder::toPixels(const Vtl::rational& points) const
{
    return PointsToPixelsRational(points, resolution);
}

}
