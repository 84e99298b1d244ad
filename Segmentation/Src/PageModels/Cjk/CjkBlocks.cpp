#include "PageModels/Cjk/CjkBlocks.h"

#include "Toolset/Src/Separators/SeparatorVariant.h"

#include <optional>

namespace Velmora::Cjk {

namespace {

// The rectangle around both blocks, grown until no block reaches into it from outside. None if they can't be joined.
std::optional<CBlock> join(const CBlock& a, const CBlock& b, const CBlocks& blocks)
{
    const TDirection direction = a.Direction == TDirection::Either ? b.Direction : a.Direction;
    const auto fits = [&](const CBlock& block) {
        return block.Direction == direction || block.Direction == TDirection::Either;
    };
    if (direction == TDirection::Either || !fits(b))
        return std::nullopt;

    CSRect rect = a.Rect | b.Rect;
    for (CSRect before; before != rect;) {
        before = rect;
        for (const CBlock& other : blocks) {
            if (!Intersects(other.Rect, rect))
                continue;
            if (!fits(other))
                return std::nullopt;
            rect |= other.Rect;
        }
    }
    return CBlock{rect, Image::CreateRegion(rect), direction};
}

// With the nearest earlier block that allows it.
std::optional<CBlock> joinWithEarlier(const CBlocks& blocks, int index)
{
    for (int other = index - 1; other >= 0; other--) {
        if (auto joined = join(blocks[index], blocks[other], blocks))
            return joined;
    }
    return std::nullopt;
}

bool belongsTo(const CSRect& rule, bool isVertical, const CBlock& block, const CBlocks& allBlocks)
{
    const auto isMetByAnother = [&](const CBlock& other) {
        return &other != &block && Intersects(other.Rect, rule) && other.Region->IntersectsRect(rule);
    };
    return Contains(GetExtentAcross(block.Rect, isVertical), GetExtentAcross(rule, isVertical)) &&
           4 * block.Region->GetAreaInRect(rule) >= 3 * GetArea(rule) &&
           std::ranges::none_of(allBlocks, isMetByAnother);
}

void takeInRules(CBlock& block, const CBlocks& allBlocks, const CPageContent& content)
{
    Vtl::CArray<CSRect> rules;
    for (const bool isVertical : {false, true}) {
        for (const CSeparatorVariant rule : CollectSeparatorVariantsInRect(content, block.Rect, isVertical, SK_Ruled)) {
            if (belongsTo(rule.GetRect(), isVertical, block, allBlocks))
                rules.Add(rule.GetRect());
        }
    }
    block.Region->UniteWith(*CreateRegionFromSRects(rules));
}

// Only whole words are read. One that a cut runs through goes to a block of its direction, or else to that with most of
// it.
void takeInWords(CBlocks& blocks, const CWordFragments& words, bool isVertical)
{
    constexpr CQuality minQuality(512);
    for (const auto& word : words) {
        const CSRect& rect = word->GetRect();
        CBlock* owner = nullptr;
        std::pair<bool, long long> ownersClaim;
        for (CBlock& block : blocks) {
            if (word->TextQuality < minQuality || !Intersects(block.Rect, rect))
                continue;
            const std::pair claim(block.IsVertical() == isVertical, block.Region->GetAreaInRect(rect));
            if (claim.second > 0 && claim > ownersClaim) {
                owner = &block;
                ownersClaim = claim;
            }
        }
        if (owner != nullptr && ownersClaim.second < GetArea(rect))
            owner->Region->UniteWithRect(rect);
    }
}

}

TDirection GetPrevailingDirection(TCjkTextDirection code)
{
    if (code == CTD_Horizontal || code == CTD_MostlyHorizontal)
        return TDirection::Horizontal;
    return IsMainlyVertical(code) ? TDirection::Vertical : TDirection::Either;
}

// Blocks only grow, so what has kept two of them apart still does after others are joined: one pass is enough.
void MergeBlocks(CBlocks& blocks)
{
    std::erase_if(blocks, [](const CBlock& block) { return block.Rect.IsEmpty(); });
    for (int index = blocks.Size() - 1; index > 0; index--) {
        while (const auto joined = joinWithEarlier(blocks, index)) {
            const auto isTaken = [&](const CBlock& block) { return Intersects(block.Rect, joined->Rect); };
            index -= static_cast<int>(std::count_if(blocks.begin(), blocks.begin() + index, isTaken));
            std::erase_if(blocks, isTaken);
            blocks.insert(blocks.begin() + index, *joined);
        }
    }
}

void FinishBlocks(CBlocks& blocks, const Image::IRegion& analysedRegion, const CPageContent& content)
{
    std::ranges::reverse(blocks);
    std::ranges::stable_partition(blocks, [](const CBlock& block) { return !block.IsVertical(); });
    takeInWords(blocks, *content.WordFragments, /*isVertical*/ false);
    takeInWords(blocks, *content.VertWordFragments, /*isVertical*/ true);
    for (CBlock& block : blocks) {
        takeInRules(block, blocks, content);
        block.Region->IntersectWith(analysedRegion);
    }
    std::erase_if(blocks, [](const CBlock& block) { return block.Region->IsEmpty(); });
}

}
