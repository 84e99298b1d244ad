#include "Separators/Boxes/BoxFilters.h"

#include "Platform/Vantle/BitSet.h"
#include "Platform/Vantle/HashTable.h"
#include "Platform/Vantle/Sort.h"
#include "Separators/RectsIndex.h"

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

bool isRedundant(const CSeparatorsBox& box, const CSeparatorsBox& inner)
{
    const auto isClosed = [](const CSeparatorsBox& tested) { return tested.GetSidesCount() == std::ssize(AllSides); };
    if (!Contains(box.Rect, inner.Rect) || box.Rect == inner.Rect || !isClosed(inner))
        return false;
    return !isClosed(box) ||
           std::ranges::any_of(AllSides, [&](TSide place) { return addsLooseSide(box, inner.Rect, place); });
}

Vtl::CDynamicBitSet findRedundant(const CSeparatorsBoxes& boxes)
{
    const CRectsIndex index(boxes, &CSeparatorsBox::Rect);
    const Vtl::CDynamicBitSet marked = markOverlapping(index);
    Vtl::CDynamicBitSet redundant;
    for (int i = marked.Next(-1); i != -1; i = marked.Next(i)) {
        const auto makesRedundant = [&](int other) { return marked.Has(other) && isRedundant(boxes[i], boxes[other]); };
        if (std::ranges::any_of(index.Find(boxes[i].Rect), makesRedundant))
            redundant.Set(i);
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
