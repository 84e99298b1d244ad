#include "FoundLayout/FoundTableBlock.h"

#include "Toolset/Src/Geometry/Rects.h"

#include <numeric>

namespace Velmora {

// The rows that a vertical side of the cell passes, or the columns that a horizontal one does.
static CSInterval getSpanAlong(const CFoundTableCell& cell, TSide side)
{
    return IsVerticalSide(side) ? cell.GetRows() : cell.GetColumns();
}

int CFoundTableGrid::GetBorderLine(TSide side) const
{
    return side == S_Right ? GetColumnsCount() : side == S_Bottom ? GetRowsCount() : 0;
}

CFoundTableBlock::CFoundTableBlock(
    const CSRect& rect, CFoundTableGrid grid, CFoundTableCells cells, bool needsTableAnalysis)
    : CFoundBlock(Image::CreateRegion(rect)),
      grid(std::move(grid)),
      cells(std::move(cells)),
      needsTableAnalysis(needsTableAnalysis)
{
    Vtl::CheckInternal(!GetRect().IsEmpty());
    checkGridAndCells();
    buildCellsIndex();
}

Vtl::CPtr<CFoundBlock> CFoundTableBlock::Copy() const
{
    const auto duplicate = [](auto& splitPoints) {
        for (Vtl::CPtr<CSplitPoint>& splitPoint : splitPoints) {
            if (splitPoint != nullptr)
                splitPoint = new CSplitPoint(*splitPoint);
        }
    };
    const Vtl::CPtr<CFoundTableBlock> copy = new CFoundTableBlock(*this);
    duplicate(copy->grid.Borders);
    duplicate(copy->grid.Horizontal);
    duplicate(copy->grid.Vertical);
    return copy;
}

bool CFoundTableBlock::IsAtBorder(const CFoundTableCell& cell, TSide side) const
{
    return cell.Lines[side] == grid.GetBorderLine(side);
}

const CSplitPoint* CFoundTableBlock::GetSplitPoint(const CFoundTableCell& cell, TSide side) const
{
    if (IsAtBorder(cell, side))
        return grid.Borders[side];
    return grid.GetSplitPoints(IsVerticalSide(side))[cell.Lines[side] - 1];
}

CSRect CFoundTableBlock::GetCellRect(const CFoundTableCell& cell) const
{
    const auto at = [&](TSide side) {
        return IsAtBorder(cell, side) ? GetSideCoordinate(GetRect(), side) : GetSplitPoint(cell, side)->GetPosition();
    };
    return {at(S_Left), at(S_Top), at(S_Right), at(S_Bottom)};
}

Vtl::CArray<const CFoundTableCell*> CFoundTableBlock::GetNeighbours(const CFoundTableCell& cell, TSide side) const
{
    const TSide facingSide = GetOppositeSide(side);
    const CSInterval span = getSpanAlong(cell, side);
    const auto getLine = [&](int index) { return cells[index].Lines[facingSide]; };

    Vtl::CArray<const CFoundTableCell*> neighbours;
    for (const int index : std::ranges::equal_range(cellsBySide[facingSide], cell.Lines[side], {}, getLine)) {
        const CSInterval otherSpan = getSpanAlong(cells[index], side);
        if (otherSpan.start >= span.end)
            break;
        if (otherSpan.end > span.start)
            neighbours.Add(&cells[index]);
    }
    return neighbours;
}

void CFoundTableBlock::checkGridAndCells() const
{
    for (const bool isVertical : {false, true}) {
        const CSplitPoints& splitPoints = grid.GetSplitPoints(isVertical);
        for (int i = 0; i < splitPoints.Size(); i++)
            Vtl::CheckInternal(splitPoints[i] != nullptr && (i == 0 || ByPosition(splitPoints[i - 1], splitPoints[i])));
    }
    for (const CFoundTableCell& cell : cells) {
        const auto [left, top, right, bottom] = cell.Lines;
        Vtl::CheckInternal(0 <= left && left < right && right <= grid.GetColumnsCount());
        Vtl::CheckInternal(0 <= top && top < bottom && bottom <= grid.GetRowsCount());
    }
}

void CFoundTableBlock::buildCellsIndex()
{
    for (const TSide side : AllSides) {
        Vtl::CArray<int>& indices = cellsBySide[side];
        indices.resize(cells.size());
        std::iota(indices.begin(), indices.end(), 0);
        std::ranges::stable_sort(indices, {},
            [&](int index) { return std::pair(cells[index].Lines[side], getSpanAlong(cells[index], side).start); });
    }
}

}
