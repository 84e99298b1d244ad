#include "MultiColumn/StructureFinder/PageParts.h"

#include "MultiColumn/Preparation/ColumnBoundaries.h"
#include "MultiColumn/SideAreas.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

// The smallest difference in pixels that counts.
int getStep(const CColumnedRegion& region)
{
    return std::max(region.GetContent().GetResolution() / 100, 1);
}

// Which white parts the page

// From top to bottom; none: there is nothing on the page.
std::optional<CIntervals> findFreeRows(const CColumnedRegion& region)
{
    const CSRect& rect = region.WorkingRect;
    CIntervals occupied;
    for (const CRxycBlocks* blocks : {&region.Coverage.GetBlocks(), &region.Garbage}) {
        for (const CRxycBlock* block : *blocks)
            occupied.Add(GetRows(block->GetRect()));
    }
    for (const CInvertedZone* zone : CollectObjectsInRect(*region.GetContent().InvertedZones, rect))
        occupied.Add(GetRows(zone->GetRect()));
    // A block reaches only as far as its words, even if that is half-way down the picture beside them.
    const int minPictureSize = 3 * region.TextHeight;
    for (const CWordFragment* fragment : CollectObjectsInRect(*region.GetContent().WordFragments, rect)) {
        if (std::min(fragment->GetRect().Width(), fragment->GetRect().Height()) > minPictureSize)
            occupied.Add(GetRows(fragment->GetRect()));
    }
    // Rules between columns, but none of a frame around the page.
    const int left = rect.left + 2 * region.TextHeight;
    const CSRect inside(left, rect.top, std::max(rect.right - 2 * region.TextHeight, left), rect.bottom);
    for (const CSeparatorVariant rule :
        CollectSeparatorVariantsInRect(region.GetContent(), inside, /*isVertical*/ true, SK_Ruled))
        occupied.Add(GetRows(rule.GetRect()));

    ClipIntervals(GetRows(rect), occupied);
    if (occupied.empty())
        return std::nullopt;
    IntervalsSortAndUniteClose(occupied, 0);
    CIntervals gaps = GetIntervalsGaps(occupied);
    std::erase_if(gaps, [minHeight = getStep(region)](CSInterval gap) { return gap.Length() < minHeight; });
    return gaps;
}

// Those a few lines away at most, without what lies behind another one.
CRxycBlocks collectNearestBlocks(const CColumnedRegion& region, int y, bool isAbove)
{
    const auto getDistance = [&](const CRxycBlock* block) {
        return isAbove ? y - block->GetRect().bottom : block->GetRect().top - y;
    };
    CRxycBlocks nearest;
    for (const CRxycBlock* block : region.Coverage.GetBlocks()) {
        if (getDistance(block) < 1 || getDistance(block) > 3 * region.VerticalSpacing)
            continue;
        std::erase_if(nearest, [&](const CRxycBlock* other) {
            return Contains(GetColumns(block->GetRect()), GetColumns(other->GetRect())) &&
                   getDistance(other) > getDistance(block);
        });
        nearest.Add(block);
    }
    return nearest;
}

// Whether the text goes on from one block to the other.
bool areConnected(const CRxycBlock& above, const CRxycBlock& below, const CColumnedRegion& region)
{
    const int distance = GetVertGap(above.GetRect(), below.GetRect()), spacing = region.VerticalSpacing;
    if (!Intersects(GetColumns(above.GetRect()), GetColumns(below.GetRect())) || distance > 3 * spacing)
        return false;
    if (2 * distance < spacing)
        return true;
    const auto [low, high] = std::minmax({above.GetTextHeight(), below.GetTextHeight()});
    if (low == -1 || high > 2 * low)
        return false;
    return high - low < getStep(region) || distance < 2 * spacing;
}

bool isSeparating(CSInterval gap, const CColumnedRegion& region)
{
    if (gap.Length() > 3 * region.VerticalSpacing)
        return true;
    const CRxycBlocks blocksAbove = collectNearestBlocks(region, GetCenter(gap), /*isAbove*/ true);
    const CRxycBlocks blocksBelow = collectNearestBlocks(region, GetCenter(gap), /*isAbove*/ false);
    return std::ranges::none_of(blocksAbove, [&](const CRxycBlock* above) {
        return std::ranges::any_of(
            blocksBelow, [&](const CRxycBlock* below) { return areConnected(*above, *below, region); });
    });
}

// Whether tall gaps between some number of equal columns run through it.
bool isCrossedByColumns(CSInterval gap, const CColumnedRegion& region)
{
    const CSRect strip(region.WorkingRect.left, gap.start, region.WorkingRect.right, gap.end);
    const auto isCrossing = [&](const CWhiteSeparator& separator) {
        return separator.GetRect().Height() >= 3 * (region.TextHeight + region.VerticalSpacing) &&
               Contains(GetRows(separator.GetRect()), gap);
    };
    for (int columnsCount = MinColumnsCount; columnsCount <= MaxColumnsCount; ++columnsCount) {
        if (HasWhiteGapsBetweenColumns(region.GetContent(), strip, columnsCount, isCrossing))
            return true;
    }
    return false;
}

void keepSeparatingGaps(const CColumnedRegion& region, CIntervals& gaps)
{
    const CSRect& rect = region.WorkingRect;
    const int minSideHeight = 2 * region.TextHeight / 3;
    if (!gaps.empty() && gaps.front().start - rect.top < minSideHeight)
        gaps.DeleteAt(0);
    if (!gaps.empty() && rect.bottom - gaps.back().end < minSideHeight)
        gaps.pop_back();

    const int minHeight = 3 * (region.Context.IsSourceText() ? std::max(region.VerticalSpacing, region.TextHeight / 2)
                                                             : region.VerticalSpacing);
    std::erase_if(gaps, [&](CSInterval gap) {
        return !isSeparating(gap, region) || (gap.Length() < minHeight && isCrossedByColumns(gap, region));
    });
}

// What belongs to the middle

CSRect uniteRules(const CColumnedRegion& region, const CSRect& strip, bool isVertical)
{
    CSRect rect;
    const CSRect visible = strip & region.Context.GetRect();
    if (!visible.IsEmpty()) {
        for (const CSeparatorVariant rule :
            CollectSeparatorVariantsInRect(region.GetContent(), visible, isVertical, SK_Ruled))
            rect |= rule.GetRect();
    }
    return rect;
}

// Takes in the words on the border that lie in it by a third or more, but none that leaves the limits.
CSRect absorbWordsOnBorder(const CColumnedRegion& region, const CSRect& rect, const CSRect& limits)
{
    Vtl::CArray<const CWordFragment*> words;
    region.GetContent().WordFragments->GetMap().GetObjectsInRects(
        {
            {rect.left - 1, rect.top, rect.left + 1, rect.bottom},
            {rect.left, rect.top - 1, rect.right, rect.top + 1},
            {rect.right - 1, rect.top, rect.right + 1, rect.bottom},
            {rect.left, rect.bottom - 1, rect.right, rect.bottom + 1},
        },
        words);
    CSRect extended = rect;
    for (const CWordFragment* word : words) {
        if (Contains(limits, word->GetRect()) && GetArea(word->GetRect() & rect) >= GetArea(word->GetRect()) / 3)
            extended |= word->GetRect();
    }
    return extended;
}

// With the rules around it, and with words that were cut.
CSRect extendMiddle(const CColumnedRegion& region, const CPageParts& parts)
{
    const int textHeight = region.TextHeight;
    const CSRect& middle = parts.Middle;
    const CSRect& page = region.Context.GetRect();
    const int above = parts.Top.IsEmpty() ? middle.top - 9 * textHeight : parts.Top.bottom;
    const int below = parts.Bottom.IsEmpty() ? middle.bottom + 3 * textHeight : parts.Bottom.top;
    CSRect rect = middle | uniteRules(region, GetStripBeside(middle, S_Top, above), /*isVertical*/ false) |
                  uniteRules(region, GetStripBeside(middle, S_Bottom, below), /*isVertical*/ false);
    rect = rect & page;
    const CSRect sides(rect.left, middle.top, rect.right, middle.bottom);
    rect = rect | uniteRules(region, GetStripBeside(sides, S_Left, rect.left - textHeight), /*isVertical*/ true) |
           uniteRules(region, GetStripBeside(sides, S_Right, rect.right + textHeight), /*isVertical*/ true);

    const CSRect limits(page.left, parts.Top.IsEmpty() ? page.top : parts.Top.bottom, page.right,
        parts.Bottom.IsEmpty() ? page.bottom : parts.Bottom.top);
    return absorbWordsOnBorder(region, rect & limits, limits);
}

}

std::optional<CPageParts> SplitIntoPageParts(const CColumnedRegion& region)
{
    std::optional<CIntervals> gaps = findFreeRows(region);
    if (!gaps)
        return std::nullopt;
    keepSeparatingGaps(region, *gaps);

    const CSRect& rect = region.WorkingRect;
    const int center = GetCenterY(rect);
    CPageParts parts{{}, rect, {}};
    for (const CSInterval gap : *gaps) {
        if (gap.end <= center) {
            parts.Top = {rect.left, rect.top, rect.right, gap.start};
            parts.Middle.top = gap.end;
        } else if (gap.start > center) {
            parts.Bottom = {rect.left, gap.end, rect.right, rect.bottom};
            parts.Middle.bottom = gap.start;
            break;
        } else {
            return std::nullopt;
        }
    }
    parts.Middle = extendMiddle(region, parts);
    const auto isLowEnough = [&](const CSRect& part) {
        return IsSideAreaLowEnough(region, part, parts.Middle.Height());
    };
    return isLowEnough(parts.Top) && isLowEnough(parts.Bottom) ? std::optional(parts) : std::nullopt;
}

}
