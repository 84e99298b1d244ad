/*
 * Finds boxes of separators lazily and answers which of them matter to a region. A question first
 * searches the pending regions that it meets, which adds boxes to the tight and loose sets and
 * marks older ones as replaced; then it filters one set down to separate outermost boxes. Since a
 * question can change the stored sets, its answer holds for the state at that moment.
 */
#include "Rxyc/RxycBoxes.h"

#include "Separators/SeparatorsBoxesBuilder.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

#include <ranges>

namespace Velmora {

static bool liesInRegion(const CSeparatorsBox& box, const Image::IRegion& region)
{
    // Only the sides are tested, so the inside of the box may have parts that the region lacks.
    // They are clipped to the box because a separator may run on beyond its corner.
    return std::ranges::all_of(
        box.Sides, [&](const CSeparatorsBoxSide& side) { return region.ContainsRect(side.Rect & box.Rect); });
}

static bool isInnerInView(const CSeparatorsBox& box, const Image::IRegion& region)
{
    // The region stands here with its bounding rectangle. A box of just that size is let through
    // as long as its inside is smaller.
    const CSRect inner = box.GetInnerRect(), view = GetRegionRect(region);
    return region.IntersectsRect(inner) && !Contains(inner, view) && (box.Rect == view || !Contains(box.Rect, view));
}

// Those for which no other one that overlaps them is an obstacle: isObstacle(other, own), both by their indices.
template<class TBox>
static Vtl::CArray<const TBox*> keepUnhindered(const Vtl::CArray<const TBox*>& boxes, const auto& isObstacle)
{
    CRectangularAreasMapBody map;
    for (const TBox* const box : boxes)
        map.AddObject(box);
    // Each box is judged against all that were given, not just those kept so far, so two that
    // hinder each other both go. The map is filled in the order of the array, which makes its
    // indices valid for both.
    Vtl::CArray<const TBox*> kept;
    for (int i = 0; i < boxes.Size(); ++i) {
        const auto hinders = [&](int other) { return other != i && isObstacle(other, i); };
        if (std::ranges::none_of(map.FindOverlapping(boxes[i]->GetRect()), hinders))
            kept.Add(boxes[i]);
    }
    return kept;
}

void CRxycBoxes::AddPendingRegion(const Vtl::CPtr<const Image::IRegion>& region)
{
    if (!region->IsEmpty())
        pendingRegions.Add(new CPendingRegion(*region));
}

CSeparatorsBoxes CRxycBoxes::Get(const Image::IRegion& region, TRxycBoxesSet set, TRxycBoxesChoice choice)
{
    searchPendingRegions(region);

    const auto isChosen = choice == TRxycBoxesChoice::InRegion ? liesInRegion : isInnerInView;
    auto chosen = CollectObjectsInRect(set == TRxycBoxesSet::Tight ? tightBoxes : looseBoxes, GetRegionRect(region));
    std::erase_if(chosen, [&](const CFoundBox* found) { return found->IsReplaced || !isChosen(found->Box, region); });
    const auto outermost = keepUnhindered(chosen, [&](int other, int own) {
        const CSRect &outer = chosen[other]->GetRect(), &inner = chosen[own]->GetRect();
        // Of equal boxes the first wins; by containment alone they would remove each other.
        return outer == inner ? other < own : Contains(outer, inner);
    });

    CSeparatorsBoxes boxes;
    // Nested boxes must be gone by now, or an outer box would be dropped for overlapping its own
    // inner one.
    for (const CFoundBox* const found : keepUnhindered(outermost, [](int, int) { return true; }))
        boxes.Add(found->Box);
    return boxes;
}

// Those that the region meets, the latest first.
void CRxycBoxes::searchPendingRegions(const Image::IRegion& region)
{
    const auto nearby = CollectObjectsInRect(pendingRegions, GetRegionRect(region));
    for (const CPendingRegion* const pending : std::views::reverse(nearby)) {
        // Rectangles may overlap where the regions themselves don't meet; such a region stays
        // pending for a later question.
        if (!pending->IsSearched && region.Intersects(*pending->Region)) {
            findBoxes(*pending->Region);
            pending->IsSearched = true;
        }
    }
}

void CRxycBoxes::findBoxes(const Image::IRegion& region)
{
    CSeparatorsBoxesBuilder builder(region, content.GetResolution());
    builder.CollectSeparatorsInArea(content, SK_Visible, TAreaFit::Overlapping);
    const auto build = [&](int gapFactor) {
        return builder.BuildBoxes(
            {.MaxGap = CSeparatorsBoxesParams().MaxGap * gapFactor, .ShouldKeepCrossedBoxes = true});
    };
    // The tight set is renewed even when nothing is found, which retires its old boxes in the
    // region.
    replaceBoxes(region, build(1), tightBoxes);
    const CSeparatorsBoxes loose = build(2);
    replaceBoxes(region, loose.empty() ? build(4) : loose, looseBoxes);
}

void CRxycBoxes::replaceBoxes(const Image::IRegion& region, const CSeparatorsBoxes& newBoxes, CFoundBoxes& boxes)
{
    // Marking comes before adding, or the new boxes would be marked along with the old. A box with
    // a side that leaves the region stays valid.
    for (const CFoundBox* const found : CollectObjectsInRect(boxes, GetRegionRect(region)))
        found->IsReplaced = found->IsReplaced || liesInRegion(found->Box, region);
    for (const CSeparatorsBox& box : newBoxes)
        boxes.Add(new CFoundBox(box));
}

}
