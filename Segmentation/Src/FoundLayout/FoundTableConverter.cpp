#include "FoundLayout/FoundTableConverter.h"

#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

using namespace Corvaine;

namespace {

constexpr int toleranceInPoints = 1;

// Pixels by which the border's position lies beyond its side of the rectangle; negative if it lies inward.
int getOverhang(const CSplitPoint& border, const CSRect& rect, TSide side)
{
    const int distance = border.GetPosition() - GetSideCoordinate(rect, side);
    return IsStartSide(side) ? -distance : distance;
}

// Whether the inner split points lie strictly in order within the rectangle and between the borders.
bool isGridInOrder(const CFoundTableGrid& grid, const CSRect& rect, TSide nearSide)
{
    const auto getLimit = [&](TSide side) {
        const CSplitPoint* const border = grid.Borders[side];
        return border != nullptr && getOverhang(*border, rect, side) < 0 ? border->GetPosition()
                                                                         : GetSideCoordinate(rect, side);
    };
    int previous = getLimit(nearSide);
    const int end = getLimit(GetOppositeSide(nearSide));
    for (const CSplitPoint* splitPoint : grid.GetSplitPoints(IsVerticalSide(nearSide))) {
        if (splitPoint->GetPosition() <= previous || splitPoint->GetPosition() >= end)
            return false;
        previous = splitPoint->GetPosition();
    }
    return true;
}

// Whether the split point on that side has at least so many pixels of the cell's contents before and after it.
bool isCrossed(const CFoundTableBlock& table, const CFoundTableCell& cell, TSide side, int depth)
{
    const CSplitPoint* const splitPoint = table.GetSplitPoint(cell, side);
    if (splitPoint == nullptr || cell.TextRect.IsEmpty())
        return false;
    const CSInterval contents = GetExtentAcross(cell.TextRect, IsVerticalSide(side));
    return contents.start <= splitPoint->GetPosition() - depth && splitPoint->GetPosition() + depth < contents.end;
}

}

CFoundTableConverter::CFoundTableConverter(
    const CFoundLayoutConverter& converter, const CFoundLayoutConverterOptions& options, int resolution)
    : converter(converter),
      isTransposed(options.Rotation == RT_Clockwise || options.Rotation == RT_CounterClockwise),
      isFlippedInY(options.Rotation == RT_CounterClockwise || options.Rotation == RT_UpsideDown),
      isFlippedInX((options.Rotation == RT_Clockwise || options.Rotation == RT_UpsideDown) != options.IsMirrored),
      tolerance(PointsToPixels(toleranceInPoints, resolution))
{
}

Vtl::CPtr<CFoundTableBlock> CFoundTableConverter::Convert(const CFoundTableBlock& table, const CSRect& rect) const
{
    CFoundTableGrid grid = convertGrid(table.GetGrid());
    if (hasLostBorder(table, grid, rect) || !isGridInOrder(grid, rect, S_Top) || !isGridInOrder(grid, rect, S_Left))
        return nullptr;

    CFoundTableCells cells;
    for (const CFoundTableCell& cell : table.GetCells())
        cells.Add(convertCell(cell, grid));

    const Vtl::CPtr<CFoundTableBlock> converted = new CFoundTableBlock(rect, std::move(grid), std::move(cells));
    return hasBrokenCell(table, *converted) ? nullptr : converted;
}

TSide CFoundTableConverter::getTargetSide(TSide side) const
{
    static constexpr TSide transposedSides[] = {S_Top, S_Left, S_Bottom, S_Right};
    const TSide transposed = isTransposed ? transposedSides[side] : side;
    return isReversed(IsVerticalSide(transposed)) ? GetOppositeSide(transposed) : transposed;
}

CFoundTableGrid CFoundTableConverter::convertGrid(const CFoundTableGrid& grid) const
{
    CFoundTableGrid converted;
    for (const TSide side : AllSides) {
        if (grid.Borders[side] != nullptr)
            converted.Borders[getTargetSide(side)] = convertSplitPoint(*grid.Borders[side]);
    }
    for (const bool isVertical : {false, true}) {
        CSplitPoints& splitPoints = converted.GetSplitPoints(getTargetDirection(isVertical));
        for (const CSplitPoint* splitPoint : grid.GetSplitPoints(isVertical))
            splitPoints.Add(convertSplitPoint(*splitPoint));
        if (isReversed(getTargetDirection(isVertical)))
            std::ranges::reverse(splitPoints);
    }
    return converted;
}

// The position keeps its share of the split point's thickness, which grows where a deskew makes the pieces slant.
Vtl::CPtr<CSplitPoint> CFoundTableConverter::convertSplitPoint(const CSplitPoint& splitPoint) const
{
    CSplitPointPieces pieces = splitPoint.GetPieces();
    for (CSplitPointPiece& piece : pieces)
        piece.Rect = converter.ConvertRect(piece.Rect);
    const bool isVertical = getTargetDirection(splitPoint.IsVertical());
    const Vtl::CPtr<CSplitPoint> converted = new CSplitPoint(isVertical, std::move(pieces));
    converted->SetQuality(splitPoint.GetQuality());

    const CSInterval from = splitPoint.GetExtentAcross(), to = converted->GetExtentAcross();
    const int offset =
        from.IsEmpty()
            ? 0
            : FloorRational(Vtl::rational(splitPoint.GetPosition() - from.start, from.Length()) * to.Length());
    converted->SetPosition(isReversed(isVertical) ? to.end - offset - 1 : to.start + offset);
    return converted;
}

// A table may end in the middle of a rule. A border whose position was no pixel of the table needn't become one.
bool CFoundTableConverter::hasLostBorder(
    const CFoundTableBlock& table, const CFoundTableGrid& targetGrid, const CSRect& targetRect) const
{
    return std::ranges::any_of(AllSides, [&](TSide side) {
        const CSplitPoint* const border = table.GetGrid().Borders[side];
        if (border == nullptr)
            return false;
        const CSInterval extent = GetExtentAcross(table.GetRect(), IsVerticalSide(side));
        const TSide targetSide = getTargetSide(side);
        return extent.start <= border->GetPosition() && border->GetPosition() < extent.end &&
               getOverhang(*targetGrid.Borders[targetSide], targetRect, targetSide) > 0;
    });
}

CFoundTableCell CFoundTableConverter::convertCell(const CFoundTableCell& cell, const CFoundTableGrid& targetGrid) const
{
    CFoundTableCell converted{GetRegionRect(*converter.ConvertRegion(*Image::CreateRegion(cell.TextRect)))};
    for (const TSide side : AllSides) {
        const TSide targetSide = getTargetSide(side);
        const bool isVertical = IsVerticalSide(targetSide);
        const int lastLine = targetGrid.GetBorderLine(isVertical ? S_Right : S_Bottom);
        converted.Lines[targetSide] = isReversed(isVertical) ? lastLine - cell.Lines[side] : cell.Lines[side];
    }
    return converted;
}

// Contents that reached over a split point before may go on doing so. The others get a pixel more for rounding.
bool CFoundTableConverter::hasBrokenCell(const CFoundTableBlock& table, const CFoundTableBlock& converted) const
{
    for (int i = 0; i < table.GetCells().Size(); i++) {
        for (const TSide side : AllSides) {
            if (isCrossed(converted, converted.GetCells()[i], getTargetSide(side), tolerance + 1) &&
                !isCrossed(table, table.GetCells()[i], side, tolerance))
                return true;
        }
    }
    return false;
}

}
