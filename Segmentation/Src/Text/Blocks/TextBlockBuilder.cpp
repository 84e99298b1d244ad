/*
 * Turns lines into text blocks: thresholds are chosen from the options and the language, near
 * lines are paired and merged into parts, and regions are calculated for the parts; those too
 * small or too poor are then dropped and the rest become blocks. Quality is tested on single lines
 * before the merging and on whole parts after it, so a weak line can still survive inside a good
 * part.
 */
#include "Text/Blocks/TextBlockBuilder.h"

#include "Platform/Language/LanguageGroup.h"
#include "Text/Blocks/LinesMerger.h"
#include "Text/Blocks/TextBlockRegionCalculator.h"
#include "Toolset/Src/Geometry/Intervals.h"
#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

using namespace TextBlockBuilder;

namespace {

struct CThresholds {
    CQuality MinMergeQuality{505};
    CQuality MinBlockQuality{500};
    int SpeckSize = 0; // pixels: both sides of a block are longer
};

// Saving all text lowers the bar for a block from 500 to between 409 and 429 but raises the one
// for a merge from 505 to 512 or 768: poorer blocks are kept, yet lines are joined less readily.
CThresholds chooseThresholds(
    const CTextBlockBuilderOptions& options, const Corvaine::ILanguageInfo& language, int resolution)
{
    CThresholds thresholds{.SpeckSize = PointsToPixels(2, resolution)};
    if (options.SaveAllText) {
        const bool isOrdinaryLanguage = !Glossaro::IsSpecialLanguageGroup(language.GetLanguageGroup());
        thresholds.MinMergeQuality = CQuality(isOrdinaryLanguage && language.IsSpecialText ? 512 : 768);
        thresholds.MinBlockQuality = CQuality(!isOrdinaryLanguage ? 409 : language.IsSpecialText ? 429 : 417);
        thresholds.SpeckSize = language.IsSpecialText ? PointsToPixels(1, resolution) : 1;
    }
    // Comes last, so it also overrides the bar lowered above; the merge threshold and the speck
    // size stay as chosen.
    if (options.IsPictureText)
        thresholds.MinBlockQuality = CQuality(883);
    return thresholds;
}

// Chance makes a line out of the shapes of a picture, but hardly several rows of them.
CQuality calculateRowsBonus(const CTextBlockPart& part)
{
    constexpr int convincingRowsCount = 4;
    CIntervals rows;
    for (const CLineFragment* line : part.GetLines())
        rows.Add(GetRows(line->GetRect()));
    // Overlapping rows become one, so lines side by side count once. One row earns nothing, four
    // or more the full bonus.
    IntervalsSortAndUniteClose(rows, 0);
    return CalculateAscendingQuality(rows.Size(), 1, convincingRowsCount);
}

CQuality calculatePartQuality(const CTextBlockPart& part, bool isPictureText)
{
    Vtl::CArray<CQualityPerPiece> qualities;
    for (const CLineFragment* line : part.GetLines())
        qualities.Add({line->GetTextQuality(), static_cast<int>(GetArea(line->GetRect()))});
    const CQuality quality = CQuality::CombineQualities(qualities);
    return isPictureText ? quality | calculateRowsBonus(part) : quality;
}

Vtl::CPtrOwner<CAdditionalTextBlock> createTextBlock(const CTextBlockPart& part, const CPartRegions& regions)
{
    // Stands for all lines, as a part holds at least one and takes in only lines of the same kind.
    const CLineFragment& first = *part.GetLines()[0];
    auto block = std::make_unique<CAdditionalTextBlock>(part.GetRect(), first.IsInverted, first.IsVertical);
    for (const CLineFragment* line : part.GetLines())
        block->AddLine(line);
    if (const auto region = regions.find(&part); region != regions.end())
        block->SetRegion(*region->second);
    return block;
}

}

CAdditionalTextBlocks CTextBlockBuilder::BuildTextBlocks(
    const CLines& lines, const CObstacles& obstacles, const Vtl::CArray<CRegionPtr>& avoidedRegions) const
{
    const CPageContent& content = *page.GetContent();
    const int resolution = content.GetResolution();
    const CThresholds thresholds = chooseThresholds(options, *page.GetLanguageInfo(), resolution);

    const CNearLines nearLines = FindNearLines(lines, options.VerticalReachRatio, resolution);
    // Must get the same list of lines as the merger below: groups are known by their indices in
    // it.
    CTextBlockMergeQualityCalculator calculator(content, nearLines, obstacles, options);
    CTextBlockParts parts = MergeLines(nearLines.Lines, calculator, thresholds.MinMergeQuality);
    const CPartRegions regions = CTextBlockRegionCalculator(resolution, avoidedRegions).Calculate(parts);

    CAdditionalTextBlocks blocks;
    // The comparison is strict: with a speck size of 8, both sides need at least 9 pixels.
    for (const auto& part : parts)
        if (std::min(part->GetRect().Width(), part->GetRect().Height()) > thresholds.SpeckSize &&
            calculatePartQuality(*part, options.IsPictureText) >= thresholds.MinBlockQuality)
            blocks.Add(createTextBlock(*part, regions));
    return blocks;
}

}
