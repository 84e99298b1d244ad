#include "Comparison/Scoring/BlockFeatures.h"

#include "Pictures/Quality/Drawings.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Units.h"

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

// Between the table and the nearest rule there that is as wide; empty if that runs along the edge, or if there is none.
static CSRect findGapToRule(const CPageContent& page, const CSRect& table, const CSRect& place)
{
    CSRect nearest;
    int leastHeight = INT16_MAX;
    for (const CSeparatorVariant rule : CollectSeparatorVariantsInRect(page, place, /*isVertical*/ false, SK_Ruled)) {
        const int top = std::min(rule.GetBottom(), +table.bottom), bottom = std::max(rule.GetTop(), +table.top);
        if (10 * std::abs(rule.GetWidth() - table.Width()) <= table.Width() && bottom - top < leastHeight) {
            leastHeight = bottom - top;
            nearest = CSRect(table.left, top, table.right, bottom);
        }
    }
    return nearest;
}

// The words of the lowest row in that place, from left to right.
static Vtl::CArray<CSRect> findLastRow(const CPageContent& page, const CSRect& place, int lineHeight)
{
    auto words = CollectObjectsInRect(*page.WordFragments, place);
    std::erase_if(
        words, [&](const CWordFragment* word) { return !word->HasKernel() || word->KernelEnd > place.bottom; });
    int baseline = place.top;
    for (const CWordFragment* const word : words)
        baseline = std::max<int>(baseline, word->KernelEnd);
    Vtl::CArray<CSRect> row;
    for (const CWordFragment* const word : words) {
        if (baseline - word->KernelEnd <= lineHeight / 3)
            row.push_back(word->GetRect());
    }
    std::ranges::sort(row, {}, &CSRect::left);
    return row;
}

// The row just above the table if its words stand as far apart as columns, else empty.
static CSRect findHeadOnWhite(const CPageContent& page, const CSRect& table, int lineHeight)
{
    constexpr int minGap = 2; // in lines; justified text has smaller ones
    const CSRect above(table.left, table.top - 2 * lineHeight, table.right, table.top + lineHeight / 4);
    CSRect row;
    int wideGaps = 0;
    for (const CSRect& word : findLastRow(page, above, lineHeight)) {
        wideGaps += !row.IsEmpty() && word.left - row.right > minGap * lineHeight;
        row |= word;
    }
    return wideGaps >= 2 && table.top - row.bottom < lineHeight / 2 ? row : CSRect();
}

// Whether there is only a short text in the middle of the last row: the rule below it ends the page, and no table.
static bool endsWithPageNumber(const CPageContent& page, const CSRect& gap, int lineHeight)
{
    const CSRect row = GetBoundingRect(findLastRow(page, gap, lineHeight));
    return !row.IsEmpty() && 3 * std::min(row.left - gap.left, gap.right - row.right) > gap.Width();
}

static double countLinesCutOffTables(const CPageContent& page, const CFoundBlocks& blocks)
{
    const int lineHeight = PointsToPixels(12, page.GetResolution()), reach = 5 * lineHeight;
    int height = 0;
    for (const auto& table : blocks) {
        if (table->GetType() != FBT_Table)
            continue;
        const auto hasOther = [&](TFoundBlockType type, const CSRect& place) {
            return std::ranges::any_of(blocks, [&](const auto& block) {
                return block != table && block->GetType() == type && Intersects(block->GetRect(), place);
            });
        };
        const CSRect& rect = table->GetRect();
        const CSRect above(rect.left, rect.top - reach, rect.right, rect.top + lineHeight / 2);
        const CSRect below(rect.left, rect.bottom - lineHeight / 2, rect.right, rect.bottom + reach);
        const CSRect head = findHeadOnWhite(page, rect, lineHeight);
        if (!head.IsEmpty() && hasOther(FBT_Text, head) && !hasOther(FBT_Table, head))
            height += lineHeight;
        for (const CSRect& place : {above, below}) {
            const CSRect gap = findGapToRule(page, rect, place);
            if (place == below && endsWithPageNumber(page, gap, lineHeight))
                continue;
            // Rows stand close to their rule, unlike text below a running title. Between two tables it may be the title
            // of the other one.
            const CSRect rowAtRule = place == above ? CSRect(gap.left, gap.top, gap.right, gap.top + lineHeight)
                                                    : CSRect(gap.left, gap.bottom - lineHeight, gap.right, gap.bottom);
            if (gap.Height() >= lineHeight && hasOther(FBT_Text, rowAtRule) &&
                !hasOther(FBT_Table, Inflated(gap, 0, lineHeight)))
                height += gap.Height();
        }
    }
    return static_cast<double>(height) / lineHeight;
}

void AddLinesCutOffTables(const CDocumentModelContext& context, const CFoundBlocks& blocks, CScoringFeatures& features)
{
    features.AddOnDemand("LinesCutOffTables",
        [page = context.PageObjects->GetContent(), blocks] { return countLinesCutOffTables(*page, blocks); });
}

// The share of the region that drawings in no block take. One that reaches into a block, such as the ground of a text,
// isn't lost.
static double measureLostDrawings(
    const CPageContent& page, const Image::IRegion& region, const Image::IRegion& background)
{
    CDrawings lost = CollectObjectsInRect(*page.DrawnComponents, GetRegionRect(region));
    std::erase_if(lost, [&](const CRasterComponent* drawing) { return !background.ContainsRect(drawing->GetRect()); });
    RemoveGrids(page, lost);
    long long area = 0;
    for (const CRasterComponent* drawing : lost)
        area += GetArea(drawing->GetRect());
    return static_cast<double>(area) / static_cast<double>(region.GetArea());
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
    features.AddOnDemand("LostDrawingsArea",
        [page, region = context.GetRegion(), background] { return measureLostDrawings(*page, *region, *background); });
}

}
