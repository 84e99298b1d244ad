/*
 * Decides whether what stands above or below the columns is low enough compared with them, and
 * reads such an area as a single column of text. The height can be checked beforehand, from the
 * blocks in the area, or afterwards, from the lines that were recognised. Both ways leave out the
 * two tallest lines, so a large title doesn't make an area too high.
 */
#include "MultiColumn/SideAreas.h"

#include "Models/NestedLayouts.h"
#include "Text/Paragraphs/ParagraphDocumentModelObject.h"

#include <functional>
#include <numeric>

namespace Velmora {

namespace {

// The sum of so many lines of the blocks, which needn't stand side by side. Blocks in the same rows count as one.
int getTallestLinesHeight(const CRxycBlocks& blocks, int count)
{
    struct CBand {
        int TextHeight = -1, LinesCount = 0;
    };
    CIntervals rows;
    for (const CRxycBlock* block : blocks)
        rows.Add(GetRows(block->GetRect()));
    // Blocks whose rows overlap end up in one band, so text side by side isn't counted twice.
    IntervalsSortAndUniteClose(rows, 0);
    Vtl::CArray<CBand> bands;
    for (const CSInterval band : rows) {
        int textHeight = -1;
        for (const CRxycBlock* block : blocks) {
            if (Contains(band, GetRows(block->GetRect())))
                textHeight = std::max(textHeight, block->GetTextHeight());
        }
        // The number of lines is an estimate from the largest text in the band: 50 pixels with a
        // text height of 20 make 2 lines.
        if (textHeight > 0)
            bands.Add({textHeight, band.Length() / textHeight});
    }
    std::ranges::stable_sort(bands, std::greater(), &CBand::TextHeight);
    int height = 0;
    for (const CBand& band : bands) {
        // Takes from the tallest text first. For 2 lines out of bands with one line of 40 and five
        // of 20, the sum is 60.
        const int taken = std::min(band.LinesCount, count);
        height += taken * band.TextHeight;
        count -= taken;
    }
    return height;
}

}

bool IsSideAreaLowEnough(const CColumnedRegion& region, const CSRect& area, int columnsHeight)
{
    if (2 * area.Height() <= columnsHeight)
        return true;
    CRxycBlocks blocks = region.Coverage.GetBlocks();
    std::erase_if(blocks, [&](const CRxycBlock* block) { return !Contains(area, block->GetRect()); });
    // With columns 600 high, an area of 360 fails the first test, but two lines of 40 bring it
    // down to 280, which is low enough.
    return 2 * (area.Height() - getTallestLinesHeight(blocks, 2)) <= columnsHeight;
}

Vtl::CPtr<CSingleColumnDocumentModelInstance> AnalyzeAreaAsSingleColumn(
    const CDocumentModelContext& context, const CSRect& rect)
{
    constexpr CQuality minQuality(409);
    const CRegionPtr area = GetIntersection(*context.GetRegion(), rect);
    if (area->IsEmpty())
        return nullptr;
    CDocumentModelContext nested = context;
    // Only the nested context is changed. The flags are added to those of the caller, while the
    // enabled models are replaced, which is why the cast below can expect a single column.
    nested.SetRegion(area);
    nested.EnabledModels = DMK_SingleColumnModel;
    nested.AnalysisFlags |= CAnalysisFlags{AF_ProhibitIncuts, AF_ProhibitTablesOfContents, AF_ProhibitWhiteTables,
        AF_ProhibitPictures, AF_ProhibitCharts, AF_IsIncut};
    const auto instance = StartNestedContest(nested)->GetFirstInstanceAtLeast(minQuality);
    return instance ? Vtl::CheckedCast<CSingleColumnDocumentModelInstance>(instance) : nullptr;
}

Vtl::CPtr<CSingleColumnDocumentModelInstance> AnalyzeLowArea(
    const CDocumentModelContext& context, const CSRect& rect, int columnsHeight)
{
    const auto instance = AnalyzeAreaAsSingleColumn(context, rect);
    if (!instance)
        return nullptr;
    // Measures what was found, which may be lower than the rectangle that was asked for.
    const int height = GetRegionRect(*instance->GetRegion()).Height();
    const bool isLow = 2 * height <= columnsHeight ||
                       2 * (height - CalculateTallestLinesHeight(instance->GetTextColumn(), 2)) <= columnsHeight;
    return isLow ? instance : nullptr;
}

int CalculateTallestLinesHeight(const CTextColumnDocumentModelObject& column, int count)
{
    Vtl::CArray<int> heights;
    for (const CDocumentModelObject* object : column.GetObjects()) {
        if (const auto* paragraph = dynamic_cast<const CParagraphDocumentModelObject*>(object)) {
            for (const auto& line : paragraph->GetLines())
                heights.Add(line->GetRect().Height());
        }
    }
    // Also keeps the partial sort within the array. The height of the whole column includes the
    // white between its lines.
    if (heights.Size() <= count)
        return GetRegionRect(*column.GetRegion()).Height();
    std::ranges::partial_sort(heights, heights.begin() + count, std::greater());
    // Heights of 20, 45, 20 and 30 with a count of 2 give 75.
    return std::accumulate(heights.begin(), heights.begin() + count, 0);
}

}
