#include "FoundLayout/SkippedXRasterImagesAdder.h"

#include "Platform/Objects/RectangularAreasMap.h"

namespace Velmora {

// What pictures and charts cover. A page may consist of thousands of images: one region of them all would be slow.
struct CSkippedXRasterImagesAdder::CCoverage {
    CDocumentImages ClaimedImages;               // by the blocks that the analysis has found
    Vtl::CArray<Vtl::CPtr<CShapedObject>> Areas; // of those, and of the pictures added so far
    CRectangularAreasMapBody AreasMap;

    template<class TBlock>
    void AddBlocks(const CFoundBlocks& blocks)
    {
        for (const auto& block : CollectFoundBlocks<TBlock>(blocks)) {
            for (AuxInfo::IDocumentImage* image : block->DocumentImages)
                ClaimedImages.Add(image);
            AddArea(block->GetRegion());
        }
    }

    void AddArea(const Image::IRegion& region)
    {
        const Vtl::CPtr<CShapedObject> area = new CShapedObject(GetRegionRect(region));
        area->OwnRegion = region.Clone();
        Areas.Add(area);
        AreasMap.AddObject(area);
    }

    bool Covers(const Image::IRegion& region) const
    {
        const CRegionPtr rest = region.Clone();
        for (const int index : AreasMap.FindOverlapping(region.GetBoundingRect()))
            rest->Subtract(*Areas[index]->OwnRegion);
        return rest->IsEmpty();
    }
};

void CSkippedXRasterImagesAdder::Add(CFoundLayout& layout) const
{
    const CFoundBlocks blocks = layout.GetBlocks();
    CCoverage coverage;
    coverage.AddBlocks<CFoundPictureBlock>(blocks);
    coverage.AddBlocks<CFoundChartBlock>(blocks);

    const CPageContent& content = *page.GetContent();
    for (const CWordFragments* fragments : {&*content.WordFragments, &*content.VertWordFragments}) {
        for (const auto& fragment : *fragments)
            addFragment(*fragment, coverage, *layout.Root);
    }
}

// A fragment that was skipped as a whole becomes a picture as a whole; of any other, each skipped image does.
void CSkippedXRasterImagesAdder::addFragment(
    const CWordFragment& fragment, CCoverage& coverage, CFoundContainerBlock& root) const
{
    CDocumentImages images;
    fragment.AddXPicturesTo(images);
    if (images.IsEmpty())
        return;

    const auto isClaimed = [&](AuxInfo::IDocumentImage* image) { return coverage.ClaimedImages.Has(image); };
    if (std::none_of(images.begin(), images.end(), isClaimed)) {
        addPicture(*fragment.GetRegion(), images, coverage, root);
        return;
    }
    for (AuxInfo::IDocumentImage* image : images) {
        if (isClaimed(image))
            continue;
        Vtl::CRect rect = image->GetRect();
        page.ConvertToPage(rect);
        CDocumentImages single;
        single.Add(image);
        addPicture(*Image::CreateRegion(rect), single, coverage, root);
    }
}

void CSkippedXRasterImagesAdder::addPicture(
    const Image::IRegion& region, const CDocumentImages& images, CCoverage& coverage, CFoundContainerBlock& root) const
{
    if (!analysedRegion.Contains(region) || coverage.Covers(region))
        return;
    coverage.AddArea(region);
    AddBlocksOfParts<CFoundPictureBlock>(
        root, region, CFoundPictureProperties{.IsBackground = true, .DocumentImages = images});
}

}
