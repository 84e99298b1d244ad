#include "Comparison/Shadows/ShadowComparator.h"

#include "Comparison/Shadows/CutText.h"
#include "Separators/SeparatorTools.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/WhiteMargins.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

constexpr int noiseScore = 31; // of a block that is surely none of the page's

int scoreLength(int kept, int whole, int sheet)
{
    constexpr int maxScore = 375;
    if (std::abs(whole - kept) <= whole / 8)
        return 0;
    const auto score = [&](int length) {
        return InterpolateByQuality(0, maxScore,
            CalculateAscendingQuality(length, sheet / 8, 7 * sheet / 8) *
                CalculateDescendingQuality(length, 9 * sheet / 8, 2 * sheet));
    };
    return score(kept) - score(whole);
}

bool hasText(const CFoundBlock& block)
{
    return block.GetType() == FBT_Text || block.GetType() == FBT_Table || block.GetType() == FBT_Chart;
}

bool isMostlyDropped(const CShadowCut& cut, const CFoundBlock& block, const Image::IRegion& dropped)
{
    if (7 * block.GetRegion().GetArea() >= 8 * dropped.GetArea())
        return false;
    const CSRect rest = GetRegionRect(dropped);
    return std::ranges::all_of(AllSides, [&](TSide side) {
        return std::abs(GetSideCoordinate(rest, side) - GetSideCoordinate(block.GetRect(), side)) < cut.TextHeight / 2;
    });
}

// Letters may be taken for a rule.
bool isJoinedToWord(const CPageContent& content, const CBlackSeparator& separator)
{
    return std::ranges::any_of(CollectObjectsInRect(*content.WordFragments, Inflated(separator.GetRect(), 0, 1)),
        [&](const CWordFragment* word) { return IsFragmentTouchingSeparatorEnd(separator, *word); });
}

// Whether text stands between the block and the kept part, which the other reading has in no block: then that is no
// edge of a text.
bool hasTextBetween(const CShadowCut& cut, const CSRect& rect, const CFoundBlocks& blocks)
{
    const CSInterval columns = cut.KeptRect.left > rect.right ? CSInterval(rect.right, cut.KeptRect.left)
                                                              : CSInterval(cut.KeptRect.right, rect.left);
    const CSInterval rows(std::max(rect.top, cut.KeptRect.top), std::min(rect.bottom, cut.KeptRect.bottom));
    if (columns.IsEmpty() || rows.IsEmpty())
        return false;
    const CSRect strip = MakeRect(columns, rows, /*isVertical*/ false);
    const CRegionPtr gap = Image::CreateRegion(strip);
    for (const CFoundBlock* block : blocks) {
        if (hasText(*block) && Intersects(block->GetRect(), strip))
            gap->Subtract(block->GetRegion());
    }

    const CSRect gapRect = GetRegionRect(*gap);
    int height = 0;
    const auto add = [&](const CShapedObject& object) {
        height += GetRegionRect(*GetIntersection(*gap, *object.GetRegion())).Height();
    };
    for (const CWordFragment* word : CollectObjectsInRect(*cut.Content.WordFragments, gapRect))
        add(*word);
    if (cut.HasVerticalText) {
        for (const CWordFragment* word : CollectObjectsInRect(*cut.Content.VertWordFragments, gapRect))
            add(*word);
    }
    for (const CBlackSeparator* separator : CollectObjectsInRect(*cut.Content.BlackSeparators[true], gapRect)) {
        if (isJoinedToWord(cut.Content, *separator))
            add(*separator);
    }
    return height > rect.Height() / 4;
}

// How much of the text is rules.
int scoreSeparatorsInText(const CPageContent& content, const Image::IRegion& region)
{
    int score = 0;
    for (const auto& separators : content.BlackSeparators) {
        for (const CBlackSeparator* separator : CollectObjectsInRect(*separators, GetRegionRect(region))) {
            const long long common = GetAreaInRegion(*separator, region);
            score += static_cast<int>(std::min<long long>(2 * noiseScore * common / region.GetArea(), noiseScore));
        }
    }
    return score;
}

int scoreDroppedChart(const CShadowCut& cut, const CSRect& rect)
{
    constexpr int marginScore = 69;
    if (cut.ReachesEdge(rect))
        return noiseScore;
    int axesCount = 1;
    for (const auto& separators : cut.Content.BlackSeparators) {
        axesCount += static_cast<int>(std::ranges::count_if(CollectObjectsInRect(*separators, rect),
            [&](const CBlackSeparator* separator) { return Contains(rect, separator->GetRect()); }));
    }
    const int reach = cut.GetMarginReach();
    const int margin = MeasureRectBorder(
        rect, cut.Content, {.MaxInk = cut.TextHeight * cut.TextHeight, .Reach = reach}, TClearSides::All);
    return -(axesCount + margin * marginScore / reach);
}

int scoreCutChart(const CShadowCut& cut, const Image::IRegion& dropped)
{
    const int axesCount = std::min(CollectDroppedSeparators(cut, dropped, false, SK_Black).Size(),
        CollectDroppedSeparators(cut, dropped, true, SK_Black).Size());
    return axesCount > 0 ? -axesCount : 1;
}

}

CDocumentModelInstancesComparatorByShadow::CDocumentModelInstancesComparatorByShadow(
    const CDocumentModelContext& context, Vtl::CSize pageSize)
    : CInstancesComparatorBase(context), pageSize(pageSize), textJudge(context), picturesJudge(context)
{
}

int CDocumentModelInstancesComparatorByShadow::Compare(const CDocumentModelInstancesPair& pair) const
{
    return scoreCut(pair.First, pair.Second) - scoreCut(pair.Second, pair.First);
}

// What speaks for the instance if it has cut off shadows.
int CDocumentModelInstancesComparatorByShadow::scoreCut(
    const CDocumentModelInstance& instance, const CDocumentModelInstance& other) const
{
    const auto* shadow = dynamic_cast<const CShadowDocumentModelInstance*>(&instance);
    if (shadow == nullptr)
        return 0;
    const CShadowCut cut(params, *shadow, other);
    const CFoundBlocks blocks = other.GetFoundLayout()->GetBlocks();
    int score = scorePageSize(cut);
    for (const CFoundBlock* block : blocks) {
        const Image::IRegion& region = block->GetRegion();
        if (cut.Kept.Contains(region))
            continue;
        const CRegionPtr dropped = region.Clone();
        dropped->Subtract(cut.Kept);
        const bool isDropped = !cut.Covered.Intersects(region) || isMostlyDropped(cut, *block, *dropped);
        score += isDropped ? scoreDroppedBlock(cut, *block, blocks) : scoreCutBlock(cut, *block, *dropped);
    }
    return score;
}

int CDocumentModelInstancesComparatorByShadow::scorePageSize(const CShadowCut& cut) const
{
    const CSRect whole = GetRegionRect(*cut.Other.GetRegion());
    int score = 0;
    if (pageSize.width > 0)
        score += scoreLength(cut.KeptRect.Width(), whole.Width(), cut.FromPoints(pageSize.width));
    if (pageSize.height > 0)
        score += scoreLength(cut.KeptRect.Height(), whole.Height(), cut.FromPoints(pageSize.height));
    return score;
}

int CDocumentModelInstancesComparatorByShadow::scoreDroppedBlock(
    const CShadowCut& cut, const CFoundBlock& block, const CFoundBlocks& blocks) const
{
    constexpr int tableScore = -2;
    switch (block.GetType()) {
    case FBT_Text:
        return scoreDroppedText(cut, static_cast<const CFoundTextBlock&>(block), blocks);
    case FBT_Table:
        return cut.ReachesEdge(block.GetRect()) || hasTextBetween(cut, block.GetRect(), blocks) ? noiseScore
                                                                                                : tableScore;
    case FBT_Picture:
        return picturesJudge.Score(cut, static_cast<const CFoundPictureBlock&>(block), block.GetRegion());
    case FBT_Chart:
        return scoreDroppedChart(cut, block.GetRect());
    default:
        return 0;
    }
}

int CDocumentModelInstancesComparatorByShadow::scoreDroppedText(
    const CShadowCut& cut, const CFoundTextBlock& text, const CFoundBlocks& blocks) const
{
    constexpr int readTextScore = -8, regionScore = -33, marginTitleScore = -25;
    if (!text.Quality.IsUndefined())
        return -InterpolateByQuality(0, -readTextScore, text.Quality);
    if (text.Kind == FTK_Region)
        return regionScore;

    const CSRect& rect = text.GetRect();
    const bool isVertical = IsVerticalText(text);
    const int length = GetExtentAlong(rect, isVertical).Length(), width = GetExtentAcross(rect, isVertical).Length();
    const bool isStripAcross = length < 3 * cut.TextHeight && width > 3 * length;
    if (cut.ReachesEdge(rect) || isStripAcross || hasTextBetween(cut, rect, blocks))
        return noiseScore;
    if (text.Kind == FTK_RunningTitle && text.IsVertical)
        return marginTitleScore;
    return ScoreTextAsNoise(cut, textJudge, text.GetRegion(), text) +
           scoreSeparatorsInText(cut.Content, text.GetRegion());
}

int CDocumentModelInstancesComparatorByShadow::scoreCutBlock(
    const CShadowCut& cut, const CFoundBlock& block, const Image::IRegion& dropped) const
{
    if (block.GetType() == FBT_Picture)
        return picturesJudge.Score(cut, static_cast<const CFoundPictureBlock&>(block), dropped);
    if (cut.ReachesEdge(block.GetRect()))
        return 0;
    switch (block.GetType()) {
    case FBT_Text:
        return ScoreCutText(cut, textJudge, static_cast<const CFoundTextBlock&>(block), dropped);
    case FBT_Table:
        return ScoreCutTable(cut, textJudge, static_cast<const CFoundTableBlock&>(block), dropped);
    case FBT_Chart:
        return scoreCutChart(cut, dropped);
    default:
        return 0;
    }
}

}
