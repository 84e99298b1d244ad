/*
 * Keeps the split points of one table, borders and inner ones, each in a record that also lists
 * the cells around it. These lists are a snapshot: UpdateFromCells fills them, and inserting or
 * removing a split point or merging cells doesn't bring them up to date. Cells hold plain pointers
 * to the records, which are allocated one by one and so stay valid when others are inserted.
 */
#include "TableGrid/Structure/TableGridStructure.h"

#include "TableGrid/Structure/TableCellsStructure.h"
#include "Toolset/Src/Geometry/RectOrders.h"

namespace Velmora {

CTableSplitPoint::CTableSplitPoint(const Vtl::CPtr<CSplitPoint>& splitPoint) : SplitPoint(splitPoint)
{
    Vtl::CheckInternal(splitPoint != nullptr);
}

int CTableSplitPoint::GetGapLength(CSInterval interval) const
{
    int length = interval.Length();
    // Cells don't overlap, so their shares can simply be subtracted: for 0 to 100, with one merged
    // cell that spans 20 to 50 along the split point, 70 is left.
    for (const CTableCell* cell : CrossingCells)
        length -= GetOverlap(interval, GetExtentAlong(cell->GetRect(), SplitPoint->IsVertical()));
    return length;
}

CTableGridStructure::CTableGridStructure(const CTableSplitPoints& splitPoints)
{
    for (const TSide side : AllSides) {
        if (const auto& border = splitPoints.Borders[side])
            borders[side].reset(new CTableSplitPoint(border));
    }
    for (const bool isVertical : {false, true}) {
        Vtl::CheckInternal(std::ranges::is_sorted(splitPoints.Get(isVertical), ByPosition));
        for (const auto& splitPoint : splitPoints.Get(isVertical))
            inner[isVertical].emplace_back(new CTableSplitPoint(splitPoint));
        // Only inner records get an index. Borders keep -1, by which UpdateFromCells tells them
        // apart.
        updateIndices(isVertical);
    }
}

Vtl::CArray<const CTableSplitPoint*> CTableGridStructure::GetWithBorders(bool isVertical) const
{
    // A place in the result equals Index only if the first border is missing; otherwise it is one
    // more.
    Vtl::CArray<const CTableSplitPoint*> records(inner[isVertical].begin(), inner[isVertical].end());
    if (const CTableSplitPoint* first = borders[isVertical ? S_Left : S_Top])
        records.insert(records.begin(), first);
    if (const CTableSplitPoint* last = borders[isVertical ? S_Right : S_Bottom])
        records.Add(last);
    return records;
}

CTableSplitPoints CTableGridStructure::GetSplitPoints() const
{
    CTableSplitPoints splitPoints;
    for (const TSide side : AllSides) {
        if (borders[side] != nullptr)
            splitPoints.Borders[side] = borders[side]->SplitPoint;
    }
    for (const bool isVertical : {false, true}) {
        for (const CTableSplitPoint* record : inner[isVertical])
            splitPoints.Get(isVertical).Add(record->SplitPoint);
    }
    return splitPoints;
}

bool CTableGridStructure::HasRuledBorders(CSplitPointTypes types) const
{
    return std::ranges::all_of(borders,
        [types](const CTableSplitPoint* border) { return border != nullptr && border->SplitPoint->HasType(types); });
}

const CTableSplitPoint& CTableGridStructure::InsertVertSplitPoint(const Vtl::CPtr<CSplitPoint>& splitPoint)
{
    CSplitPointRecords& vertical = inner[true];
    const auto place =
        std::ranges::upper_bound(vertical, splitPoint->GetPosition(), {}, &CTableSplitPoint::GetPosition);
    const auto inserted = vertical.emplace(place, new CTableSplitPoint(splitPoint));
    updateIndices(true);
    return **inserted;
}

void CTableGridStructure::RemoveSplitPoint(bool isVertical, int index)
{
    Vtl::CheckInternal(0 <= index && index < inner[isVertical].Size());
    // The record goes away here, so no cell may still have it on a side when the cells are used
    // next.
    inner[isVertical].DeleteAt(index);
    updateIndices(isVertical);
}

void CTableGridStructure::UpdateFromCells(const CTableCellsStructure& cells)
{
    const auto forEachRecord = [&](const auto& visit) {
        for (const auto& border : borders) {
            if (border != nullptr)
                visit(*border);
        }
        for (const CSplitPointRecords& records : inner)
            for (const auto& record : records)
                visit(*record);
    };
    forEachRecord([](CTableSplitPoint& record) {
        record.CellsBefore.DeleteAll();
        record.CellsAfter.DeleteAll();
        record.CrossingCells.DeleteAll();
    });

    for (const CTableCell& cell : cells) {
        for (const bool isVertical : {false, true}) {
            CSplitPointRecords& records = inner[isVertical];
            const TSide startSide = isVertical ? S_Left : S_Top, endSide = GetOppositeSide(startSide);
            // The record on a side is an inner one, or that of the border.
            const auto getRecord = [&](TSide side) {
                // The cell's pointer is const, so the grid's own record is looked up by its index.
                // That only works for cells whose split points belong to this grid.
                const CTableSplitPoint* const record = cell.GetSplitPoint(side);
                if (record != nullptr && record->Index >= 0)
                    return records[record->Index].get();
                // Null passes as well, where the table has no border on that side.
                Vtl::CheckInternal(record == borders[side]);
                return borders[side].get();
            };
            CTableSplitPoint* const start = getRecord(startSide);
            CTableSplitPoint* const end = getRecord(endSide);
            if (start != nullptr)
                start->CellsAfter.Add(&cell);
            if (end != nullptr)
                end->CellsBefore.Add(&cell);
            // A cell from inner split point 0 to inner split point 3 crosses 1 and 2. One that
            // starts at the table's side, with or without a border, crosses from 0 on, and one
            // that ends at the table's side crosses up to the last.
            const int firstCrossed = start != nullptr ? start->Index + 1 : 0;
            const int pastCrossed = end != nullptr && end->Index >= 0 ? end->Index : records.Size();
            for (int i = firstCrossed; i < pastCrossed; ++i)
                records[i]->CrossingCells.Add(&cell);
        }
    }

    forEachRecord([](CTableSplitPoint& record) {
        const CCompareByRectStart byStart{record.SplitPoint->IsVertical()};
        for (CTableCells* array : {&record.CellsBefore, &record.CellsAfter, &record.CrossingCells}) {
            if (!std::ranges::is_sorted(*array, byStart)) // they mostly are, as cells are made row by row
                Vtl::QuickSort(*array, byStart);
        }
    });
}

void CTableGridStructure::updateIndices(bool isVertical)
{
    // Has to follow each change of the array, since UpdateFromCells finds the records by these
    // numbers.
    for (int i = 0; i < inner[isVertical].Size(); ++i)
        inner[isVertical][i]->Index = i;
}

}
