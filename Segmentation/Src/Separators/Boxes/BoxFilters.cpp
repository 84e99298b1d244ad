#include "Separators/Boxes/BoxFilters.h"

#include "Platform/Vantle/BitSet.h"
#include "Platform/Vantle/HashTable.h"
#include "Platform/Vantle/Sort.h"
#include "Separators/RectsIndex.h"

#include <ranges>

namespace Velmora {

namespace {

void removeBoxes(CSeparatorsBoxes& boxes, const Vtl::CDynamicBitSet& removed)
{
    CSeparatorsBoxes kept;
    for (int i = 0; i < boxes.Size(); ++i)
        if (!removed.Has(i))
            kept.Add(std::move(boxes[i]));
    boxes = std::move(kept);
}

// A box that an earlier one has marked marks no further ones.
Vtl::CDynamicBitSet markOverlapping(const CRectsIndex& boxes)
{
    Vtl::CDynamicBitSet marked;
    for (int i = 0; i < boxes.Size(); ++i) {
        if (marked.Has(i))
            continue;
        for (const int other : boxes.Find(boxes[i])) {
            if (other > i) {
                marked.Set(i);
                marked.Set(other);
            }
        }
    }
    return marked;
}

// Whether the box is the inner one with this side moved outwards, where the two sides beside it don't follow.
bool addsLooseSide(const CSeparatorsBox& box, const CSRect& inner, TSide place)
{
    const CSRect added = GetStripBeside(inner, place, GetSideCoordinate(box.Rect, place));
    if ((inner | added) != box.Rect)
        return false;
    const bool isVertical = IsVerticalSide(place);
    const auto follows = [&](TSide beside) {
        return Intersects(GetExtentAcross(box.Sides[beside].Rect, isVertical), GetExtentAcross(added, isVertical));
    };
    return !follows(GetPreviousSide(place)) && !follows(GetNextSide(place));
}

bool isClosed(const CSeparatorsBox& box)
{
    return box.GetSidesCount() == std::ssize(AllSides);
}

// Finds closed boxes that have three sides in common with another one. Hundreds of frames may stand in each other: to
// test each against all others would take minutes.
class CThreeSidesIndex {
public:
    void Add(int box, const CSRect& rect)
    {
        for (const TSide place : AllSides)
            entries[place].Add({getOtherSides(rect, place), box});
    }
    void Sort()
    {
        for (CEntries& list : entries)
            std::ranges::sort(list);
    }
    // The numbers of those that may differ in this place only, ascending.
    auto Find(const CSRect& rect, TSide place) const
    {
        const auto found = std::ranges::equal_range(entries[place], getOtherSides(rect, place), {}, &CEntry::first);
        return std::views::values(found);
    }

private:
    using COtherSides = std::array<int, 3>;
    using CEntry = std::pair<COtherSides, int>;
    using CEntries = Vtl::CArray<CEntry>;

    static COtherSides getOtherSides(const CSRect& rect, TSide place)
    {
        return {GetSideCoordinate(rect, GetPreviousSide(place)), GetSideCoordinate(rect, GetNextSide(place)),
            GetSideCoordinate(rect, GetOppositeSide(place))};
    }

    CEntries entries[4]; // by TSide
};

// The boxes come by area, largest first. An open one goes if there is a closed one in it, a closed one if it only adds
// a loose side to another.
Vtl::CDynamicBitSet findRedundant(const CSeparatorsBoxes& boxes)
{
    const Vtl::CDynamicBitSet marked = markOverlapping(CRectsIndex(boxes, &CSeparatorsBox::Rect));
    Vtl::CArray<int> closed;
    CThreeSidesIndex closedBySides;
    for (int i = marked.Next(-1); i != -1; i = marked.Next(i)) {
        if (isClosed(boxes[i])) {
            closed.Add(i);
            closedBySides.Add(i, boxes[i].Rect);
        }
    }
    closedBySides.Sort();

    const auto isInside = [&](int inner, int outer) {
        return Contains(boxes[outer].Rect, boxes[inner].Rect) && boxes[outer].Rect != boxes[inner].Rect;
    };
    Vtl::CDynamicBitSet redundant;
    auto smaller = closed.begin();
    for (int i = marked.Next(-1); i != -1; i = marked.Next(i)) {
        if (smaller != closed.end() && *smaller == i) {
            ++smaller;
            const auto addsLooseSideInPlace = [&](TSide place) {
                return std::ranges::any_of(closedBySides.Find(boxes[i].Rect, place),
                    [&](int other) { return isInside(other, i) && addsLooseSide(boxes[i], boxes[other].Rect, place); });
            };
            if (std::ranges::any_of(AllSides, addsLooseSideInPlace))
                redundant.Set(i);
        } else if (std::any_of(smaller, closed.end(), [&](int other) { return isInside(other, i); })) {
            redundant.Set(i);
        }
    }
    return redundant;
}

}

void RemoveCrossedBoxes(Vtl::CArray<CBoxOutline>& outlines, const Vtl::CArray<CSeparatorsBoxSide>& sides, int tolerance)
{
    const CRectsIndex index(sides, &CSeparatorsBoxSide::Rect);
    std::erase_if(outlines, [&](const CBoxOutline& outline) {
        return std::ranges::any_of(index.Find(outline.Rect), [&](int side) {
            // The edges of a thin side cross over, so that it meets the box only well between the box's own sides.
            const CSRect core = Inflated(index[side], -tolerance, -tolerance);
            return Intersects(core, outline.Rect) && !Contains(outline.Rect, core);
        });
    });
}

void ResolveOverlappingBoxes(CSeparatorsBoxes& boxes)
{
    Vtl::QuickSort(
        boxes, [](const CSeparatorsBox& a, const CSeparatorsBox& b) { return GetArea(a.Rect) > GetArea(b.Rect); });
    removeBoxes(boxes, findRedundant(boxes));

    Vtl::CDynamicBitSet overlapping = markOverlapping(CRectsIndex(boxes, &CSeparatorsBox::Rect));
    overlapping.Clear(overlapping.Next(-1));
    removeBoxes(boxes, overlapping);
}

void RemoveBoxesWithSharedSeparators(CSeparatorsBoxes& boxes)
{
    if (boxes.Size() < 2)
        return;
    Vtl::CMap<const CSeparator*, int> owners;
    Vtl::CDynamicBitSet sharing;
    for (int i = 0; i < boxes.Size(); ++i) {
        for (const CSeparatorsBoxSide& side : boxes[i].Sides) {
            for (const CSeparatorVariant separator : side.Separators) {
                const int* const owner = owners.Find(&separator.GetSeparator());
                if (owner == nullptr) {
                    owners.Set(&separator.GetSeparator(), i);
                } else if (*owner != i) {
                    sharing.Set(*owner);
                    sharing.Set(i);
                }
            }
        }
    }
    removeBoxes(boxes, sharing);
}

}
