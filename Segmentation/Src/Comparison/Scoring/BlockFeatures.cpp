#include "Comparison/Scoring/BlockFeatures.h"

namespace Velmora {

// All at once: uniting them one by one would take the square of their number.
static CRegionPtr uniteBlocks(const CFoundBlocks& blocks, std::same_as<TFoundBlockType> auto... types)
{
    Vtl::CArray<CSRect> rects;
    for (const auto& block : blocks) {
        if (((block->GetType() == types) || ...))
            rects.AppendArray(GetRegionSRects(block->GetRegion()));
    }
    return CreateRegionFromSRects(rects);
}

void AddContentFlags(const CFoundBlocks& blocks, CScoringFeatures& features)
{
    const auto count = [&](TFoundBlockType type) { return std::ranges::count(blocks, type, &CFoundBlock::GetType); };
    const auto screenshots = std::ranges::count_if(blocks, [](const CFoundBlock* block) {
        const auto* picture = dynamic_cast<const CFoundPictureBlock*>(block);
        return picture != nullptr && picture->IsScreenshot;
    });
    features.Add("HasText", count(FBT_Text) > 0);
    features.Add("TextBlocksCount", static_cast<double>(count(FBT_Text)));
    features.Add("HasPicture", count(FBT_Picture) > screenshots);
    features.Add("HasTable", count(FBT_Table) > 0);
    features.Add("HasChart", count(FBT_Chart) > 0);
    features.Add("HasScreenshot", screenshots > 0);
}

void AddProbabilityFeatures(
    const CDocumentModelContext& context, const CFoundBlocks& blocks, CScoringFeatures& features)
{
    const CRegionPtr text = uniteBlocks(blocks, FBT_Text), tables = uniteBlocks(blocks, FBT_Table),
                     pictures = uniteBlocks(blocks, FBT_Picture, FBT_Chart);
    const CRegionPtr background = context.GetRegion()->Clone();
    for (const CRegionPtr& region : {text, tables, pictures})
        background->Subtract(*region);

    // Each mean walks over all cells of its region.
    const auto addMean = [&](const char* name, const Vtl::CPtr<const CProbabilityImage>& image,
                             const CRegionPtr& region) {
        features.AddOnDemand(name, [image, region] { return image->CalculateMeanPixelValue(*region); });
    };
    const Vtl::CPtr<const CPageContent>& page = context.PageObjects->GetContent();
    const auto& [textImage, pictureImage, tableImage] = page->ProbabilityImages;
    addMean("MeanTextProbabilityByVMNet", textImage, text);
    addMean("MeanPictureProbabilityByVMNet", pictureImage, pictures);
    addMean("MeanTableProbabilityByVMNet", tableImage, tables);
    features.AddOnDemand("MeanBackgroundProbabilityByVMNet", [page, background] {
        const auto& images = page->ProbabilityImages;
        return CProbabilityImage::CalculateMeanBackgroundPixelValue(*background, {images[0], images[1], images[2]});
    });
    addMean("MeanTextOnPictureProbabilityByVMNet", textImage, pictures);
    addMean("MeanTableOnPictureProbabilityByVMNet", tableImage, pictures);
}

}
