/*
 * Sets up the root block from the page's words and zones, and runs one of two splitters on it, at
 * most one per page. The ordinary cut waits for the first coverage; the CJK cut has its own entry
 * and claims the page for itself. Either way, the coverage is then read from the finished tree.
 */
#include "Rxyc/RxycPage.h"

#include "Rxyc/Cjk/CjkRxycSplitter.h"
#include "Rxyc/RxycSplitter.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

CRxycPage::CRxycPage(const Image::IRegion& area, const CPagePtr& objects, const CRxycPageOptions& options)
    : CRectangularObject(GetRegionRect(area)),
      area(area.Clone()),
      objects(objects),
      languageGroup(objects->GetLanguageInfo()->GetLanguageGroup()),
      isHorizontalTextOnly(options.IsHorizontalTextOnly),
      boxes(*objects->GetContent()),
      root(*this, GetRect())
{
    // The member is meant, not the parameter of the same name: the boxes keep the page's own copy.
    boxes.AddPendingRegion(this->area);
    fillRoot(options.ExtraRects);
}

void CRxycPage::fillRoot(const Vtl::CArray<CSRect>& extraRects)
{
    const auto addWords = [this](const CWordFragments& words) {
        for (const CWordFragment* const word : CollectObjectsInRegion(words, *area))
            if (!isHorizontalTextOnly || !word->IsVertical)
                root.AddWordFragment(word);
    };
    addWords(*GetContent().WordFragments);
    addWords(*GetContent().VertWordFragments);

    // The words must be in the root by now, as this rectangle is drawn around them.
    CSRect rect = root.CalculateContentRect();
    for (const CInvertedZone* const zone : CollectObjectsInRegion(*GetContent().InvertedZones, *area))
        rect |= zone->GetRect();
    for (const CSRect& extraRect : extraRects)
        if (area->ContainsRect(extraRect))
            rect |= extraRect;
    // Zones may reach past the area, so the result is clipped to its rectangle.
    root.SetRect(rect & GetRect());
}

void CRxycPage::EnsureSplit()
{
    if (!isSplit)
        CRxycSplitter(*this).Split();
    isSplit = true;
}

CRxycCoverage CRxycPage::CreateCoverage(CQuality minQuality, const CRxycBlockDivisionRule* rule)
{
    EnsureSplit();
    return {*this, minQuality, rule};
}

CRxycCoverage CRxycPage::CreateCoverage(
    const Image::IRegion& region, CQuality minQuality, const CRxycBlockDivisionRule* rule)
{
    EnsureSplit();
    return {*this, region, minQuality, rule};
}

CRxycCoverage CRxycPage::CreateCjkCoverage(const CLineFragments& lines, const Vtl::CArray<CSRect>& protectedRects,
    const Vtl::CArray<CSRect>& additionalRects, const Vtl::CArray<CRegionPtr>& candidateRegions,
    const CRxycBlockDivisionRule* rule)
{
    Vtl::CheckInternal(!isSplit);
    // Set before the run, so that no later coverage starts the ordinary splitter on this tree.
    isSplit = true;
    CCjkRxycSplitter(*this, lines, protectedRects, additionalRects, candidateRegions).Run();
    // With the worst quality as the least one, only the rule can keep a divided block whole.
    return {*this, CQuality::WorstQuality, rule};
}

}
