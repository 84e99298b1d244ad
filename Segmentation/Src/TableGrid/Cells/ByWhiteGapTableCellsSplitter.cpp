#include "TableGrid/Cells/ByWhiteGapTableCellsSplitter.h"

#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

constexpr CQuality threshold(512);

// A cell of a column, and the white gap through its text.
struct CGappedCell {
    CTableCell* Cell;
    CSInterval Gap;
    CQuality Quality;

    bool IsGood() const { return Quality > threshold; }
};
using CGappedCells = Vtl::CArray<CGappedCell>;

// The widest one; the first of equally wide ones. Empty: there is none.
CSInterval findWidestGap(const CTableCell& cell)
{
    const CIntervals gaps = FindProjectionGaps(GetRects(cell.GetLineFragments()), /*isVertical*/ false);
    return gaps.empty() ? CSInterval() : *std::ranges::max_element(gaps, {}, &CSInterval::Length);
}

// How well the texts on both sides of the gap stand beside each other and are equally high.
CQuality calculateBalance(const CTableCell& cell, CSInterval gap)
{
    CSRect left, right;
    for (const CLineFragment* line : cell.GetLineFragments()) {
        if (line->GetTextQuality() >= 512)
            (line->GetRect().right > gap.start ? right : left) |= line->GetRect();
    }
    if (left.IsEmpty() || right.IsEmpty())
        return CQuality::WorstQuality;
    const auto [lower, higher] = std::minmax({left.Height(), right.Height()});
    return CalculateDescendingQuality(Vtl::rational(higher, lower), 1, 2) *
           CalculateAscendingQuality(GetVertOverlap(left, right), 0, lower);
}

CGappedCell findGap(CTableCell& cell, int textHeight)
{
    const CSInterval gap = findWidestGap(cell);
    if (gap.IsEmpty())
        return {&cell, gap, CQuality::WorstQuality};
    return {
        &cell, gap, CalculateAscendingQuality(gap.Length(), textHeight, 2 * textHeight) * calculateBalance(cell, gap)};
}

// The cells from the top to the bottom of the table, if each has only the next below it and that has no other above.
Vtl::CArray<CTableCell*> collectColumn(CTableCell& top)
{
    Vtl::CArray<CTableCell*> column(1, &top);
    for (CTableCell* cell = &top; !cell->IsAtBorder(S_Bottom) && cell->GetNeighboursCount(S_Bottom) == 1;) {
        cell = &cell->GetSingleNeighbour(S_Bottom);
        if (cell->GetNeighboursCount(S_Top) != 1)
            break;
        column.Add(cell);
    }
    return column;
}

// Through what the good gaps have in common. The text of the other cells must be centred on it, like a heading over
// both parts. Null: there is no good one.
Vtl::CPtr<CSplitPoint> createSplitPoint(const CGappedCells& column, const CSRect& tableRect, int textHeight)
{
    std::optional<CSInterval> common;
    Vtl::CArray<CQualityPerPiece> qualities;
    for (const CGappedCell& gapped : column) {
        if (gapped.IsGood()) {
            common = GetIntersection(common.value_or(gapped.Gap), gapped.Gap);
            qualities.Add({gapped.Quality, gapped.Cell->GetRect().Height()});
        }
    }
    if (qualities.Size() < 2 || common->IsEmpty())
        return nullptr;
    const Vtl::CPtr<CSplitPoint> splitPoint =
        new CSplitPoint(true, {common->start, tableRect.top, common->end, tableRect.bottom}, SPT_CellWhiteGap);

    int distance = 0;
    for (const CGappedCell& gapped : column) {
        if (!gapped.IsGood()) {
            distance =
                std::max(distance, std::abs(GetCenterX(gapped.Cell->GetContentsRect()) - splitPoint->GetPosition()));
        }
    }
    splitPoint->SetQuality(
        CalculateDescendingQuality(distance, textHeight / 2, textHeight) * CQuality::CombineQualities(qualities));
    return splitPoint->GetQuality() >= threshold ? splitPoint : nullptr;
}

}

void SplitTableCellsByWhiteGaps(CTableStructure& table)
{
    CTableCellsStructure& cells = table.GetCellsForChange();
    bool hasSplit = false;
    for (CTableCell& top : cells) {
        if (!top.IsAtBorder(S_Top))
            continue;
        const Vtl::CArray<CTableCell*> column = collectColumn(top);
        if (column.Size() < table.GetRowsCount())
            continue;
        CGappedCells gappedCells;
        for (CTableCell* cell : column)
            gappedCells.Add(findGap(*cell, table.GetTextHeight()));
        const Vtl::CPtr<CSplitPoint> splitPoint = createSplitPoint(gappedCells, table.GetRect(), table.GetTextHeight());
        if (splitPoint == nullptr)
            continue;

        const CTableSplitPoint& record = table.GetGridForChange().InsertVertSplitPoint(splitPoint);
        for (const CGappedCell& gapped : gappedCells) {
            if (gapped.IsGood())
                cells.SplitCell(*gapped.Cell, record);
        }
        hasSplit = true;
    }
    if (hasSplit)
        table.UpdateGridFromCells();
}

}
