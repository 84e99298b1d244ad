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

    const auto& [textImage, pictureImage, tableImage] = context.PageObjects->GetContent()->ProbabilityImages;
    features.Add("MeanTextProbabilityByVMNet", textImage->CalculateMeanPixelValue(*text));
    features.Add("MeanPictureProbabilityByVMNet", pictureImage->CalculateMeanPixelValue(*pictures));
    features.Add("MeanTableProbabilityByVMNet", tableImage->CalculateMeanPixelValue(*tables));
    features.Add("MeanBackgroundProbabilityByVMNet",
        CProbabilityImage::CalculateMeanBackgroundPixelValue(*background, {textImage, tableImage, pictureImage}));
    features.Add("MeanTextOnPictureProbabilityByVMNet", textImage->CalculateMeanPixelValue(*pictures));
    features.Add("MeanTableOnPictureProbabilityByVMNet", tableImage->CalculateMeanPixelValue(*pictures));
}

}
