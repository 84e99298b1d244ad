/*
 * Turns the drawn separators of a page into layout blocks and groups those that form boxes. Blocks
 * lie in source-image coordinates, while the boxes are looked for in page coordinates, so each
 * rule keeps its page separator and its block side by side. The boxes that come back are matched
 * to the rules by the addresses of their separators. Rules that no box has claimed are then handed
 * out singly.
 */
#include "Separators/SeparatorsFinder.h"

#include "Platform/Vantle/HashTable.h"
#include "Platform/Vantle/Registry.h"
#include "Separators/SeparatorsBoxesBuilder.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Numbers/Units.h"

#include <set>

namespace Velmora {

namespace {

using Corvaine::IPageObjects;
using Corvaine::ISeparatorBlock;
using Corvaine::ISeparatorsBoxBlock;

// Ties a page separator to the block made from it. IsInBox is set once a box takes the block,
// which keeps it out of the single separators.
struct CRule {
    CSeparatorVariant Separator;
    Vtl::CPtr<ISeparatorBlock> Block;
    bool IsInBox = false;
};

CRegionPtr getSourceRegion(const IPageObjects& page, const CBlackSeparator& separator)
{
    // The conversion changes the region in place, so the separator's own shape is cloned first and
    // the page stays as it was.
    CRegionPtr region = separator.HasShape() ? separator.OwnRegion->Clone() : Image::CreateRegion(separator.GetRect());
    page.ConvertToSource(*region);
    return region;
}

CRegionPtr getSourceRegion(const IPageObjects& page, const CDottedSeparator& separator)
{
    Vtl::CRect rect = separator.GetRect();
    page.ConvertToSource(rect);
    return Image::CreateRegion(rect);
}

// Whether what is horizontal on the page is vertical in the source image.
bool isTurnedSideways(const IPageObjects& page)
{
    // Compares the two ends of the page's top edge after conversion. If (0, 0) and (1000, 0)
    // become (0, 1000) and (0, 0), the edge runs 1000 down and 0 across, so the page is turned; a
    // slight skew does not count.
    Vtl::CPoint start{0, 0}, end{page.GetContent()->GetPageRect().right, 0};
    page.ConvertToSource(start);
    page.ConvertToSource(end);
    return std::abs(end.y - start.y) > std::abs(end.x - start.x);
}

// The direction is the one in the source image. The line runs through the middle of the region's
// bounding rectangle: a vertical one of 100-104 by 20-320 goes from (102, 20) to (102, 320).
Vtl::CPtr<ISeparatorBlock> createSeparatorBlock(const CRegionPtr& region, bool isVertical)
{
    const auto block = Vtl::CreateObject<ISeparatorBlock>(u"Corvaine.SeparatorBlock");
    block->Region = region;
    block->BlockMode = Corvaine::BM_Background;
    const CSRect rect = GetRegionRect(*region);
    const int x = GetCenterX(rect), y = GetCenterY(rect);
    block->StartPoint = isVertical ? Vtl::CPoint{x, rect.top} : Vtl::CPoint{rect.left, y};
    block->EndPoint = isVertical ? Vtl::CPoint{x, rect.bottom} : Vtl::CPoint{rect.right, y};
    return block;
}

Vtl::CArray<CRule> collectRules(const IPageObjects& page, const Image::IRegion& searchRegion)
{
    const Vtl::CRect imageRect = page.GetSourceRect();
    const bool isTurned = isTurnedSideways(page);
    Vtl::CArray<CRule> rules;
    const auto collect = [&](const auto& collections, int type) {
        for (const bool isVertical : {false, true}) {
            for (const auto& separator : *collections[isVertical]) {
                Vtl::CheckInternal(separator->IsVertical == isVertical);
                const CRegionPtr region = getSourceRegion(page, *separator);
                // Clipping comes before the test, so a rule that runs past the image's edge is
                // judged by the part inside. One that lies wholly outside becomes empty and is
                // skipped.
                region->IntersectWithRect(imageRect);
                if (region->IsEmpty() || !searchRegion.Contains(*region))
                    continue;
                // On a turned page the direction flips: a horizontal rule gives false != true and
                // becomes a vertical block.
                const auto block = createSeparatorBlock(region, isVertical != isTurned);
                block->SeparatorType = type;
                block->Thickness = CeilRational(separator->EstimateThickness());
                block->IsInverted = separator->IsInverted;
                rules.Add({&*separator, block});
            }
        }
    };
    collect(page.GetContent()->BlackSeparators, Corvaine::ST_Black);
    collect(page.GetContent()->DottedSeparators, Corvaine::ST_Dotted);
    return rules;
}

CSeparatorsBoxes buildBoxes(
    const IPageObjects& page, const Image::IRegion& searchRegion, const Vtl::CArray<CRule>& rules)
{
    // The builder gets page coordinates, and the conversion works in place, so it is done on a
    // copy; the caller still needs the region in source coordinates.
    const CRegionPtr area = searchRegion.Clone();
    page.ConvertToPage(*area);
    CSeparatorsBoxesBuilder builder(*area, page.GetContent()->GetResolution());
    for (const CRule& rule : rules)
        builder.AddSeparator(rule.Separator);
    return builder.BuildBoxes();
}

// Marks the rules of these numbers as taken.
Vtl::CPtr<ISeparatorsBoxBlock> createBoxBlock(
    const std::set<int>& numbers, Vtl::CArray<CRule>& rules, const Image::IRegion& searchRegion)
{
    const auto block = Vtl::CreateObject<ISeparatorsBoxBlock>(u"Corvaine.SeparatorsBoxBlock");
    Vtl::CArray<Vtl::CRect> rects;
    // The set names a separator that belongs to several sides just once and keeps the order of
    // collectRules. The check below therefore fires only if a rule was already taken by another
    // box.
    for (const int number : numbers) {
        CRule& rule = rules[number];
        Vtl::CheckInternal(!rule.IsInBox);
        rule.IsInBox = true;
        block->Separators.Add(rule.Block);
        rects.Add(rule.Block->Region->GetBoundingRect());
    }
    // The region is made of the bounding rectangles of the rules, not of the space they enclose.
    // Such a rectangle can stick out of the search region even if the rule itself does not, hence
    // the clipping.
    block->Region = Image::CreateRegionFromRects(rects);
    block->Region->IntersectWith(searchRegion);
    block->BlockMode = Corvaine::BM_Background;
    return block;
}

}

CFoundSeparators CSeparatorsFinder::FindSeparators(const Image::IRegion& searchRegion) const
{
    Vtl::CArray<CRule> rules = collectRules(page, searchRegion);
    // The address identifies a separator even when its variant is copied, as happens in the loop
    // over the sides. The lookup expects the boxes to hold only separators that were given to the
    // builder.
    Vtl::CMap<const CSeparator*, int> ruleNumbers;
    for (int i = 0; i < rules.Size(); ++i)
        ruleNumbers.Set(&rules[i].Separator.GetSeparator(), i);

    CFoundSeparators found;
    for (const CSeparatorsBox& box : buildBoxes(page, searchRegion, rules)) {
        std::set<int> numbers;
        for (const CSeparatorsBoxSide& side : box.Sides)
            for (const CSeparatorVariant separator : side.Separators)
                numbers.insert(ruleNumbers[&separator.GetSeparator()]);
        found.Boxes.Add(createBoxBlock(numbers, rules, searchRegion));
    }
    for (const CRule& rule : rules)
        if (!rule.IsInBox)
            found.Separators.Add(rule.Block);
    return found;
}

}
