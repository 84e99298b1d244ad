/*
 * Derives the properties of a box from the separators on its four sides: their kinds, the space
 * they leave inside and how much of the perimeter they cover. The sides' rectangles are stored
 * apart from their separators, so GetInnerRect depends on the former, while the counts, kinds and
 * coverage depend on the latter.
 */
#include "Toolset/Src/Separators/SeparatorsBox.h"

#include "Toolset/Src/Geometry/Intervals.h"

namespace Velmora {

bool CSeparatorsBoxSide::Contains(CSeparatorVariant separator) const
{
    return std::ranges::find(Separators, separator) != Separators.end();
}

CSeparatorKinds CSeparatorsBoxSide::GetKinds() const
{
    CSeparatorKinds kinds;
    for (const CSeparatorVariant separator : Separators)
        kinds |= separator.GetKind();
    return kinds;
}

void CSeparatorsBoxSide::UpdateRectFromSeparators()
{
    // Starting from nothing drops the old rectangle, so a side without separators loses even the
    // place where it would be.
    Rect = {};
    for (const CSeparatorVariant separator : Separators)
        Rect |= separator.GetRect();
}

CSRect CSeparatorsBox::GetInnerRect() const
{
    CSRect inner = Rect;
    // A side can only shrink the result: one that lies wholly outside the box leaves that edge
    // where it was. A missing side with a rectangle counts as well.
    if (const CSRect& side = Sides[S_Left].Rect; !side.IsEmpty())
        inner.left = std::max(inner.left, side.right);
    if (const CSRect& side = Sides[S_Top].Rect; !side.IsEmpty())
        inner.top = std::max(inner.top, side.bottom);
    if (const CSRect& side = Sides[S_Right].Rect; !side.IsEmpty())
        inner.right = std::min(inner.right, side.left);
    if (const CSRect& side = Sides[S_Bottom].Rect; !side.IsEmpty())
        inner.bottom = std::min(inner.bottom, side.top);
    return inner;
}

bool CSeparatorsBox::HasSeparator(CSeparatorVariant separator) const
{
    return std::ranges::any_of(Sides, [&](const CSeparatorsBoxSide& side) { return side.Contains(separator); });
}

int CSeparatorsBox::GetSidesCount() const
{
    return static_cast<int>(
        std::ranges::count_if(Sides, [](const CSeparatorsBoxSide& side) { return !side.Separators.empty(); }));
}

CSeparatorKinds CSeparatorsBox::GetKinds() const
{
    CSeparatorKinds kinds;
    for (const CSeparatorsBoxSide& side : Sides)
        kinds |= side.GetKinds();
    return kinds;
}

int CSeparatorsBox::CalculateSidesCoverage() const
{
    if (Rect.IsEmpty())
        return 0;
    int coverage = 0;
    for (const TSide side : AllSides) {
        CIntervals covered;
        for (const CSeparatorVariant separator : Sides[side].Separators) {
            // A rectangle without thickness could still have a length along the side and would be
            // counted.
            if (!separator.GetRect().IsEmpty())
                covered.Add(GetExtentAlong(separator.GetRect(), IsVerticalSide(side)));
        }
        // Clipping drops what sticks out beyond the box, and uniting makes overlaps count once. On
        // a top side with columns 100 to 200, separators at 80 to 140 and 130 to 160 give 100 to
        // 160, so 60.
        ClipIntervals(GetExtentAlong(Rect, IsVerticalSide(side)), covered);
        IntervalsSortAndUniteClose(covered, 0);
        coverage += IntervalsTotalLength(covered);
    }
    return coverage;
}

}
