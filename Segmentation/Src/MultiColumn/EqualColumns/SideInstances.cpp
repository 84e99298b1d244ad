/*
 * Reads what stands above and below the columns as text, and provides the growing of rectangles
 * that this needs. Elements taken for a side leave the strips and merge into one area for that
 * side; the others stay and become obstacles. One side that is too high or can't be read makes the
 * whole result none.
 */
#include "MultiColumn/EqualColumns/SideInstances.h"

#include "FoundLayout/FoundBlock.h"

namespace Velmora {

namespace {

// Null: the area doesn't read as a column of text, or is too high.
Vtl::CPtr<CSingleColumnDocumentModelInstance> analyzeSideArea(
    const CColumnedRegion& region, const CSRect& area, int columnsHeight, const Vtl::CArray<CSRect>& obstacles)
{
    return AnalyzeLowArea(
        region.Context, GrowToObstacles(region, area & region.WorkingRect, /*incuts*/ {}, obstacles), columnsHeight);
}

}

std::optional<CSideInstances> CreateSideInstances(
    const CColumnedRegion& region, const CRegions& columns, CColumnStrips& strips)
{
    CSRect columnsRect, upperArea, lowerArea;
    for (const CRegionPtr& column : columns)
        columnsRect |= GetRegionRect(*column);
    // The columns themselves are the first obstacle, so a grown area ends at their edge at the
    // latest.
    Vtl::CArray<CSRect> obstacles(1, columnsRect);
    const auto addToSide = [&](const CSRect& rect) {
        // Sharing any row with the columns is enough to be beside them, even for something that
        // mostly stands above.
        const bool isBeside = Intersects(GetRows(columnsRect), GetRows(rect));
        if (isBeside)
            obstacles.Add(rect);
        else
            (rect.top >= columnsRect.bottom ? lowerArea : upperArea) |= rect;
        return !isBeside;
    };
    std::erase_if(strips.Leftovers, [&](const CBlockGroup& group) { return addToSide(group.Rect); });
    std::erase_if(strips.FreeIncuts, addToSide);

    const int height = columnsRect.Height();
    // Both heights are checked before either area is read.
    if (!IsSideAreaLowEnough(region, upperArea, height) || !IsSideAreaLowEnough(region, lowerArea, height))
        return std::nullopt;
    CSideInstances instances;
    if (!upperArea.IsEmpty()) {
        instances.Upper = analyzeSideArea(region, upperArea, height, obstacles);
        // Null is a failure only here, where the side has something on it; an empty side simply
        // keeps its null.
        if (!instances.Upper)
            return std::nullopt;
    }
    if (!lowerArea.IsEmpty()) {
        instances.Lower = analyzeSideArea(region, lowerArea, height, obstacles);
        if (!instances.Lower)
            return std::nullopt;
    }
    return instances;
}

CSRect GrowToObstacles(const CColumnedRegion& region, const CSRect& rect, const CColumnIncuts& incuts,
    const Vtl::CArray<CSRect>& obstacles)
{
    if (rect.IsEmpty())
        return rect;
    const int margin = CFoundBlock::GetTextMargin(region.GetContent().GetResolution());
    CSRect grown = rect | Inflated(region.WorkingRect, margin, margin);
    // Positions are compared with the original rectangle, not the grown one, so the order of the
    // obstacles doesn't matter.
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
    // Here order can matter: an incut that pulls in a side may leave the next one no longer wholly
    // inside, which then limits too.
    for (const CColumnIncut& incut : incuts) {
        if (!Contains(grown, incut.Incut.Rect))
            limitBy(incut.Incut.Rect);
    }
    // An obstacle placed diagonally, or one that already overlaps the rectangle, limits no side
    // above and can end up inside. Growth is then given up altogether. Incuts aren't tested here.
    const bool isOnObstacle =
        std::ranges::any_of(obstacles, [&](const CSRect& obstacle) { return Intersects(obstacle, grown); });
    return isOnObstacle ? rect : grown;
}

}
