/*
 * Maps rectangles to ranges of cells and keeps in each cell the numbers of the objects that
 * overlap it. Rows and columns use the same axis type, which turns an extent into a first and last
 * index and back. Adding an object writes its number into the cells of its range; the queries walk
 * a range and read the sets there.
 */
#include "Toolset/Src/Geometry/IrregularGrid.h"

namespace Velmora {

std::pair<int, int> CIrregularGridBody::CAxis::GetRange(CSInterval extent) const
{
    const auto first = std::upper_bound(Lines.begin(), Lines.end(), extent.start);
    // Searching from first on keeps last from falling below it, even for an empty extent.
    const auto last = std::lower_bound(first, Lines.end(), extent.end);
    return {first - Lines.begin(), last - Lines.begin()};
}

std::pair<int, int> CIrregularGridBody::CAxis::GetAlignedRange(CSInterval extent) const
{
    return {extent.start <= Bounds.start ? 0 : FindLine(extent.start) + 1,
        extent.end >= Bounds.end ? Lines.Size() : FindLine(extent.end)};
}

CSInterval CIrregularGridBody::CAxis::GetExtent(int first, int last) const
{
    Check(first, last);
    return {first == 0 ? Bounds.start : Lines[first - 1], last == Lines.Size() ? Bounds.end : Lines[last]};
}

// The last one there.
int CIrregularGridBody::CAxis::FindLine(int place) const
{
    const int line = static_cast<int>(std::ranges::upper_bound(Lines, place) - Lines.begin()) - 1;
    Vtl::CheckInternal(line >= 0 && Lines[line] == place);
    return line;
}

void CIrregularGridBody::CAxis::Check(int first, int last) const
{
    // Lines.Size() is a valid index, as n lines make n + 1 parts.
    Vtl::CheckInternal(0 <= first && first <= last && last <= Lines.Size());
}

// The number of cells is computed from both axes, so these must stay declared before the cells.
// Without lines there is one cell.
CIrregularGridBody::CIrregularGridBody(const CSRect& bounds, Vtl::CArray<int> horzLines, Vtl::CArray<int> vertLines)
    : rows{GetRows(bounds), std::move(horzLines)},
      columns{GetColumns(bounds), std::move(vertLines)},
      cells((rows.Lines.size() + 1) * (columns.Lines.size() + 1))
{
}

// Gives the visitor the indices of the cells, until it answers false.
template<class TVisitor>
void CIrregularGridBody::forEachCell(const CCellRange& range, const TVisitor& visit) const
{
    rows.Check(range.FirstRow, range.LastRow);
    columns.Check(range.FirstColumn, range.LastColumn);
    for (int row = range.FirstRow; row <= range.LastRow; ++row) {
        for (int column = range.FirstColumn; column <= range.LastColumn; ++column) {
            // With two vertical lines a row has three cells, so row 1, column 2 is cell 5.
            if (!visit(row * (columns.Lines.Size() + 1) + column))
                return;
        }
    }
}

CCellRange CIrregularGridBody::GetCellRange(const CSRect& rect) const
{
    const auto [firstRow, lastRow] = rows.GetRange(GetRows(rect));
    const auto [firstColumn, lastColumn] = columns.GetRange(GetColumns(rect));
    return {firstRow, lastRow, firstColumn, lastColumn};
}

CCellRange CIrregularGridBody::GetAlignedCellRange(const CSRect& rect) const
{
    const auto [firstRow, lastRow] = rows.GetAlignedRange(GetRows(rect));
    const auto [firstColumn, lastColumn] = columns.GetAlignedRange(GetColumns(rect));
    return {firstRow, lastRow, firstColumn, lastColumn};
}

CSRect CIrregularGridBody::GetRangeRect(const CCellRange& range) const
{
    return MakeRect(
        columns.GetExtent(range.FirstColumn, range.LastColumn), rows.GetExtent(range.FirstRow, range.LastRow), false);
}

bool CIrregularGridBody::IsEmptyRange(const CCellRange& range) const
{
    bool isEmpty = true;
    // The assignment is also the answer to the walk: the first occupied cell ends it.
    forEachCell(range, [&](int cell) { return isEmpty = cells[cell].FindFirstElement() < 0; });
    return isEmpty;
}

CObjectsSet CIrregularGridBody::GetObjectsSet(const CCellRange& range) const
{
    CObjectsSet set;
    forEachCell(range, [&](int cell) {
        set.UniteWith(cells[cell]);
        return true;
    });
    return set;
}

// An object across several cells has its number in each; uniting the sets makes it one again.
void CIrregularGridBody::add(int number, const CSRect& rect)
{
    forEachCell(GetCellRange(rect), [&](int cell) {
        cells[cell].Add(number);
        return true;
    });
}

}
