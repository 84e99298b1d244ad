/*
 * Turns separators of one direction into the sides that boxes are built from, and supplies the
 * sides that a box lacks. Joining grows one side at a time until no candidate is left in reach. A
 * lacking side is first only a rectangle, derived from its two neighbours. Once a box carries that
 * rectangle, separators too short or stray to have formed a side there are looked up around it.
 */
#include "Separators/Boxes/BoxSides.h"

#include "Separators/JoinCandidates.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// Its ends are crossed over if both overlap: then only a blocker that spans all of the overlap meets it.
CSRect getRectBetween(const CSRect& a, const CSRect& b, bool isVertical)
{
    // Comes out reversed, start behind end, where the two extents don't meet.
    const auto getCommon = [&](bool isVerticalAxis) {
        const CSInterval first = GetExtentAlong(a, isVerticalAxis), second = GetExtentAlong(b, isVerticalAxis);
        return CSInterval(std::max(first.start, second.start), std::min(first.end, second.end));
    };
    // Extents 0 to 100 and 110 to 200 give start 110 and end 100; swapped, they are the gap from
    // 100 to 110.
    const CSInterval along = getCommon(isVertical);
    return MakeRect({along.end, along.start}, getCommon(!isVertical), isVertical);
}

}

Vtl::CArray<CSeparatorsBoxSide> JoinToSides(
    const CSeparatorVariants& separators, bool isVertical, int maxGap, const CRectangularAreasMapBody& blockers)
{
    Vtl::CArray<CSeparatorsBoxSide> sides;
    CJoinCandidates candidates(separators, &CSeparatorVariant::GetRect);
    const int count = separators.Size();
    for (int first = 0; first < count; ++first) {
        if (candidates.IsTaken(first))
            continue;
        CSeparatorsBoxSide side{separators[first].GetRect(), {separators[first]}};
        // Holds the side by reference, so each test measures the gap from the side as grown so
        // far.
        const auto isFree = [&](int other) {
            return blockers.FindOverlapping(getRectBetween(side.Rect, separators[other].GetRect(), isVertical)).empty();
        };
        candidates.StartGroup(first, InflatedAlong(side.Rect, isVertical, maxGap, 0));
        // Down the list, and round again until nothing is left to join.
        for (int limit = count;;) {
            const int other = candidates.FindLast(limit, isFree);
            if (other != CJoinCandidates::None) {
                side.Separators.Add(separators[other]);
                side.Rect |= separators[other].GetRect();
                candidates.AddToGroup(other, InflatedAlong(side.Rect, isVertical, maxGap, 0));
                limit = other;
            } else if (limit < count) {
                // Something was joined in this pass, so the longer side may now reach candidates
                // passed over before. Only a pass from the top that joins nothing ends the loop.
                limit = count;
            } else {
                break;
            }
        }
        sides.Add(std::move(side));
    }
    // Groups arise in the order of their first separators, and joining may have moved a side's
    // start since, so the order has to be made here.
    Vtl::QuickSort(sides, [isVertical](const CSeparatorsBoxSide& a, const CSeparatorsBoxSide& b) {
        return isVertical ? ByLeftThenTop(a.Rect, b.Rect) : ByTopThenLeft(a.Rect, b.Rect);
    });
    return sides;
}

CSRect GetMissingSideRect(TSide missing, const CSRect& previous, const CSRect& next)
{
    const bool isVertical = IsVerticalSide(missing);
    const CSInterval a = GetExtentAcross(previous, isVertical), b = GetExtentAcross(next, isVertical);
    // Ends are exclusive, hence the 1 taken off: right ends 200 and 204 give the pixel 201 to 202,
    // which ends at their middle. Left starts 10 and 14 give 12 to 13.
    const int position = IsStartSide(missing) ? (a.start + b.start) / 2 : (a.end + b.end) / 2 - 1;
    return MakeRect(GetExtentAlong(previous | next, isVertical), {position, position + 1}, isVertical);
}

// Handles the sides of one direction per call, and needs their rectangles set beforehand. Only the
// lists of separators change, not the rectangles. A separator isn't used up: several boxes may
// receive it.
void CompleteMissingSides(
    CSeparatorsBoxes& boxes, const CSeparatorVariants& separators, bool isVertical, int resolution)
{
    const int minTolerance = PointsToPixels(1, resolution) + 1;
    const CRectsIndex index(separators, &CSeparatorVariant::GetRect);
    for (CSeparatorsBox& box : boxes) {
        for (const TSide place : AllSides) {
            CSeparatorsBoxSide& side = box.Sides[place];
            if (IsVerticalSide(place) != isVertical || !side.Separators.empty())
                continue;
            const int thicknesses = GetExtentAlong(box.Sides[GetPreviousSide(place)].Rect, isVertical).Length() +
                                    GetExtentAlong(box.Sides[GetNextSide(place)].Rect, isVertical).Length();
            // Half the mean thickness of the two neighbours: 6 and 10 give 4. Two hairlines of one
            // pixel would give 0, so the minimum takes over.
            const int tolerance = std::max(thicknesses / 4, minTolerance);
            const CSRect window = InflatedAlong(side.Rect, isVertical, tolerance, 2 * tolerance);
            for (const int i : index.Find(window)) {
                const CSInterval across = GetExtentAcross(index[i], isVertical);
                // It must lie within the window lengthwise, and with more than half its thickness
                // across: at 5 pixels thick, at least 3. This keeps out longer lines that merely
                // pass by.
                if (Contains(GetExtentAlong(window, isVertical), GetExtentAlong(index[i], isVertical)) &&
                    GetOverlap(GetExtentAcross(window, isVertical), across) > across.Length() / 2)
                    side.Separators.Add(separators[i]);
            }
        }
    }
}

}
