/*
 * Measures how well the text in the cells fits one proposed table head compared with another. The
 * boldness comparator weighs the two heads against each other, and the one for stub captions looks
 * at the first head alone. The rest add up penalties over the cells that only the second head has,
 * since cells found in both can't tell the heads apart. Qualities are turned into whole numbers by
 * ToVote before they are added.
 */
#include "TableHeaders/Comparators/ComparatorsByCellText.h"

#include "Lines/LineTools.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

#include <ranges>

namespace Velmora {

int CTableHeaderComparatorByBoldness::measure(const CTableHeaderStructuresPair& pair) const
{
    const auto getBoldness = [&](const CTableHeaderStructure& header) {
        CLines lines;
        for (const CTableHeaderCell& cell : header.GetCells())
            lines.AppendArray(CollectObjectsInRect(*params.Context.Params.Table.Lines, cell.Rect));
        return LineTools::CalculateMeanCharWidth(lines);
    };
    const int own = getBoldness(pair.GetFirst()), other = getBoldness(pair.GetSecond());
    // The difference in percent of the first head's width: 10 against 8 gives 20. The result is 0
    // when the second head yields -1 or the first isn't wider. Past these checks own is above
    // zero, so the division is sound.
    return other != -1 && own > other ? 100 * (own - other) / own : 0;
}

int CTableHeaderComparatorByEmptyCells::measure(const CTableHeaderStructuresPair& pair) const
{
    int emptiness = 0;
    // Cells that are a stub caption in the second head may be empty and are skipped. For the
    // others the fill quality counts negated, so the emptier the cell, the more it adds.
    for (const CTableHeaderCell& cell : pair.GetCellsOnlyInSecond()) {
        if (!IsStubCaption(cell, pair.GetSecond().GetLevelsCount()))
            emptiness += ToVote(!params.Context.CellPenalties.GetCellFillQuality(cell));
    }
    return emptiness;
}

int CTableHeaderComparatorByStubCaptionQuality::measure(const CTableHeaderStructuresPair& pair) const
{
    const CTableHeaderStructure& header = pair.GetFirst();
    // The first matching cell decides; a head without a stub caption measures 0.
    const auto caption = std::ranges::find_if(
        header.GetCells(), [&](const CTableHeaderCell& cell) { return IsStubCaption(cell, header.GetLevelsCount()); });
    return caption == header.GetCells().end() ? 0
                                              : ToVote(params.Context.CellPenalties.GetStubCaptionQuality(*caption));
}

int CTableHeaderComparatorByCellsWithBadAlignment::measure(const CTableHeaderStructuresPair& pair) const
{
    int penalty = 0;
    for (const CTableHeaderCell& cell : pair.GetCellsOnlyInSecond())
        penalty += penalizeAlignment(cell, pair.GetSecond());
    return penalty;
}

// Pieces of text that stand side by side are one row.
static Vtl::CArray<CSRect> getTextRows(CLines lines)
{
    // The rows must come from top to bottom, because each line is compared with the last row only.
    // A row grows with each line it takes in, so lines at 0 to 10, 8 to 18 and 15 to 25 become one
    // row, while a line that starts exactly at the bottom opens a new one. The array is a copy, so
    // the caller's order is kept.
    Vtl::QuickSort(lines, ByTop);
    Vtl::CArray<CSRect> rows;
    for (const CLineFragment* line : lines) {
        if (!rows.empty() && line->GetRect().top < rows.back().bottom)
            rows.back() |= line->GetRect();
        else
            rows.Add(line->GetRect());
    }
    return rows;
}

int CTableHeaderComparatorByCellsWithBadAlignment::penalizeAlignment(
    const CTableHeaderCell& cell, const CTableHeaderStructure& header) const
{
    const CLines lines = params.GetLines(cell.Rect);
    if (lines.empty() || lines[0]->IsVertical)
        return 0;
    // Alignment is judged by rows: pieces side by side have different left edges and would look
    // badly aligned.
    const Vtl::CArray<CSRect> rows = getTextRows(lines);

    // Some corners hold two titles: that of the columns at the right, and below it, at the left, that of the rows.
    if (rows.Size() == 2 && cell.Range.FirstRow == 0 && IsStubCaption(cell, header.GetLevelsCount())) {
        const auto getDistanceFromCenter = [&](const CSRect& row) {
            return std::abs(GetCenterX(row) - GetCenterX(cell.Rect));
        };
        // The upper row must be at least as near to the right edge as to the centre, the lower one
        // likewise to the left edge. In a cell from 0 to 100, rows from 60 to 95 and from 5 to 45
        // pass and cost nothing.
        if (getDistanceFromCenter(rows[0]) >= std::abs(rows[0].right - cell.Rect.right) &&
            getDistanceFromCenter(rows[1]) >= std::abs(rows[1].left - cell.Rect.left))
            return 0;
    }

    // Taking the minimum and maximum needs at least one row, which the return for cells without
    // lines ensures.
    const auto getSpread = [&](const auto& getPlace) {
        const auto [min, max] = std::ranges::minmax(rows | std::views::transform(getPlace));
        return max - min;
    };
    // The best of the three alignments counts. Rows from 10 to 50 and from 10 to 90 differ by 40
    // at the right and 20 in the middle but by 0 at the left, so the spread is 0. A single row has
    // no spread at all.
    const int spread = std::min<int>({getSpread([](const CSRect& row) { return int{row.left}; }),
        getSpread([](const CSRect& row) { return GetCenterX(row); }),
        getSpread([](const CSRect& row) { return int{row.right}; })});
    return ToVote(CalculateAscendingQuality(spread, params.TextHeight / 2, 2 * params.TextHeight));
}

int CTableHeaderComparatorByIntersectedText::measure(const CTableHeaderStructuresPair& pair) const
{
    const CTableHeaderCells& cells = pair.GetCellsOnlyInSecond();
    int penalty = 0;
    for (const CTableHeaderCell& left : cells) {
        for (const CTableHeaderCell& right : cells) {
            // Only pairs with left directly before right match, so a boundary isn't counted again
            // with the two swapped. Both cells must be missing from the first head.
            if (left.Range.LastColumn + 1 == right.Range.FirstColumn)
                penalty += penalizeBoundary(left.Range, right.Range);
        }
    }
    return penalty;
}

// In each row that both cells have: text that reaches across the boundary, or leaves no more than a space between
// words.
int CTableHeaderComparatorByIntersectedText::penalizeBoundary(const CCellRange& left, const CCellRange& right) const
{
    // The split point with a column's index lies at that column's right edge.
    const int x = params.VertSplitPoints[left.LastColumn]->GetPosition(), textHeight = params.TextHeight;
    int penalty = 0;
    for (int row = std::max(left.FirstRow, right.FirstRow); row <= std::min(left.LastRow, right.LastRow); ++row) {
        const CSRect leftText = params.GetContentRect({row, row, left.FirstColumn, left.LastColumn});
        const CSRect rightText = params.GetContentRect({row, row, right.FirstColumn, right.LastColumn});
        // How far text crosses the boundary from either side, whichever is more. With x at 100,
        // left text that ends at 125 reaches 25; with a text height of 20 that is halfway between
        // the bounds 10 and 40.
        const int reach =
            std::max(leftText.IsEmpty() ? 0 : leftText.right - x, rightText.IsEmpty() ? 0 : x - rightText.left);
        penalty += ToVote(CalculateAscendingQuality(reach, textHeight / 2, 2 * textHeight));
        // Without text on both sides there is no distance to measure. With a word spacing of 8 the
        // upper bound is 12: the closer the texts are below that, the higher the penalty.
        if (!leftText.IsEmpty() && !rightText.IsEmpty())
            penalty +=
                ToVote(CalculateDescendingQuality(rightText.left - leftText.right, 0, 3 * params.WordSpacing / 2));
    }
    return penalty;
}

}
