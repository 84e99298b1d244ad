/*
 * Builds the cells of a table from the boxes of its grid, then merges and splits them. The
 * constructor makes cells row by row, links neighbours and hands out the lines. Later changes go
 * through link, unlink and absorb, which keep the neighbour lists the same from both sides. Cells
 * point at split points that the grid owns, and a merge deletes the absorbed cells, so pointers to
 * them end there.
 */
#include "TableGrid/Structure/TableCellsStructure.h"

#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "Toolset/Src/Geometry/RectOrders.h"

namespace Velmora {

// The bounds of the rows or columns: n + 1 for n of them.
static Vtl::CArray<int> getBounds(const CSRect& tableRect, const CTableGridStructure& grid, bool isVertical)
{
    const CSInterval extent = GetExtentAcross(tableRect, isVertical);
    Vtl::CArray<int> bounds(1, extent.start);
    for (const CTableSplitPoint* record : grid.GetInner(isVertical))
        bounds.Add(record->GetPosition());
    bounds.Add(extent.end);
    return bounds;
}

// The rows or columns that an extent overlaps: the first, and the one past the last.
static std::pair<int, int> findRange(const Vtl::CArray<int>& bounds, CSInterval extent)
{
    // The table's own two ends are left out of the search, so an extent that sticks out of the
    // table falls into the first or last row or column.
    const auto inner = std::span(bounds).subspan(1, bounds.size() - 2);
    // With bounds 0, 10, 20, 30, the extent 10 to 20 gives 1 twice and so the range {1, 2}:
    // touching a bound isn't overlapping. An empty extent at 10 gives 1 and 0, which the max turns
    // into one column too.
    const auto first = std::ranges::upper_bound(inner, extent.start) - inner.begin();
    const auto last = std::ranges::lower_bound(inner, extent.end) - inner.begin();
    return {static_cast<int>(first), static_cast<int>(std::max(first, last)) + 1};
}

CTableCellsStructure::CTableCellsStructure(
    const CSRect& tableRect, const CLineFragments& lines, const CTableGridStructure& grid)
    : tableRect(tableRect)
{
    const Vtl::CArray<int> xs = getBounds(tableRect, grid, true), ys = getBounds(tableRect, grid, false);
    const int columnsCount = xs.Size() - 1, rowsCount = ys.Size() - 1;
    // Lines are numbered like the bounds: with two inner split points, 0 is the first border, 1
    // and 2 are inner ones and 3 is the last border. A border may be null.
    const auto getRecord = [&](bool isVertical, int line) -> const CTableSplitPoint* {
        const auto& inner = grid.GetInner(isVertical);
        return line == 0             ? grid.GetBorder(isVertical ? S_Left : S_Top)
               : line > inner.Size() ? grid.GetBorder(isVertical ? S_Right : S_Bottom)
                                     : inner[line - 1].get();
    };

    // Holds the cells row by row. While a cell is made, the last entry is the one to its left, and
    // the one columnsCount from the end is above it.
    Vtl::CArray<CTableCell*> boxes;
    boxes.Reserve(rowsCount * columnsCount);
    for (int row = 0; row < rowsCount; ++row) {
        for (int column = 0; column < columnsCount; ++column) {
            CTableCell* const cell = cells.AddLast(Vtl::CPtrOwner<CTableCell>(new CTableCell));
            cell->SetRect({xs[column], ys[row], xs[column + 1], ys[row + 1]});
            cell->sides[S_Left].SplitPoint = getRecord(true, column);
            cell->sides[S_Top].SplitPoint = getRecord(false, row);
            cell->sides[S_Right].SplitPoint = getRecord(true, column + 1);
            cell->sides[S_Bottom].SplitPoint = getRecord(false, row + 1);
            if (row > 0)
                link(*cell, S_Top, *boxes[boxes.Size() - columnsCount]);
            if (column > 0)
                link(*cell, S_Left, *boxes[boxes.Size() - 1]);
            boxes.Add(cell);
        }
    }

    for (const auto& line : lines) {
        // The ranges only narrow the search: reachesInto decides for each cell, and a line can go
        // to several.
        const auto [firstColumn, pastColumn] = findRange(xs, GetColumns(line->GetRect()));
        const auto [firstRow, pastRow] = findRange(ys, GetRows(line->GetRect()));
        for (int row = firstRow; row < pastRow; ++row) {
            for (int column = firstColumn; column < pastColumn; ++column) {
                CTableCell& cell = *boxes[row * columnsCount + column];
                if (cell.reachesInto(*line))
                    cell.addLineFragment(line);
            }
        }
    }
}

CSRect CTableCellsStructure::GetOccupiedRect() const
{
    CSRect bounds;
    for (const CTableCell& cell : *this)
        bounds |= cell.GetOccupiedRect();
    return bounds;
}

bool CTableCellsStructure::IsEqualTo(const CTableCellsStructure& other) const
{
    if (tableRect != other.tableRect || GetCellsCount() != other.GetCellsCount())
        return false;
    // Merging and splitting in another order can leave the same cells in another list order, so
    // both are sorted before they are compared in pairs.
    const auto getSorted = [](const CTableCellsStructure& structure) {
        CTableCells sorted;
        for (const CTableCell& cell : structure)
            sorted.Add(&cell);
        Vtl::QuickSort(sorted, ByAllSides);
        return sorted;
    };
    return std::ranges::equal(
        getSorted(*this), getSorted(other), [](const CTableCell* a, const CTableCell* b) { return a->IsEqualTo(*b); });
}

void CTableCellsStructure::MergeWithNeighbour(const CTableCell& cell, TSide side)
{
    // The cell comes in as const, and the way to the neighbour and back gives it as one that can
    // be changed. This needs each to be the other's single neighbour there.
    CTableCell& neighbour = cell.GetSingleNeighbour(side);
    CTableCell& own = neighbour.GetSingleNeighbour(GetOppositeSide(side));
    // The merged cell ends where the neighbour ended. This must be read before absorb deletes the
    // neighbour.
    own.sides[side].SplitPoint = neighbour.sides[side].SplitPoint;
    absorb(own, neighbour);
}

CTableCell& CTableCellsStructure::MergeCellsInRect(const CSRect& rect)
{
    Vtl::CArray<CTableCell*> inside;
    for (CTableCell& cell : *this) {
        if (Intersects(cell.GetRect(), rect)) {
            Vtl::CheckInternal(Contains(rect, cell.GetRect()));
            inside.Add(&cell);
        }
    }
    return MergeCells(inside);
}

CTableCell& CTableCellsStructure::MergeCells(const Vtl::CArray<CTableCell*>& block)
{
    CTableCell& merged = *block[0];
    const CSRect bounds = GetBoundingRect(block);
    // Found before absorb deletes the cells that hold them. All cells of the block that touch one
    // of its sides must agree on the split point there.
    std::array<const CTableSplitPoint*, 4> splitPoints;
    for (const TSide side : AllSides) {
        const auto atSide = [&](const CTableCell* cell) { return HasSameRectSide(cell->GetRect(), bounds, side); };
        splitPoints[side] = (*std::ranges::find_if(block, atSide))->GetSplitPoint(side);
        for (const CTableCell* cell : block)
            Vtl::CheckInternal(!atSide(cell) || cell->GetSplitPoint(side) == splitPoints[side]);
    }
    for (const TSide side : AllSides)
        merged.sides[side].SplitPoint = splitPoints[side];
    for (int i = 1; i < block.Size(); ++i)
        absorb(merged, *block[i]);
    merged.SetOccupiedRect({});
    return merged;
}

CTableCell& CTableCellsStructure::SplitCell(CTableCell& cell, const CTableSplitPoint& splitPoint)
{
    const CSRect rect = cell.GetRect();
    const int x = splitPoint.GetPosition();
    Vtl::CheckInternal(splitPoint.SplitPoint->IsVertical() && rect.left <= x && x < rect.right);

    CTableCell& right = *cells.InsertBefore(Vtl::CPtrOwner<CTableCell>(new CTableCell), cell.Next());
    right.SetRect({x, rect.top, rect.right, rect.bottom});
    cell.SetRect({rect.left, rect.top, x, rect.bottom});
    // Copied while the cell still has its old right split point, which is replaced right after.
    for (const TSide side : AllSides)
        right.sides[side].SplitPoint = side == S_Left ? &splitPoint : cell.sides[side].SplitPoint;
    cell.sides[S_Right].SplitPoint = &splitPoint;

    // Left neighbours stay with the old cell, and all right ones move to the new part. Above and
    // below, the overlap decides: when a cell from 0 to 30 is cut at 10, a neighbour from 0 to 10
    // stays, one from 10 to 30 moves, and one from 0 to 30 is linked to both.
    for (const TSide side : {S_Top, S_Right, S_Bottom}) {
        // Walks a copy, because unlink takes entries out of the list itself.
        for (CTableCell* neighbour : Vtl::CArray<CTableCell*>(cell.sides[side].Neighbours)) {
            const auto isBeside = [&](const CTableCell& part) {
                return GetHorzOverlap(part.GetRect(), neighbour->GetRect()) > 0;
            };
            if (side == S_Right || isBeside(right))
                link(right, side, *neighbour);
            if (side == S_Right || !isBeside(cell))
                unlink(cell, side, *neighbour);
        }
    }
    // Done only now, or the loop above would take the new part for an old right neighbour and link
    // it to itself.
    link(cell, S_Right, right);

    CLines lines = cell.takeLineFragments();
    Vtl::QuickSort(lines, ByLeft);
    for (const CLineFragment* line : lines) {
        for (CTableCell* part : {&cell, &right}) {
            if (part->reachesInto(*line))
                part->addLineFragment(line);
        }
    }
    return right;
}

void CTableCellsStructure::link(CTableCell& cell, TSide side, CTableCell& neighbour)
{
    // Both directions are entered together, so a look into one of the two lists is enough to find
    // a duplicate.
    auto& neighbours = cell.sides[side].Neighbours;
    if (std::ranges::find(neighbours, &neighbour) != neighbours.end())
        return;
    neighbours.Add(&neighbour);
    neighbour.sides[GetOppositeSide(side)].Neighbours.Add(&cell);
}

void CTableCellsStructure::unlink(CTableCell& cell, TSide side, CTableCell& neighbour)
{
    std::erase(cell.sides[side].Neighbours, &neighbour);
    std::erase(neighbour.sides[GetOppositeSide(side)].Neighbours, &cell);
}

// The cell grows around the other, and takes over its lines and its neighbours. The other goes.
void CTableCellsStructure::absorb(CTableCell& cell, CTableCell& absorbed)
{
    for (const TSide side : AllSides) {
        for (CTableCell* neighbour : Vtl::CArray<CTableCell*>(absorbed.sides[side].Neighbours)) {
            unlink(absorbed, side, *neighbour);
            if (neighbour != &cell)
                link(cell, side, *neighbour);
        }
    }
    // Most lines lie in a single cell, and there may be thousands.
    for (const CLineFragment* line : absorbed.lines) {
        // A line wholly inside the absorbed cell is taken over without a search; only one that
        // sticks out is looked up first.
        if (Contains(absorbed.GetRect(), line->GetRect()) || !cell.HasLineFragment(*line))
            cell.addLineFragment(line);
    }
    cell.SetRect(cell.GetRect() | absorbed.GetRect());
    cells.Delete(&absorbed);
}

bool HasNoSeparatorAlongCell(const CSplitPoint& splitPoint, const CSRect& rect, int margin, bool withoutGradient)
{
    constexpr CSplitPointTypes solid = SPT_Explicit - CSplitPointTypes(SPT_GradientSeparator);
    const CSplitPointTypes types = withoutGradient ? solid : SPT_Drawn;

    const bool isVertical = splitPoint.IsVertical();
    // The division drops the rest: a margin of 10 cuts 2 off each end, so a side from 100 to 200
    // is examined from 102 to 198.
    const int cut = std::max(margin, 0) / 4;
    const CSInterval side = GetExtentAlong(rect, isVertical), extent(side.start + cut, side.end - cut);
    // A side too short to leave anything after the cuts counts as free of separators. Asking for
    // the type first spares the walk over the pieces.
    return extent.IsEmpty() || !splitPoint.HasType(types) ||
           std::ranges::none_of(splitPoint.GetPieces(), [&](const CSplitPointPiece& piece) {
               return piece.Type.HasAny(types) && !piece.Rect.IsEmpty() &&
                      Intersects(GetExtentAlong(piece.Rect, isVertical), extent);
           });
}

}
