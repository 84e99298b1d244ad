/*
 * Judges whether the outer rows and columns of a table, and the white or empty stripes in it,
 * belong to a real grid or are text that was drawn into it. The aspects return the best quality as
 * soon as a precondition fails, such as a missing inner boundary or a drawn border, and otherwise
 * turn lengths, counts and areas into a penalty. Those for one side take the strip between the
 * border and the nearest inner split point from COuterStrip. Several don't let the result fall
 * below a floor, as a bad margin says little about the rest.
 */
#include "TableStructures/Quality/TableAspects.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora::TableAspects {

namespace {

// However bad the outer rows, the rest may be a table.
constexpr CQuality leastQuality(512);

int getDrawnLength(const CTableSplitPoint* record, CSInterval range)
{
    // A missing split point has no drawn length, so the checks below treat it as white.
    return record != nullptr ? CalculateSplitPointLengthInRange(*record->SplitPoint, SPT_Explicit, range) : 0;
}

bool isMostlyWhite(const CTableSplitPoint* record, CSInterval range)
{
    // Exactly half still passes: of 100 pixels, 50 may be drawn, but not 51.
    return 2 * getDrawnLength(record, range) <= range.Length();
}
bool isSideMostlyWhite(const CTableCell& cell, TSide side)
{
    return isMostlyWhite(cell.GetSplitPoint(side), GetExtentAlong(cell.GetRect(), IsVerticalSide(side)));
}

// Around the lines that overlap the rectangle and may be text; all zeros: it holds no text.
CSRect getTextBounds(const CJudgedTable& table, const CSRect& rect)
{
    CSRect bounds;
    for (const CLineFragment* line : CollectObjectsInRect(*table.Structure.GetLines(), rect)) {
        if (line->GetTextQuality() > 340)
            bounds |= line->GetRect();
    }
    return bounds;
}

// The outermost row or column on a side.
struct COuterStrip {
    CSInterval Extent;                               // across it, from border to boundary
    const CTableSplitPoint* InnerBoundary = nullptr; // null: the table has no other row or column

    // Without an inner split point the extent stays empty, so callers have to check InnerBoundary
    // first. Otherwise the table's extent is cut at the boundary: for a table from 100 to 500 with
    // rows split at 140 and 460, the top strip is 100 to 140 and the bottom one 460 to 500.
    COuterStrip(const CJudgedTable& table, TSide side)
    {
        const bool isColumn = IsVerticalSide(side), isFirst = IsStartSide(side);
        const auto& inner = table.GetGrid().GetInner(isColumn);
        if (inner.empty())
            return;
        InnerBoundary = isFirst ? inner.front().get() : inner.back().get();
        Extent = GetExtentAcross(table.Rect, isColumn);
        (isFirst ? Extent.end : Extent.start) = static_cast<int16_t>(InnerBoundary->GetPosition());
    }
};

// Whether a third of the borders at both ends of the strip is drawn at most.
bool areEndsWhite(const CJudgedTable& table, TSide side, const COuterStrip& strip)
{
    // The third is rounded up: for a length of 10, up to 4 pixels may be drawn.
    const int length = strip.Extent.Length(), maxDrawnLength = (length > 0 ? length + 2 : length) / 3;
    const auto isWhite = [&](TSide end) {
        return getDrawnLength(table.GetGrid().GetBorder(end), strip.Extent) <= maxDrawnLength;
    };
    return isWhite(GetPreviousSide(side)) && isWhite(GetNextSide(side));
}

bool isRowWhite(const CJudgedTable& table, TSide side, const COuterStrip& row)
{
    // Besides the two ends, the border along the row is checked over its whole length, again with
    // a third allowed.
    return areEndsWhite(table, side, row) &&
           getDrawnLength(table.GetGrid().GetBorder(side), {INT16_MIN, INT16_MAX}) <= (table.Rect.Width() + 2) / 3;
}

// A headline or a caption above or below the table reaches over the columns.
CQuality judgeOuterRow(const CJudgedTable& table, TSide side)
{
    const COuterStrip row(table, side);
    if (row.InnerBoundary == nullptr || !isRowWhite(table, side, row))
        return CQuality::BestQuality;
    const CSRect text = getTextBounds(table, MakeRect(GetColumns(table.Rect), row.Extent, /*isVertical*/ false));
    const auto& vertical = table.GetGrid().GetVertical();
    // Split points count where they have a gap in the row and lie strictly between the ends of the
    // text; beyond the text they say nothing. A row without text has bounds of zero, between which
    // no position lies, so it counts as unsplit.
    const auto splitCount = std::ranges::count_if(vertical, [&](const CTableSplitPoint* record) {
        return record->GetGapLength(row.Extent) > 0 && text.left < record->GetPosition() &&
               record->GetPosition() < text.right;
    });
    // All three factors must be high for a full penalty: few splits, enough columns, and a row
    // that isn't thin compared with the table. With 6 vertical split points the first ramp ends at
    // (6 + 2) / 3 = 2, so two splits clear the row. Up to 2 vertical split points there is no
    // penalty.
    const CQuality penalty = CalculateDescendingQuality(splitCount, 0, (vertical.Size() + 2) / 3) *
                             CalculateAscendingQuality(vertical.Size(), 2, 4) *
                             CalculateAscendingQuality(row.Extent.Length(), 0, table.Rect.Height() / 5);
    return std::max(leastQuality, !penalty);
}

// Text beside the table has no rows.
CQuality judgeOuterColumn(const CJudgedTable& table, TSide side)
{
    const COuterStrip column(table, side);
    // The column has to be open on its outer side too: any border there rules the penalty out.
    if (column.InnerBoundary == nullptr || !table.HasText() || table.GetBorder(side) != nullptr ||
        !areEndsWhite(table, side, column))
        return CQuality::BestQuality;
    const auto& horizontal = table.GetGrid().GetHorizontal();
    const auto splitCount = std::ranges::count_if(
        horizontal, [&](const CTableSplitPoint* record) { return record->GetGapLength(column.Extent) > 0; });
    // Needs more than 4 horizontal split points and a column wider than 5 text heights, 100 pixels
    // for a height of 20. With 10 horizontal split points, 4 that have a gap in the column clear
    // it. No floor applies, unlike for rows.
    return !(CalculateAscendingQuality(horizontal.Size(), 4, 8) *
             CalculateAscendingQuality(column.Extent.Length(), 5 * table.TextHeight, 10 * table.TextHeight) *
             CalculateDescendingQuality(splitCount, 0, (horizontal.Size() + 2) / 3));
}

// How many rows from the top hold no text, column by column.
Vtl::CArray<int> countEmptyTopCells(const CJudgedTable& table)
{
    const auto& horizontal = table.GetGrid().GetHorizontal();
    Vtl::CArray<int> counts;
    CSRect column = table.Rect;
    for (int i = 0; i < table.ColumnsCount; ++i) {
        const auto& vertical = table.GetGrid().GetVertical();
        column.right = i < vertical.Size() ? static_cast<int16_t>(vertical[i]->GetPosition()) : table.Rect.right;
        const CSRect text = getTextBounds(table, column);
        // As many rows lie above the text as there are split points at or above its top: with
        // splits at 140, 180 and 220 and text from 185 on, it is 2. For a column without text this
        // number means nothing, and the line below takes all rows instead.
        const auto rowsAbove = std::ranges::count_if(
            horizontal, [&](const CTableSplitPoint* record) { return record->GetPosition() <= text.top; });
        counts.Add(text.IsEmpty() ? table.RowsCount : static_cast<int>(rowsAbove));
        // The next column begins where this one ends, so the columns have to be visited from left
        // to right.
        column.left = column.right;
    }
    return counts;
}

}

CQuality FullWidthLastRow(const CJudgedTable& table)
{
    const COuterStrip row(table, S_Bottom);
    // One cell after the last boundary means that it fills the whole row.
    if (row.InnerBoundary == nullptr || row.InnerBoundary->CellsAfter.Size() != 1 || !table.HasText())
        return CQuality::BestQuality;
    const CTableCell& cell = *row.InnerBoundary->CellsAfter[0];
    if (!isSideMostlyWhite(cell, S_Left) || !isSideMostlyWhite(cell, S_Right) || !isSideMostlyWhite(cell, S_Bottom))
        return CQuality::BestQuality;
    long long drawnArea = 0;
    // Sums up what is hardly text within the cell, as a picture below the table would be. With a
    // text height of 20 the ramp ends at 16000 pixels.
    for (const CWordFragment* word : CollectObjectsInRect(*table.Content.WordFragments, cell.GetRect())) {
        if (word->TextQuality < 341)
            drawnArea += GetAreaInRect(*word, cell.GetRect());
    }
    return leastQuality | CalculateDescendingQuality(drawnArea, 0, 40 * table.TextHeight * table.TextHeight);
}

// The lines of the grid end before the borders and the last row: what looks like a table is framed text with a table in
// it.
CQuality RuledTableWithWhiteMargins(const CJudgedTable& table)
{
    if (!table.GetGrid().HasRuledBorders())
        return CQuality::BestQuality;
    const auto& horizontal = table.GetGrid().GetHorizontal();
    const auto& vertical = table.GetGrid().GetVertical();
    const auto isDrawn = [](const CTableSplitPoint* record) { return record->SplitPoint->IsExplicit(); };
    const auto isWide = [&](const CTableSplitPoint* record) {
        return 10 * CalculateSplitPointLength(*record->SplitPoint, SPT_Explicit) > 9 * table.Rect.Width();
    };
    // The first and the last drawn one, which aren't the same.
    const auto findDrawn = [&](std::span<const Vtl::CPtrOwner<CTableSplitPoint>> records) {
        // The reversed search gives the place after the last drawn one. If none is drawn, that
        // lies before or at the first, and with a single one the difference is 1, so both cases
        // yield an empty span. Between the two ends undrawn ones may remain.
        const auto first = std::ranges::find_if(records, isDrawn);
        const auto last = std::find_if(records.rbegin(), records.rend(), isDrawn).base();
        return last - first < 2 ? decltype(records)() : decltype(records)(first, last);
    };

    // Looks from below for the lowest row boundary drawn over more than nine tenths of the width.
    // It closes the body; what follows counts as the last row.
    int lastRow = horizontal.Size() - 1;
    while (lastRow >= 0 && !isWide(horizontal[lastRow].get()))
        --lastRow;
    if (lastRow < 0)
        return CQuality::BestQuality;
    const int bodyBottom = horizontal[lastRow]->GetPosition();
    const auto rows = findDrawn(std::span(horizontal).first(lastRow)), columns = findDrawn(vertical);
    // The part below the body may take up a third of the height at most: 200 of 600 pixels. The
    // closing line itself is left out of the rows, as it does run through the margins.
    if (3 * (table.Rect.bottom - bodyBottom) > table.Rect.Height() || rows.empty() || columns.empty())
        return CQuality::BestQuality;

    const auto areWhiteIn = [](const auto& records, int from, int to) {
        return std::ranges::all_of(records, [&](const CTableSplitPoint* record) {
            return isMostlyWhite(record, {from, to});
        });
    };
    // The margins lie between the borders and the outermost drawn lines, at the bottom up to the
    // closing line. A single line that is drawn over more than half of a margin is enough to clear
    // the table.
    const bool hasWhiteMargins = areWhiteIn(rows, table.Rect.left, columns.front()->GetPosition()) &&
                                 areWhiteIn(rows, columns.back()->GetPosition(), table.Rect.right) &&
                                 areWhiteIn(columns, table.Rect.top, rows.front()->GetPosition()) &&
                                 areWhiteIn(columns, rows.back()->GetPosition(), bodyBottom);
    return hasWhiteMargins ? leastQuality : CQuality::BestQuality;
}

CQuality UnsplitTopRow(const CJudgedTable& table)
{
    return judgeOuterRow(table, S_Top);
}
CQuality UnsplitBottomRow(const CJudgedTable& table)
{
    return judgeOuterRow(table, S_Bottom);
}
CQuality UnsplitLeftColumn(const CJudgedTable& table)
{
    return judgeOuterColumn(table, S_Left);
}
CQuality UnsplitRightColumn(const CJudgedTable& table)
{
    return judgeOuterColumn(table, S_Right);
}

// The more lines it has, the more it is text above the table.
CQuality MergedFirstRow(const CJudgedTable& table)
{
    const COuterStrip row(table, S_Top);
    if (row.InnerBoundary == nullptr || row.InnerBoundary->CellsBefore.Size() != 1 || table.GetBorder(S_Top) != nullptr)
        return CQuality::BestQuality;
    const CTableCell& cell = *row.InnerBoundary->CellsBefore[0];
    // One white side is enough here, while FullWidthLastRow asks for both. One line costs nothing,
    // and the ramp ends at five, without a floor.
    return isSideMostlyWhite(cell, S_Left) || isSideMostlyWhite(cell, S_Right)
               ? CalculateDescendingQuality(cell.GetContentsProfile(/*useKernels*/ false).LinesCount, 1, 5)
               : CQuality::BestQuality;
}

CQuality LoneCellFirstRow(const CJudgedTable& table)
{
    const COuterStrip row(table, S_Top);
    // No cell may reach through the boundary, or the first row would not stand by itself.
    if (row.InnerBoundary == nullptr || !row.InnerBoundary->CrossingCells.empty() || !isRowWhite(table, S_Top, row))
        return CQuality::BestQuality;
    const CTableCells& cells = row.InnerBoundary->CellsBefore;
    const auto isFilled = [](const CTableCell* cell) { return !cell->GetOccupiedRect().IsEmpty(); };
    // Exactly one filled cell is required, which also makes the search below certain to find it.
    if (std::ranges::count_if(cells, isFilled) != 1)
        return CQuality::BestQuality;
    const CTableCell& cell = **std::ranges::find_if(cells, isFilled);
    return std::max(
        leastQuality, CalculateDescendingQuality(cell.GetContentsProfile(/*useKernels*/ false).LinesCount, 2, 6));
}

// The largest block of at least two empty cells in each direction.
CQuality EmptyTopBlock(const CJudgedTable& table)
{
    if (table.GetBorder(S_Top) != nullptr)
        return CQuality::BestQuality;
    const Vtl::CArray<int> counts = countEmptyTopCells(table);
    int largest = 0;
    // Takes each column as the lowest of a block and widens it to both sides while the neighbours
    // are empty at least as far down. Counts of 3, 2, 4, 0 give 2 rows by 3 columns, so 6, found
    // from the second column. The 4 has no neighbour that deep and forms no block of its own.
    for (int i = 0; i < counts.Size(); ++i) {
        int first = i, last = i;
        while (first > 0 && counts[first - 1] >= counts[i])
            --first;
        while (last + 1 < counts.Size() && counts[last + 1] >= counts[i])
            ++last;
        if (counts[i] > 1 && last > first)
            largest = std::max(largest, counts[i] * (last - first + 1));
    }
    // A block of 2 by 2 is still free, as the ramp begins at 4.
    return std::max(leastQuality, CalculateDescendingQuality(largest, 4, 16));
}

CQuality EmptyRuledColumn(const CJudgedTable& table)
{
    if (!table.HasText() || !table.Structure.IsFullyRuled())
        return CQuality::BestQuality;
    const auto& vertical = table.GetGrid().GetVertical();
    const auto rowBoundaries = table.GetGrid().GetWithBorders(/*isVertical*/ false);
    CQuality emptiness = CQuality::WorstQuality;
    // Looks at the columns between two inner split points, so the first and the last of the table
    // aren't judged. With fewer than two split points the emptiness stays at the worst, and its
    // complement is the best quality.
    for (int i = 1; i < vertical.Size(); ++i) {
        const CSInterval column(vertical[i - 1]->GetPosition(), vertical[i]->GetPosition());
        int drawnLength = 0;
        for (const CTableSplitPoint* record : rowBoundaries)
            drawnLength = std::max(drawnLength, getDrawnLength(record, column));
        long long contentsArea = 0;
        for (const CTableCell* cell : vertical[i - 1]->CellsAfter) {
            // A cell that reaches over further columns is left out, since its contents don't show
            // whether this one is filled.
            if (cell->GetRect().right == column.end)
                contentsArea += GetArea(cell->GetContentsRect());
        }
        // A column is empty just if both hold: no row boundary is drawn far across it, and its
        // contents are tiny. For a width of 60 and a text height of 20 the ramps end at 30 drawn
        // pixels and an area of 400. The emptiest column decides.
        emptiness =
            std::max(emptiness, CalculateDescendingQuality(drawnLength, 0, column.Length() / 2) *
                                    CalculateDescendingQuality(contentsArea, 0, table.TextHeight * table.TextHeight));
    }
    return std::max(CQuality(716), !emptiness);
}

}
