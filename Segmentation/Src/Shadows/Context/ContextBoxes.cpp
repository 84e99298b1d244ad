/*
 * Collects boxes from two sources, black and dotted rules and the surroundings of large drawings,
 * and puts them into one list. The list is sorted by area before overlapping boxes are dropped,
 * and only then loses those that leave the region or fill nearly the whole page.
 */
#include "Shadows/Context/ContextBoxes.h"

#include "Separators/SeparatorsBoxCreatorByRect.h"
#include "Separators/SeparatorsBoxesBuilder.h"
#include "Shadows/Context/ShadowMeasures.h"
#include "Toolset/Src/Images/Regions.h"

namespace Velmora {

static CSeparatorsBoxes buildBoxesOfRules(
    const CRegionObjects& objects, const Image::IRegion& region, const CPageContent& content)
{
    CSeparatorsBoxesBuilder builder(region, content.GetResolution());
    const CSRect regionRect = GetRegionRect(region);
    const auto add = [&](const auto& separators) {
        for (const auto* separator : separators) {
            // Tests against the region's bounding rectangle, not its exact shape.
            if (Contains(regionRect, separator->GetRect()))
                builder.AddSeparator(separator);
        }
    };
    add(objects.BlackSeparators);
    add(objects.DottedSeparators);
    return builder.BuildBoxes({.ShouldAllowMissingSide = true, .ShouldKeepCrossedBoxes = true});
}

static CSeparatorsBoxes buildBoxesAroundDrawings(
    const Image::IRegion& region, const CPageContent& content, int textHeight)
{
    const CSeparatorsBoxCreatorByRect creator(content, textHeight);
    CSeparatorsBoxes boxes;
    for (const CSRect& drawing : CollectLargeRectsInRegion(*content.DrawnComponents, region, textHeight)) {
        if (auto box = creator.CreateBox(drawing))
            boxes.Add(std::move(*box));
    }
    return boxes;
}

CSeparatorsBoxes FindContextBoxes(
    const CRegionObjects& objects, const Image::IRegion& region, const CPageContent& content, int textHeight)
{
    CSeparatorsBoxes boxes = buildBoxesOfRules(objects, region, content);
    boxes.AppendArray(buildBoxesAroundDrawings(region, content, textHeight));
    // The order decides which of two overlapping boxes survives, so the sort must come first. It
    // is stable: at equal area a box of rules stays ahead of one around a drawing.
    std::ranges::stable_sort(boxes, std::greater(), [](const CSeparatorsBox& box) { return GetArea(box.Rect); });
    DropCoveringLaterOnes(boxes);

    const CSRect regionRect = GetRegionRect(region), pageRect = content.GetPageRect();
    // On a page of 1000 by 1000 pixels, a box that covers 900000 of them or more goes.
    std::erase_if(boxes, [&](const CSeparatorsBox& box) {
        return !Contains(regionRect, box.Rect) || GetArea(box.Rect & pageRect) >= 9 * GetArea(pageRect) / 10;
    });
    return boxes;
}

}
