/*
 * Handles the areas above and below the columns. Leftovers and free incuts are first sorted into
 * upper, lower and beside; the two areas are then checked for height, grown into the white around
 * them and read as single columns of text. What stands beside the columns stays in the strips and
 * limits the growth.
 */
#include "MultiColumn/EqualColumns/SideAreas.h"

#include "FoundLayout/FoundBlock.h"

namespace Velmora {

namespace {

// The sum of so many lines of the blocks, which needn't stand side by side. Blocks in the same rows count as one.
int getTallestLinesHeight(const CRxycBlocks& blocks, int count)
{
    // Blocks in the same rows, with the tallest text among them.
    struct CBand {
        int TextHeight = -1, LinesCount = 0;
    };
    CIntervals rows;
    for (const CRxycBlock* block : blocks)
        rows.Add(GetRows(block->GetRect()));
    IntervalsSortAndUniteClose(rows, 0);
    Vtl::CArray<CBand> bands;
    for (const CSInterval band : rows) {
        int textHeight = -1;
        for (const CRxycBlock* block : blocks) {
            if (Contains(band, GetRows(block->GetRect())))
                textHeight = std::max(textHeight, block->GetTextHeight());
        }
        // Bands without a known text height are left out. The count of lines is an estimate that
        // rounds down: a band 90 high with text of 40 has 2.
        if (textHeight > 0)
            bands.Add({textHeight, band.Length() / textHeight});
    }
    std::ranges::stable_sort(bands, std::greater(), &CBand::TextHeight);
    int height = 0;
    // For two lines and bands with one line of 60 and four of 30, this takes 60 and then 30, so
    // 90.
    for (const CBand& band : bands) {
        const int taken = std::min(band.LinesCount, count);
        height += taken * band.TextHeight;
        count -= taken;
    }
    return height;
}

// Null: the area doesn't read as a column of text, or is too high.
Vtl::CPtr<CSingleColumnDocumentModelInstance> analyseSideArea(
    const CColumnedRegion& region, const CSRect& area, int columnsHeight, const Vtl::CArray<CSRect>& obstacles)
{
    return AnalyseLowArea(
        region.Context, GrowToObstacles(region, area & region.WorkingRect, /*incuts*/ {}, obstacles), columnsHeight);
}

}

// An area of height 0 passes. With columns 1000 high, an area of 560 is too high at first, but
// without two lines of 40 it counts as 480 and passes.
bool IsSideAreaLowEnough(const CColumnedRegion& region, const CSRect& area, int columnsHeight)
{
    if (2 * area.Height() <= columnsHeight)
        return true;
    CRxycBlocks blocks = region.Coverage.GetBlocks();
    // Blocks that are only partly in the area don't lower its height.
    std::erase_if(blocks, [&](const CRxycBlock* block) { return !Contains(area, block->GetRect()); });
    return 2 * (area.Height() - getTallestLinesHeight(blocks, 2)) <= columnsHeight;
}

// The strips are changed even if the result is none, as sorting comes before the checks. If
// nothing stands above or below, the result is there with both instances null.
std::optional<CSideInstances> CreateSideInstances(
    const CColumnedRegion& region, const CColumnRegions& columns, CColumnStrips& strips)
{
    CSRect columnsRect, upperArea, lowerArea;
    for (const CRegionPtr& column : columns)
        columnsRect |= GetRegionRect(*column);
    Vtl::CArray<CSRect> obstacles(1, columnsRect);
    const auto addToSide = [&](const CSRect& rect) {
        const bool isBeside = Intersects(GetRows(columnsRect), GetRows(rect));
        if (isBeside)
            obstacles.Add(rect);
        else
            (rect.top >= columnsRect.bottom ? lowerArea : upperArea) |= rect;
        return !isBeside;
    };
    // The predicate also does the sorting: it extends an area or adds an obstacle for each element
    // it is asked about.
    std::erase_if(strips.Leftovers, [&](const CBlockGroup& group) { return addToSide(group.Rect); });
    std::erase_if(strips.FreeIncuts, addToSide);

    const int height = columnsRect.Height();
    if (!IsSideAreaLowEnough(region, upperArea, height) || !IsSideAreaLowEnough(region, lowerArea, height))
        return std::nullopt;
    CSideInstances instances;
    if (!upperArea.IsEmpty()) {
        instances.Upper = analyseSideArea(region, upperArea, height, obstacles);
        if (!instances.Upper)
            return std::nullopt;
    }
    if (!lowerArea.IsEmpty()) {
        instances.Lower = analyseSideArea(region, lowerArea, height, obstacles);
        if (!instances.Lower)
            return std::nullopt;
    }
    return instances;
}

// Starts from the widest rectangle allowed and pulls in its sides. An obstacle in the same rows
// limits left or right, one in the same columns limits top or bottom: for a rectangle starting at
// 400, obstacles ending at 300 and 350 leave 350.
CSRect GrowToObstacles(const CColumnedRegion& region, const CSRect& rect, const CColumnIncuts& incuts,
    const Vtl::CArray<CSRect>& obstacles)
{
    if (rect.IsEmpty())
        return rect;
    const int margin = CFoundBlock::GetTextMargin(region.GetContent().GetResolution());
    CSRect grown = rect | Inflated(region.WorkingRect, margin, margin);
    const auto limitBy = [&](const CSRect& obstacle) {
        if (Intersects(GetRows(obstacle), GetRows(rect))) {
            if (obstacle.right <= rect.left)
                grown.left = std::max(grown.left, obstacle.right);
            if (obstacle.left >= rect.right)
                grown.right = std::min(grown.right, obstacle.left);
        }
        if (Intersects(GetColumns(obstacle), GetColumns(rect))) {
            if (obstacle.bottom <= rect.top)
                grown.top = std::max(grown.top, obstacle.bottom);
            if (obstacle.top >= rect.bottom)
                grown.bottom = std::min(grown.bottom, obstacle.top);
        }
    };
    std::ranges::for_each(obstacles, limitBy);
    // Comes after the obstacles, since whether an incut is swallowed whole depends on what they
    // left of the rectangle.
    for (const CColumnIncut& incut : incuts) {
        if (!Contains(grown, incut.Incut.Rect))
            limitBy(incut.Incut.Rect);
    }
    const bool isOnObstacle =
        std::ranges::any_of(obstacles, [&](const CSRect& obstacle) { return Intersects(obstacle, grown); });
    return isOnObstacle ? rect : grown;
}

}
