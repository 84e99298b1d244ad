#include "Conflicts/Rules/TableHeadEvidence.h"

#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

// The first rows of a table.
struct CTableHead {
    const CTableDocumentModelObject& Table;
    int RowsCount;

    const CTableGridStructure& GetGrid() const { return Table.GetTable().Structure->GetGrid(); }
    const CTableSplitPoint& GetRowEnd(int row) const { return *GetGrid().GetHorizontal()[row]; }
    int GetBottom() const { return GetRowEnd(RowsCount - 1).SplitPoint->GetRect().bottom; }
    int GetHeight() const { return GetBottom() - Table.GetRect().top; }
};

// They reach to the first boundary below the upper third, and are at least two. 0: there is none.
int countHeadRows(const CTableDocumentModelObject& table, const CSRect& screenshot)
{
    const auto& boundaries = table.GetTable().Structure->GetGrid().GetHorizontal();
    const int limit = screenshot.top + screenshot.Height() / 3;
    for (int i = 2; i < boundaries.Size(); ++i) {
        if (boundaries[i]->SplitPoint->GetRect().bottom > limit)
            return i;
    }
    return 0;
}

// How much of the boundary runs through merged cells. Only those count that end above the limit.
int getCrossedLength(const CTableSplitPoint& boundary, int bottomLimit = INT16_MAX)
{
    int length = 0;
    for (const CTableCell* cell : boundary.CrossingCells) {
        if (cell->GetRect().bottom <= bottomLimit)
            length += GetExtentAlong(cell->GetRect(), boundary.SplitPoint->IsVertical()).Length();
    }
    return length;
}

// The best if hardly any column boundary is interrupted. One that doesn't reach into the head at all doesn't count.
CQuality rateColumns(const CConflictContext& context, const CTableHead& head)
{
    int crossed = 0, total = 0;
    for (const CTableSplitPoint* boundary : head.GetGrid().GetVertical()) {
        const int length = getCrossedLength(*boundary, head.GetBottom());
        if (std::abs(head.GetHeight() - length) >= context.GetPixels(1)) {
            crossed += length;
            total += head.GetHeight();
        }
    }
    return CalculateDescendingQuality(crossed, total / 8, 2 * total / 3);
}

CQuality rateRows(const CTableHead& head)
{
    int crossed = 0;
    for (int row = 0; row < head.RowsCount; ++row)
        crossed += getCrossedLength(head.GetRowEnd(row));
    const int total = head.Table.GetRect().Width() * head.RowsCount;
    return CalculateDescendingQuality(crossed, total / 10, 2 * total / 3);
}

// The best if the cells are full of text.
CQuality rateFilling(const CConflictContext& context, const CTableHead& head, int headerBottom)
{
    long long emptyAbove = 0, emptyBelow = 0, white = 0; // above and below the end of the title bar
    for (int row = 0; row < head.RowsCount; ++row) {
        // The first row is often a title; instead of it the one below the head counts.
        for (const CTableCell* cell : head.GetRowEnd(row).CellsAfter) {
            const long long area = GetArea(cell->GetRect());
            if (cell->GetOccupiedRect().IsEmpty()) {
                const bool isAbove = cell->GetRect().bottom < headerBottom + context.TextHeight / 4;
                (isAbove ? emptyAbove : emptyBelow) += area;
                continue;
            }
            long long textArea = 0;
            for (const CLineFragment* line : cell->GetLineFragments())
                textArea += GetArea(line->GetRect());
            white += std::max(area - textArea, 0LL);
        }
    }
    const long long area = 1LL * head.Table.GetRect().Width() * head.GetHeight();
    const long long filledArea = std::max(area - emptyAbove - emptyBelow, 0LL);
    return CalculateDescendingQuality(emptyBelow, area / 4, area / 2) *
           CalculateDescendingQuality(white, 4 * filledArea / 10, filledArea) *
           CalculateDescendingQuality(emptyAbove, area / (5 * head.RowsCount), area / head.RowsCount);
}

}

bool IsTableHeadLikeHeader(const CConflictContext& context, const CTableDocumentModelObject& table,
    const CScreenshotDocumentModelObject& screenshot)
{
    const CSRect& rect = screenshot.GetRect();
    const CTableHead head{table, countHeadRows(table, rect)};
    if (rect.top > table.GetRect().top + context.TextHeight || head.RowsCount == 0)
        return false;
    const CQuality columnsQuality = rateColumns(context, head), rowsQuality = rateRows(head);
    if (columnsQuality >= 922 && rowsQuality >= 922)
        return false;
    const CQuality filling = rateFilling(context, head, rect.top + screenshot.GetHeaderHeight());
    return filling * columnsQuality * rowsQuality < 512;
}

}
