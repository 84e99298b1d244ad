/*
 * Assigns separators to the four edges of a rectangle and accepts the box if enough of the
 * perimeter is covered. The separators come from the page or from the caller, and both ways lead
 * through the same tests of kind, length and distance. Edges at the border of the page count as
 * covered, but only a limited number of them is tolerated.
 */
#include "Separators/SeparatorsBoxCreatorByRect.h"

namespace Velmora {

static int getMaxOvershoot(int maxDistanceToRect)
{
    // AnyDistance is negative and would fail the constructor's check. The number that replaces it
    // is finite, so that rectangles can still be inflated by it without overflow.
    return maxDistanceToRect == CBoxByRectOptions::AnyDistance ? UINT16_MAX : maxDistanceToRect;
}

CSeparatorsBoxCreatorByRect::CSeparatorsBoxCreatorByRect(
    const CPageContent& content, int distance, const CBoxByRectOptions& options)
    : content(content),
      options(options),
      borderDistance(distance / 2),
      maxGap(options.MaxGap.value_or(distance)),
      maxOvershoot(getMaxOvershoot(options.MaxDistanceToRect.value_or(distance)))
{
    Vtl::CheckInternal(options.MinCoverageRatio > 0 && options.MinCoverageRatio <= 1);
    Vtl::CheckInternal(maxGap >= 0 && maxOvershoot >= 0 && options.MaxMissingSides <= std::ssize(AllSides));
}

std::optional<CSeparatorsBox> CSeparatorsBoxCreatorByRect::CreateBox(const CSRect& rect) const
{
    if (options.Kinds.IsEmpty())
        return std::nullopt;
    return CreateBox(rect, collectSeparators(rect, false), collectSeparators(rect, true));
}

std::optional<CSeparatorsBox> CSeparatorsBoxCreatorByRect::CreateBox(
    const CSRect& rect, const CSeparatorVariants& horizontal, const CSeparatorVariants& vertical) const
{
    if (rect.IsEmpty())
        return std::nullopt;
    CSeparatorsBox box;
    box.Rect = rect;
    addToSides(box, horizontal, false);
    addToSides(box, vertical, true);
    for (CSeparatorsBoxSide& side : box.Sides)
        side.UpdateRectFromSeparators();
    return isFramed(box) ? std::optional(std::move(box)) : std::nullopt;
}

CSeparatorVariants CSeparatorsBoxCreatorByRect::collectSeparators(const CSRect& rect, bool isVertical) const
{
    // Only a first selection: addToSides tests each separator again, which also covers those that
    // a caller passes in.
    const CSRect around = InflatedAlong(rect, isVertical, maxOvershoot, maxGap);
    return CollectSeparatorVariantsInRect(content, around, isVertical, options.Kinds);
}

void CSeparatorsBoxCreatorByRect::addToSides(
    CSeparatorsBox& box, const CSeparatorVariants& separators, bool isVertical) const
{
    // The whole separator must fit, not just a part of it. For an edge from 100 to 300 and an
    // overshoot of 20, one from 85 to 310 is accepted, and one from 70 to 200 is not.
    const CSInterval allowed = GetExtentAlong(Inflated(box.Rect, maxOvershoot, maxOvershoot), isVertical);
    for (const CSeparatorVariant separator : separators) {
        Vtl::CheckInternal(separator.IsVertical() == isVertical);
        const CSRect& rect = separator.GetRect();
        if (!separator.IsOneOf(options.Kinds) || rect.IsEmpty() || !Contains(allowed, GetExtentAlong(rect, isVertical)))
            continue;
        // The first edge that is near enough takes the separator, so in a box thinner than the gap
        // it still counts for one side only, the left or the top.
        for (const TSide side : {isVertical ? S_Left : S_Top, isVertical ? S_Right : S_Bottom}) {
            const int edge = GetSideCoordinate(box.Rect, side);
            if (GetGap({edge, edge}, GetExtentAcross(rect, isVertical)) < maxGap) {
                box.Sides[side].Separators.Add(separator);
                break;
            }
        }
    }
}

bool CSeparatorsBoxCreatorByRect::isFramed(const CSeparatorsBox& box) const
{
    int covered = box.CalculateSidesCoverage();
    int sidesAtBorder = 0;
    for (const TSide side : AllSides) {
        const int border = GetSideCoordinate(content.GetPageRect(), side);
        // The half distance is rounded down: with a distance of 21, an edge 9 pixels from the
        // border counts and one 10 pixels from it doesn't.
        if (std::abs(GetSideCoordinate(box.Rect, side) - border) < borderDistance) {
            ++sidesAtBorder;
            covered += GetExtentAlong(box.Rect, IsVerticalSide(side)).Length();
        }
    }
    const int perimeter = 2 * (box.Rect.Width() + box.Rect.Height());
    // For a box of 200 by 100 and a ratio of 6/10, 360 of the 600 pixels must be covered: the top
    // and one vertical side give 300 and fail, both vertical sides with the top give 400 and pass.
    return sidesAtBorder <= options.MaxMissingSides && covered >= options.MinCoverageRatio * perimeter;
}

}
