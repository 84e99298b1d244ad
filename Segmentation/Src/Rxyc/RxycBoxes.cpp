#include "Rxyc/RxycBoxes.h"

#include "Separators/SeparatorsBoxesBuilder.h"

namespace Velmora {

using CBoxPointers = Vtl::CArray<const CSeparatorsBox*>;

static bool liesInRegion(const CSeparatorsBox& box, const Image::IRegion& region)
{
    return std::ranges::all_of(
        box.Sides, [&](const CSeparatorsBoxSide& side) { return region.ContainsRect(side.Rect & box.Rect); });
}

static bool isInnerInView(const CSeparatorsBox& box, const Image::IRegion& region)
{
    const CSRect inner = box.GetInnerRect(), view = GetRegionRect(region);
    return region.IntersectsRect(inner) && !Contains(inner, view) && (box.Rect == view || !Contains(box.Rect, view));
}

// Keeps the boxes free of any that lies in another.
static void addUnlessEnclosed(const CSeparatorsBox& box, CBoxPointers& boxes)
{
    if (std::ranges::any_of(boxes, [&](const CSeparatorsBox* other) { return Contains(other->Rect, box.Rect); }))
        return;
    std::erase_if(boxes, [&](const CSeparatorsBox* other) { return Contains(box.Rect, other->Rect); });
    boxes.Add(&box);
}

static CSeparatorsBoxes copyNotOverlapping(const CBoxPointers& boxes)
{
    CSeparatorsBoxes result;
    for (const CSeparatorsBox* const box : boxes) {
        const auto overlaps = [box](const CSeparatorsBox* other) {
            return other != box && Intersects(other->Rect, box->Rect);
        };
        if (std::ranges::none_of(boxes, overlaps))
            result.Add(*box);
    }
    return result;
}

static void replaceBoxes(const Image::IRegion& region, const CSeparatorsBoxes& newBoxes, CSeparatorsBoxes& boxes)
{
    const CSRect rect = GetRegionRect(region);
    std::erase_if(
        boxes, [&](const CSeparatorsBox& box) { return Intersects(box.Rect, rect) && liesInRegion(box, region); });
    boxes.AppendArray(newBoxes);
}

void CRxycBoxes::AddPendingRegion(const Vtl::CPtr<const Image::IRegion>& region)
{
    if (!region->IsEmpty())
        pendingRegions.Add({GetRegionRect(*region), region});
}

CSeparatorsBoxes CRxycBoxes::Get(const Image::IRegion& region, TRxycBoxesSet set, TRxycBoxesChoice choice)
{
    const CSRect rect = GetRegionRect(region);
    for (int i = pendingRegions.Size() - 1; i >= 0; --i) {
        if (Intersects(pendingRegions[i].Rect, rect) && region.Intersects(*pendingRegions[i].Region)) {
            findBoxes(*pendingRegions[i].Region);
            pendingRegions.DeleteAt(i);
        }
    }

    const auto isChosen = choice == TRxycBoxesChoice::InRegion ? liesInRegion : isInnerInView;
    CBoxPointers chosen;
    for (const CSeparatorsBox& box : set == TRxycBoxesSet::Tight ? tightBoxes : looseBoxes)
        if (Intersects(box.Rect, rect) && isChosen(box, region))
            addUnlessEnclosed(box, chosen);
    return copyNotOverlapping(chosen);
}

void CRxycBoxes::findBoxes(const Image::IRegion& region)
{
    CSeparatorsBoxesBuilder builder(region, content.GetResolution());
    builder.CollectSeparatorsInArea(content, SK_Visible, TAreaFit::Overlapping);
    const auto build = [&](int gapFactor) {
        return builder.BuildBoxes(
            {.MaxGap = CSeparatorsBoxesParams().MaxGap * gapFactor, .ShouldKeepCrossedBoxes = true});
    };
    replaceBoxes(region, build(1), tightBoxes);
    const CSeparatorsBoxes loose = build(2);
    replaceBoxes(region, loose.empty() ? build(4) : loose, looseBoxes);
}

}
