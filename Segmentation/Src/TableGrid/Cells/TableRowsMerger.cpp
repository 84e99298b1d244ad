/*
 * Merges neighbouring grid rows step by step, with a container that holds the current rows and a
 * calculator that rates each pair. The builder asks the container for neighbours, the calculator
 * for their quality, and has the container carry out the merges on the cells of the table. During
 * this the grid itself stays unchanged, so row numbers and split point indices keep their meaning;
 * MergeTableRows brings it up to date at the end.
 */
#include "TableGrid/Cells/TableRowsMerger.h"

#include "TableGrid/GridMeasures.h"
#include "Toolset/Src/Merging/BestFoundBuilder.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// One or more rows of the grid. Its cells span just these, and come from left to right.
class CTableRow : public CRectangularObject {
public:
    CTableRow(const CSRect& rect, int first, int last, const CTableCells& cells)
        : CRectangularObject(rect), First(first), Last(last), Cells(cells)
    {
    }
    // Inclusive numbers of grid rows. First also serves as the sort key by which getPlace finds
    // the row.
    const int First, Last;
    const CTableCells Cells;
};

class CTableRowsContainer final : public IMergeableObjectsContainer<CTableRow> {
public:
    explicit CTableRowsContainer(CTableStructure& table);

    CObjects GetObjects() const override { return rows; }
    CObjects GetConnectedObjects(const CTableRow& row) override;
    Vtl::CPtr<CTableRow> MergeObjects(const CTableRow& upper, const CTableRow& lower) override;

private:
    Vtl::CPtr<CTableRow> createRow(const CSRect& rect, int first, int last) const;
    int getPlace(const CTableRow& row) const;

    CTableStructure& table;
    CObjects rows; // from top to bottom
    // By the first row of the grid that they span, from left to right. Those that begin inside a merged row are out of
    // date.
    Vtl::CArray<CTableCells> cellsByRow;
};

class CTableRowsMergeQualityCalculator final : public IMergeQualityCalculator<CTableRow> {
public:
    CTableRowsMergeQualityCalculator(const CTableStructure& table, bool useRoughKernelRects)
        : table(table), useRoughKernelRects(useRoughKernelRects)
    {
    }
    CQuality CalculateMergeQuality(const CTableRow& first, const CTableRow& second, CQuality threshold) const override;

private:
    CQuality calculateContinuationQuality(const CTableCell& upper, const CTableCell& lower) const;

    const CTableStructure& table;
    const bool useRoughKernelRects;
};

CTableRowsContainer::CTableRowsContainer(CTableStructure& table) : table(table), cellsByRow(table.GetRowsCount())
{
    // A cell is filed once, under its first row, even if it spans several.
    for (const CTableCell& cell : table.GetCells())
        cellsByRow[table.GetCellRange(cell).FirstRow].Add(&cell);
    for (CTableCells& cells : cellsByRow)
        Vtl::QuickSort(cells, ByLeft);

    CSRect rect = table.GetRect();
    for (int i = 0; i < table.GetRowsCount(); ++i) {
        // The split point with index i is the lower edge of row i, and the last row has none. With
        // positions 40 and 90 in a table from 0 to 150, the rows are 0 to 40, 40 to 90 and 90 to
        // 150.
        rect.bottom = i == table.GetRowsCount() - 1
                          ? table.GetRect().bottom
                          : static_cast<int16_t>(table.GetGrid().GetHorizontal()[i]->GetPosition());
        rows.Add(createRow(rect, i, i));
        rect.top = rect.bottom;
    }
}

auto CTableRowsContainer::GetConnectedObjects(const CTableRow& row) -> CObjects
{
    const int place = getPlace(row);
    CObjects connected;
    if (place > 0)
        connected.Add(rows[place - 1]);
    if (place + 1 < rows.Size())
        connected.Add(rows[place + 1]);
    return connected;
}

Vtl::CPtr<CTableRow> CTableRowsContainer::MergeObjects(const CTableRow& upper, const CTableRow& lower)
{
    const int place = getPlace(upper);
    Vtl::CheckInternal(getPlace(lower) == place + 1);
    // The cells must be joined before createRow is called, because it keeps only cells that end in
    // the last row of the new range. The upper cells are the ones that grow, so the list filed
    // under upper.First still serves.
    for (const CTableCell* cell : upper.Cells)
        table.GetCellsForChange().MergeWithNeighbour(*cell, S_Bottom);
    rows[place] = createRow(upper.GetRect() | lower.GetRect(), upper.First, lower.Last);
    rows.DeleteAt(place + 1);
    return rows[place];
}

Vtl::CPtr<CTableRow> CTableRowsContainer::createRow(const CSRect& rect, int first, int last) const
{
    CTableCells cells = cellsByRow[first];
    // A cell that spans rows 0 and 1 is left out of row 0 while that row stands alone, and comes
    // in once the two rows are merged.
    std::erase_if(cells, [&](const CTableCell* cell) { return table.GetCellRange(*cell).LastRow != last; });
    return new CTableRow(rect, first, last, cells);
}

int CTableRowsContainer::getPlace(const CTableRow& row) const
{
    // Rows stay sorted by First, since a merge replaces two neighbours by one. The pointer check
    // catches a row object that has already been merged away.
    const auto place = std::ranges::lower_bound(rows, row.First, {}, &CTableRow::First);
    Vtl::CheckInternal(place != rows.end() && *place == &row);
    return static_cast<int>(place - rows.begin());
}

// Either no column has text in both rows, or a single one has, and there the text goes on.
CQuality CTableRowsMergeQualityCalculator::CalculateMergeQuality(
    const CTableRow& first, const CTableRow& second, CQuality) const
{
    // The pair may come in either order, but the rules below depend on which row is above.
    const CTableRow& upper = first.First < second.First ? first : second;
    const CTableRow& lower = first.First < second.First ? second : first;
    const auto fitsAcross = [](TSide side) {
        return [side](const CTableCell* cell) { return cell->HasFittingNeighbour(side); };
    };
    // The split point below the upper row is the one that a merge would remove. The fit is checked
    // in both directions, so each cell has the neighbour that GetSingleNeighbour and MergeObjects
    // rely on.
    if (table.GetGrid().GetHorizontal()[upper.Last]->SplitPoint->IsExplicit() ||
        !std::ranges::all_of(upper.Cells, fitsAcross(S_Bottom)) || !std::ranges::all_of(lower.Cells, fitsAcross(S_Top)))
        return CQuality::WorstQuality;

    CQuality quality = CQuality::BestQuality;
    bool isLeading = true, hasTextInBoth = false, hasBodyCell = false, hasTextBelow = false;
    for (const CTableCell* below : lower.Cells) {
        const CTableCell& above = below->GetSingleNeighbour(S_Top);
        hasBodyCell |= IsInLineByLineBody(table, above) || IsInLineByLineBody(table, *below);
        hasTextBelow |= !below->IsEmpty();
        // A row begins where its first column has text.
        isLeading &= above.IsEmpty();
        if (below->IsEmpty())
            continue;
        // Text below before any column has had text above starts a new row: with an empty cell and
        // "12" above, "Total" in the first column below forbids the merge.
        if (isLeading)
            return CQuality::WorstQuality;
        if (!above.IsEmpty()) {
            if (hasTextInBoth)
                return CQuality::WorstQuality;
            hasTextInBoth = true;
            // For "Name" and "12" above, with "cont." and an empty cell below, only the first
            // column gets here and its quality is that of the whole pair.
            quality = calculateContinuationQuality(above, *below);
        }
    }
    // In a line-by-line body, a lower row with text is a row of its own; only an entirely empty
    // one can still be absorbed.
    return hasBodyCell && hasTextBelow ? CQuality::WorstQuality : quality;
}

// Like the next lines of a paragraph: of the same height, close below, aligned, and not too narrow.
CQuality CTableRowsMergeQualityCalculator::calculateContinuationQuality(
    const CTableCell& upper, const CTableCell& lower) const
{
    const CCellContentsProfile& upperProfile = upper.GetContentsProfile(useRoughKernelRects);
    const CCellContentsProfile& lowerProfile = lower.GetContentsProfile(useRoughKernelRects);
    const CSRect &upperText = upper.GetContentsRect(), &lowerText = lower.GetContentsRect();
    const auto [height, greaterHeight] = std::minmax({upperProfile.MedianLineHeight, lowerProfile.MedianLineHeight});

    const int gap = GetVertGap(upperText, lowerText);
    // The smaller of the two median gaps, or -1 if neither cell has one, as with single lines.
    // Then the text height sets the scale: at height 20 the quality falls between gaps of 10 and
    // 30. With a usual gap of 8 it falls between 8 and 24, or between 2 and 16 for rough
    // rectangles.
    const int usualGap = MinIgnoringUndefined(upperProfile.MedianGap, lowerProfile.MedianGap);
    const CQuality gapQuality = usualGap == -1        ? CalculateDescendingQuality(gap, height / 2, 3 * height / 2)
                                : useRoughKernelRects ? CalculateDescendingQuality(gap, usualGap / 4, 2 * usualGap)
                                                      : CalculateDescendingQuality(gap, usualGap, 3 * usualGap);

    const int shift = std::abs(upperText.left - lowerText.left);
    CQuality alignment = CalculateDescendingQuality(shift, 0, height);
    // The first line may be indented.
    if (upperProfile.LinesCount == 1 && upperText.left > lowerText.left)
        alignment = alignment | CalculateDescendingQuality(shift, 0, 4 * height);

    // As a product, one bad property is enough to spoil the pair. Heights of 20 and 30 give a
    // ratio of 3/2, between the limits 5/4 and 2. The wider text counts for the width, so a short
    // last line does no harm.
    return gapQuality * CalculateDescendingQuality(Vtl::rational(greaterHeight, height), {5, 4}, 2) * alignment *
           CalculateAscendingQuality(std::max(upperText.Width(), lowerText.Width()), 2 * height, 4 * height);
}

}

void MergeTableRows(CTableStructure& table, bool useRoughKernelRects)
{
    if (CTableModels{TM_FilledLines, TM_KeyValue}.Has(table.GetModel()))
        return;
    CTableRowsContainer rows(table);
    const CTableRowsMergeQualityCalculator calculator(table, useRoughKernelRects);
    CBestFoundBuilder<CTableRow>(calculator).Build(rows);
    table.RemoveUnusedSplitPoints();
    table.UpdateGridFromCells();
}

}
