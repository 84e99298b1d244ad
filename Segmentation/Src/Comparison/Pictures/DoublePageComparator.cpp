/*
 * Holds the gutter of a two-page reading against the blocks that the other reading has found
 * there. PenalizeSplitPage takes the gutter from the judged instance and goes through those blocks
 * of the other one that reach into it. The lines of a text block are extracted anew to see how
 * many of its rows run across, while a table counts with its full height once it is ruled on both
 * sides. Both sums are in rows of pixels and become points by their share of the page's height.
 */
#include "Comparison/Pictures/DoublePageComparator.h"

#include "FoundLayout/FoundTableBlock.h"
#include "Lines/DropCapDocumentModelObject.h"
#include "Lines/LineDocumentModelObject.h"
#include "Lines/LinesExtractor.h"
#include "PageModels/TwoPages/TwoPagesDocumentModelInstance.h"

namespace Velmora {

namespace {

// Whether a good word lies in the gutter, or the gap there is no wider than others in the line may be.
bool isCrossing(const CLineDocumentModelObject& line, const CSInterval& gutter)
{
    constexpr CQuality minWordQuality(307);
    if (!Intersects(GetColumns(line.GetRect()), gutter))
        return false;
    // Without a good word the gap stays as wide as the line, so that only a short line can then
    // count as crossing.
    CSInterval gap = GetColumns(line.GetRect());
    for (const CWordFragment* word : line.GetFragments()) {
        const CSRect& rect = word->GetRect();
        if (word->TextQuality < minWordQuality)
            continue;
        // Both ends are included: a word that just touches the edge of the gutter crosses it.
        if (rect.right >= gutter.start && rect.left <= gutter.end)
            return true;
        if (rect.right < gutter.start)
            gap.start = std::max(gap.start, rect.right);
        else
            gap.end = rect.left;
    }
    return gap.Length() < line.GetMedianSpace() + 4 * line.GetRect().Height();
}

// Over how many rows the text runs across the gutter.
int measureCrossingText(const CDocumentModelContext& context, const CFoundTextBlock& text, const CSInterval& gutter)
{
    if (text.Orientation->Direction == 1)
        return 0;
    const CLinesExtractorOptions options{
        .IsInverted = text.IsInverted, .IsRotatedImage = context.Has(AF_RotatedImage), .SkipDropCaps = true};
    int total = 0, crossing = 0;
    for (const auto& line : CLinesExtractor(text.GetRegion(), *context.PageObjects, options).Extract().Lines) {
        total += line->GetRect().Height();
        crossing += isCrossing(*line, gutter) ? line->GetRect().Height() : 0;
    }
    const int width = text.GetRect().Width(), height = text.GetRect().Height();
    // The share of crossing lines is applied to the block's height, so the space between lines
    // counts too: 100 of 400 rows of lines in a block 600 high give 150. Half of the shorter side
    // is the limit. If no lines were extracted, there is nothing to divide by.
    return total == 0 ? 0 : std::min((height * crossing + 1) / total, std::min(height, width) / 2);
}

// Whether the table has drawn lines between its columns on both sides of the gutter.
bool isRuledOnBothSides(const CFoundTableBlock& table, const CSInterval& gutter)
{
    const auto isDrawn = [&](const auto& isOnSide) {
        // Only explicit grid lines count, and one inside the gutter belongs to neither side.
        return std::ranges::any_of(table.GetGrid().Vertical,
            [&](const auto& point) { return point->IsExplicit() && isOnSide(point->GetPosition()); });
    };
    return isDrawn([&](int x) { return x < gutter.start; }) && isDrawn([&](int x) { return x > gutter.end; });
}

}

int PenalizeSplitPage(
    const CDocumentModelContext& context, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    constexpr int scale = 16, maxBonus = 8;
    const auto* twoPages = dynamic_cast<const CTwoPagesDocumentModelInstance*>(&judged);
    if (twoPages == nullptr || other.GetKind() == DMK_TwoPagesModel)
        return 0;
    const CSInterval gutter(twoPages->GetSplit().GutterLeft, twoPages->GetSplit().GutterRight);
    int text = 0, tables = 0; // rows of the page in which they cross the gutter
    for (const CFoundBlock* block : other.GetFoundLayout()->GetBlocks()) {
        if (!Intersects(GetColumns(block->GetRect()), gutter))
            continue;
        if (const auto* textBlock = dynamic_cast<const CFoundTextBlock*>(block))
            text += measureCrossingText(context, *textBlock, gutter);
        const auto* table = dynamic_cast<const CFoundTableBlock*>(block);
        if (table != nullptr && isRuledOnBothSides(*table, gutter))
            tables += table->GetRect().Height();
    }
    if (text == 0 && tables == 0)
        return 0;
    const int lineHeight = other.GetMeanLineHeight(), height = GetRegionRect(*other.GetCoveredRegion()).Height();
    return (scale * (text + 2 * tables) + 1 + height / 2) / height +
           (lineHeight > 0 ? std::min(maxBonus, 2 * text / lineHeight) : 0);
}

}
