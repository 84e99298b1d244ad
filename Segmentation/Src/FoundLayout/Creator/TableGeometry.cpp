#include "FoundLayout/Creator/TableGeometry.h"

namespace Velmora {

CSRect ExpandRectWithinRegion(const CSRect& rect, const Image::IRegion& region, int margin)
{
    Vtl::CheckInternal(margin >= 0 && (!region.IsRectangle() || region.ContainsRect(rect)));
    if (region.IsRectangle())
        return Inflated(rect, margin, margin) & GetRegionRect(region);
    while (margin > 0 && !region.ContainsRect(Inflated(rect, margin, margin)))
        margin /= 2;
    return Inflated(rect, margin, margin);
}

static int findGridLine(const CFoundTableGrid& grid, TSide side, const CSplitPoint* splitPoint)
{
    const CSplitPoints& inner = grid.GetSplitPoints(IsVerticalSide(side));
    const auto found = std::ranges::find_if(inner, [&](const CSplitPoint* other) { return other == splitPoint; });
    if (found != inner.end())
        return static_cast<int>(found - inner.begin()) + 1;
    const CSplitPoint* const border = grid.Borders[side];
    Vtl::CheckInternal(splitPoint == border);
    return grid.GetBorderLine(side);
}

CFoundTableCell CreateFoundTableCell(
    const CFoundTableGrid& grid, const CSRect& rect, const std::array<const CSplitPoint*, 4>& sides)
{
    CFoundTableCell cell{rect};
    for (const TSide side : AllSides)
        cell.Lines[side] = findGridLine(grid, side, sides[side]);
    return cell;
}

}
