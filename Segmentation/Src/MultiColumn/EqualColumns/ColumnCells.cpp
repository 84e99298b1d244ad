/*
 * Measures how a rectangle lies against cells of equal width in a region's working rectangle.
 * Positions become offsets from its left side, which are divided by the cell width or by a pitch
 * one pixel larger. Tolerances taken from text height and spacing say how far an edge may stray.
 * Everything is fixed at construction, so the questions can be asked in any order.
 */
#include "MultiColumn/EqualColumns/ColumnCells.h"

#include "MultiColumn/GapScale.h"
#include "MultiColumn/Preparation/ColumnBoundaries.h"
#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

static int getStripMargin(const CColumnedRegion& region, int margin)
{
    const CGapScale gaps{.HorizontalSpacing = region.HorizontalSpacing,
        .HasWideGaps = region.Context.PageObjects->IsSourceImageSynthetic()};
    // The result exceeds the plain margin by at least one pixel, even where ten points or the
    // search width are less.
    return std::max(
        margin + 1, std::min(PointsToPixels(10, region.GetContent().GetResolution()), gaps.GetSearchWidth()));
}

// The extra pixel of the pitch makes up for the division rounding down: 1000 pixels in 3 cells
// give a width of 333 and a pitch of 334, so even offset 1000 falls into cell 2 and not into a
// fourth. The members are declared in the order in which they need each other.
CColumnCells::CColumnCells(const CColumnedRegion& region, int count)
    : area(region.WorkingRect),
      count(count),
      width(area.Width() / count),
      pitch(width + 1),
      textHeight(region.TextHeight),
      spacing(region.HorizontalSpacing),
      margin(std::max(5 * textHeight / 2, 3 * spacing / 2)),
      stripMargin(getStripMargin(region, margin))
{
}

int CColumnCells::FindCellAt(const CSRect& rect) const
{
    return getOffset(GetCenterX(rect)) / pitch;
}

int CColumnCells::FindCell(const CSRect& rect) const
{
    const int cell = FindCellAt(rect);
    const int left = getOffset(rect.left), right = getOffset(rect.right);
    // The smaller of two tolerances holds at each side. With pitch 334, spacing 30 and text height
    // 20, cell 1 may begin at 314 rather than 304, and cell 0 not before the area itself.
    const bool isInside = 0 <= cell && cell < count && rect.Width() <= pitch && left >= cell * pitch - spacing &&
                          right <= (cell + 1) * pitch + spacing && left >= cell * (pitch - textHeight) &&
                          right <= (cell + 1) * (pitch + textHeight);
    return isInside ? cell : -1;
}

int CColumnCells::FindCellBeside(const CSRect& rect, const CSRect& columnsRect) const
{
    const bool isBeside = Intersects(GetRows(columnsRect), GetRows(rect)) &&
                          Contains(GetRows(Inflated(columnsRect, 0, 2 * textHeight)), GetRows(rect));
    return isBeside ? FindCell(rect) : -1;
}

bool CColumnCells::IsInStrip(const CSRect& rect, int cell) const
{
    return GetColumnBoundary(area, count, cell) - stripMargin < rect.left &&
           rect.right < GetColumnBoundary(area, count, cell + 1) + stripMargin;
}

bool CColumnCells::FillsCell(const CSRect& rect) const
{
    // With width 333 and margin 50, widths from 183 to 358 pass. The right side may then fall
    // short by less than 125 pixels, the left side start late by less than 50.
    if (rect.Width() > width + margin / 2 || rect.Width() < width - 3 * margin)
        return false;
    const int cell = getOffset(GetCenterX(rect)) / width;
    return getOffset(rect.left) - cell * width < margin && (cell + 1) * width - getOffset(rect.right) < 5 * margin / 2;
}

bool CColumnCells::CrossesBoundary(const CSRect& rect) const
{
    const int left = getOffset(rect.left), right = getOffset(rect.right);
    const int leftCell = left / width, rightCell = right / width;
    const auto isNearBoundary = [&](int x) { return std::min(x % width, width - x % width) < margin; };
    return rightCell > leftCell + 1 || (rightCell == leftCell + 1 && (isNearBoundary(left) || isNearBoundary(right)));
}

}
