/*
 * Builds the structure of a table head, at the top or at the left, from the lines drawn in it.
 * Generate counts the levels by the lines' starts and ends, lets createGrid lay out a grid of just
 * those levels, merges its cells and accepts the result only if some cell spans a boundary. At the
 * left, a merger driven by the line starts runs before the general one, because the general one
 * has to work on what it leaves. The table's own split points are only copied, so a refused head
 * leaves no trace in them.
 */
#include "TableHeaders/Vendrix/VendrixHeaderModelGenerator.h"

#include "TableGrid/Cells/TableCellsMerger.h"
#include "TableHeaders/Vendrix/VendrixHeaderWhiteSplitPoints.h"

namespace Velmora {

namespace {

// Joins cells of a head at the left: above and below a line that starts inside the head, those behind the white before
// it.
class CCellsMergerByLineStarts final : public CTableCellsMerger {
public:
    CCellsMergerByLineStarts(CTableStructure& table, const CSplitPointPieces& lineStarts)
        : CTableCellsMerger(table), lineStarts(lineStarts)
    {
    }

private:
    void doMerge() override;
    bool canMergeInRect(const CSRect& rect) const;

    // Lent; has to outlive the merger, which Generate uses up within one statement.
    const CSplitPointPieces& lineStarts;
};

// The split point on which the line lies; -1: none.
int findSplitPointOfLine(const CSplitPoints& horzSplitPoints, const CSRect& line)
{
    // Needs split points sorted by position. With positions 100 and 200 and a line centred at 150,
    // next is the one at 200, which is tried first, then the one at 100. Either index may lie
    // outside the list, hence the range check in the loop.
    const auto next = std::ranges::upper_bound(
        horzSplitPoints, GetCenterY(line), {}, [](const auto& splitPoint) { return splitPoint->GetPosition(); });
    const int index = static_cast<int>(next - horzSplitPoints.begin());
    for (const int i : {index, index - 1}) {
        if (0 <= i && i < horzSplitPoints.Size() && Intersects(GetRows(horzSplitPoints[i]->GetRect()), GetRows(line)))
            return i;
    }
    return -1;
}

void CCellsMergerByLineStarts::doMerge()
{
    const CTableSplitPoints splitPoints = table.GetGrid().GetSplitPoints();
    // These split points come from the grid itself, so an index found in them also fits
    // GetHorizontal() below.
    const CVendrixHeaderArea area{S_Left, table.GetRect(), table.GetTextHeight(), *table.GetLines(),
        splitPoints.Horizontal, splitPoints.Vertical};
    // Blocks are collected before the first merge, so that each is measured on cells that no other
    // line has changed.
    Vtl::CArray<CSRect> blocks;
    for (const CSplitPointPiece& line : lineStarts) {
        const int index = findSplitPointOfLine(splitPoints.Horizontal, line.Rect);
        const auto gap = index == -1 ? std::nullopt : FindWhiteGapBeforeLineStart(area, line, index);
        if (!gap)
            continue;
        const CTableSplitPoint& boundary = *table.GetGrid().GetHorizontal()[index];
        // The rows above and below the line give separate blocks, so nothing is joined across the
        // line itself.
        for (const CTableCells* row : {&boundary.CellsBefore, &boundary.CellsAfter}) {
            CSRect block;
            for (const CTableCell* cell : *row) {
                // With cells at 0-50, 50-120 and 120-200 and a gap that ends at 50, the block is
                // 50-200; the first cell only touches the gap's end and stays out. If no cell
                // qualifies, the block stays empty and canMergeInRect refuses it.
                if (cell->GetRect().right > gap->end)
                    block |= cell->GetRect();
            }
            blocks.Add(block);
        }
    }
    for (const CSRect& block : blocks) {
        if (canMergeInRect(block))
            cells.MergeCellsInRect(block);
    }
}

bool CCellsMergerByLineStarts::canMergeInRect(const CSRect& rect) const
{
    // Each cell must lie wholly inside the block or wholly outside. This is asked right before
    // each merge, so a cell made by an earlier block can still forbid a later one that would cut
    // it.
    return !rect.IsEmpty() && std::ranges::all_of(cells, [&](const CTableCell& cell) {
        return !Intersects(cell.GetRect(), rect) || Contains(rect, cell.GetRect());
    });
}

// Whether a good line of text runs through two columns.
bool cutsText(const CTableStructure& header)
{
    // A line fragment that a cell shares with its right neighbour crosses the boundary between
    // them. Poorly recognised fragments do not count.
    return std::ranges::any_of(header.GetCells(), [](const CTableCell& cell) {
        return std::ranges::any_of(cell.GetLineFragments(), [&](const CLineFragment* line) {
            return line->GetTextQuality() >= 614 &&
                   std::ranges::any_of(cell.GetNeighbours(S_Right),
                       [&](const CTableCell* neighbour) { return neighbour->HasLineFragment(*line); });
        });
    });
}

}

Vtl::CPtr<const CTableHeaderStructure> CVendrixHeaderModelGenerator::Generate() const
{
    const CTableHeaderAnalysisCommonParams& params = context.Params;
    const CTableStructuresComparatorCommonParams& table = params.Table;
    if (!table.IsSingleTableMode)
        return nullptr;
    const CVendrixHeaderArea area{
        side, table.TableRect, table.AverageLineHeight, *table.Lines, params.HorzSplitPoints, params.VertSplitPoints};
    const CSplitPointPieces lineStarts = FindVendrixHeaderLineStarts(area);
    // The end is the index of a split point, so an end of -1 gives 0 levels, which is refused
    // below.
    const int levelsCount = FindVendrixHeaderEnd(area, lineStarts, FindVendrixOutstandingLines(area)) + 1;
    const bool isAtTop = side == S_Top;
    if (levelsCount == 0 || levelsCount > (isAtTop ? 10 : 5))
        return nullptr;

    const Vtl::CPtr<CTableStructure> header = createGrid(levelsCount);
    if (!isAtTop)
        CCellsMergerByLineStarts(*header, lineStarts).MergeCells();
    CIrregularTableCellsMerger merger(*header);
    merger.BottomFirst = !isAtTop;
    merger.CloseOnGradientSeparator = false;
    merger.MergeCells();
    // Looks at the boundaries across the levels: vertical ones for a head at the top, horizontal
    // ones at the left. A grid in which no cell crosses one is not taken for a head.
    const bool hasSpanningCell = std::ranges::any_of(header->GetGrid().GetInner(/*isVertical*/ isAtTop),
        [](const auto& splitPoint) { return !splitPoint->CrossingCells.empty(); });
    if (!hasSpanningCell || (!isAtTop && cutsText(*header)))
        return nullptr;

    // Taken after merging, so a merged cell gives one entry with the words of its whole rect.
    CTableHeaderCells cells;
    for (const CTableCell& cell : header->GetCells())
        cells.Add({cell.GetRect(), context.WordsGrid.GetCellRange(cell.GetRect())});
    return new CTableHeaderStructure(THM_Vendrix, side, levelsCount, cells, params.GetSplitPoints(isAtTop));
}

// All cells that the levels and the split points across them make.
Vtl::CPtr<CTableStructure> CVendrixHeaderModelGenerator::createGrid(int levelsCount) const
{
    const CTableStructuresComparatorCommonParams& table = context.Params.Table;
    const bool isVertical = side == S_Left; // the levels' boundaries
    CTableSplitPoints splitPoints{
        .Horizontal = context.Params.HorzSplitPoints, .Vertical = context.Params.VertSplitPoints};
    CSplitPoints& boundaries = splitPoints.Get(isVertical);
    // Generate has refused 0 levels, so there is a last boundary to take. It becomes the outer
    // border: 3 levels leave 2 inner boundaries.
    boundaries.resize(levelsCount);
    const Vtl::CPtr<CSplitPoint> end = boundaries.back();
    boundaries.pop_back();
    splitPoints.Borders[isVertical ? S_Right : S_Bottom] = end;

    // Cuts the table's rect at the last level, so that the grid covers the head alone.
    const CSRect rect = ReplaceAcross(
        table.TableRect, isVertical, GetExtentAcross(table.TableRect, isVertical).start, end->GetPosition());
    const Vtl::CPtr<CTableStructure> structure =
        new CTableStructure(rect, TM_ExplicitSeparators, table.AverageLineHeight, table.GetResolution(), table.Lines);
    structure->SetGrid(splitPoints);
    return structure;
}

}
