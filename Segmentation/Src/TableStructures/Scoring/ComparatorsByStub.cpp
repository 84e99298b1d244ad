/*
 * Compares two candidate structures by what one keeps whole and the other cuts, mainly in the
 * column at the left and its head, but also in a cell across the top and in rows with one
 * multiline cell. The measures go one way, from cells or strips of the pair's first structure to
 * the extra boundaries of the second. The last comparator asks both ways and subtracts. Many
 * limits are multiples of the average line height, so the checks that need it give no vote while
 * it is unknown.
 */
#include "TableStructures/Scoring/ComparatorsByStub.h"

#include "Platform/Language/LanguageGroup.h"
#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "TableStructures/Scoring/SplittedHeaderCellPenaltyCalculator.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Statistics.h"

#include <span>

namespace Velmora {

// The emptier the caption that only the first structure keeps whole, the better.
int CTableStructuresComparatorBySplittedEmptyStubCaption::measure(const CTableStructuresPair& pair) const
{
    const int lineHeight = params.Table.AverageLineHeight;
    // Equal columns ensure that the caption was cut by rows alone.
    if (lineHeight == -1 || !pair.HaveSameSplitPoints(/*isVertical*/ true))
        return 0;
    const CSRect header = pair.GetFirst().GetHeaderRect();
    const CDifferentCells& splitCells = pair.GetSplitCellsOfFirst();
    // The caption is the cell in the lower left corner of the head, and it matters only if the
    // second structure cuts it by rows.
    const auto caption = std::ranges::find_if(splitCells, [&](const CDifferentCell& different) {
        return !different.HorzSplitPoints.empty() && HasSameRectSide(different.Cell->GetRect(), header, S_Left) &&
               HasSameRectSide(different.Cell->GetRect(), header, S_Bottom);
    });
    if (caption == splitCells.end())
        return 0;
    // With lines of 20 the limit is 100 square pixels: contents of 10 by 10 already take away the
    // whole vote, so only a speck is tolerated.
    return ToVote(
        CalculateDescendingQuality(GetArea(caption->Cell->GetContentsRect()), 0, lineHeight * lineHeight / 4));
}

int CTableStructuresComparatorBySplittedFullWidthUpperCell::measure(const CTableStructuresPair& pair) const
{
    if (params.Table.AverageLineHeight == -1 || !params.Table.IsSingleTableMode)
        return 0;
    const CSRect& table = pair.GetFirst().GetRect();
    const CDifferentCells& splitCells = pair.GetSplitCellsOfFirst();
    // A cell that shares the left, top and right sides of the table spans its full width at the
    // top.
    const auto upper = std::ranges::find_if(splitCells, [&](const CDifferentCell& different) {
        return std::ranges::all_of(std::array{S_Left, S_Top, S_Right},
            [&](TSide side) { return HasSameRectSide(different.Cell->GetRect(), table, side); });
    });
    if (upper == splitCells.end())
        return 0;
    // What is drawn across the cell parts it.
    Vtl::rational drawnShare;
    // Cuts in both directions are looked at, and the one drawn furthest across the cell counts,
    // not their sum.
    for (const auto* cuts : {&upper->HorzSplitPoints, &upper->VertSplitPoints}) {
        for (const CTableSplitPoint* cut : *cuts) {
            // The drawn length is set against the side that the cut runs along: the width for a
            // horizontal cut, the height for a vertical one. Drawn for 200 of 400, it gives 1/2;
            // drawn all the way, it gives 1 and leaves no vote.
            const CSInterval side = GetExtentAlong(upper->Cell->GetRect(), cut->SplitPoint->IsVertical());
            drawnShare = std::max(drawnShare,
                Vtl::rational(CalculateSplitPointLengthInRange(*cut->SplitPoint, SPT_Explicit, side), side.Length()));
        }
    }
    return ToVote(
        CalculateDescendingQuality(drawnShare, Vtl::rational(0), Vtl::rational(1)) * rateAlignment(*upper->Cell));
}

// Whether all lines start at the table's left, or stand in its middle.
CQuality CTableStructuresComparatorBySplittedFullWidthUpperCell::rateAlignment(const CTableCell& cell) const
{
    const CSRect& table = params.Table.TableRect;
    int fromLeft = 0, fromCentre = 0;
    for (const auto& line : *params.AllCellLines.GetCellLines(cell.GetRect())) {
        // The line that is furthest off decides, so a single stray one spoils the alignment.
        fromLeft = std::max(fromLeft, std::abs(table.left - line->GetRect().left));
        fromCentre = std::max(fromCentre, std::abs(GetCenterX(table) - GetCenterX(line->GetRect())));
    }
    const int lineHeight = params.Table.AverageLineHeight;
    // One kind of alignment is enough. With lines of 20, offsets of 5 from the left and 80 from
    // the middle count as 5, which is within the 10 that still rate best; from 60 on nothing is
    // left. A cell without lines has offsets of 0 and rates best too.
    return CalculateDescendingQuality(std::min(fromLeft, fromCentre), lineHeight / 2, 3 * lineHeight);
}

// Whether the texts of a single row stand at equal distances; the first may be a number before them.
static bool isSparse(const CTableCell& cell)
{
    if (cell.GetContentsProfile(/*useKernels*/ false).LinesCount != 1)
        return false;
    CIntervals extents;
    for (const CLineFragment* line : cell.GetLineFragments())
        extents.Add(GetColumns(line->GetRect()));
    // Texts that overlap or touch are one, so that only white space counts as a gap.
    IntervalsSortAndUniteClose(extents, 0);
    Vtl::CArray<int> gaps;
    for (const CSInterval gap : GetIntervalsGaps(extents))
        gaps.Add(gap.Length());
    const auto areEqual = [](const Vtl::CArray<int>& widths) {
        const auto [mean, deviation] = GetMeanAndDeviation(widths);
        // The spread must stay below a tenth of the mean: gaps of 40 and 42 are equal, 40 and 60
        // are not.
        return 0.1 * mean > deviation;
    };
    // A single gap would always equal itself, hence at least two. Leaving out the first takes
    // three: 15, 40 and 41 fail together, but 40 and 41 pass.
    return (gaps.Size() >= 2 && areEqual(gaps)) ||
           (gaps.Size() >= 3 && areEqual(Vtl::CArray<int>(gaps.begin() + 1, gaps.end())));
}

// How surely the second structure cuts the first one's stub only at white gaps within sparse texts.
int CTableStructuresComparatorBySplittedSparseStubHeader::measure(const CTableStructuresPair& pair) const
{
    const auto& columns = pair.GetFirst().GetGrid().GetVertical();
    // A cell that crosses the first column boundary means that the stub has no clear right side to
    // compare with.
    if (!Glossaro::IsHieroglyphicLanguageGroup(params.Table.GetLanguageGroup()) || columns.empty() ||
        !columns[0]->CrossingCells.empty())
        return 0;
    int cutsCount = 0;
    // The loop may stop at the stub's right side because the boundaries come from left to right.
    for (const CTableSplitPoint* cut : pair.GetSecond().GetGrid().GetVertical()) {
        if (cut->GetPosition() >= columns[0]->GetPosition())
            break;
        // One explicit cut is enough to give up, since a drawn line is a reason to cut that has
        // nothing to do with gaps in the text.
        if (cut->SplitPoint->IsExplicit())
            return 0;
        ++cutsCount;
    }
    if (cutsCount == 0)
        return 0;
    const CTableCells& stub = columns[0]->CellsBefore;
    const auto sparseCount = std::ranges::count_if(stub, [](const CTableCell* cell) { return isSparse(*cell); });
    // Of 12 stub cells, 4 sparse ones give no vote yet and 6 give the full one.
    return ToVote(CalculateAscendingQuality(sparseCount, stub.Size() / 3, stub.Size() / 2));
}

// Those inside the strip, where the structure has no boundary of its own, and some that reach beyond it.
static CTableCells getCellsOfStrip(const CTableStructure& structure, const CTableStructuresPair::CStrip::CSide& strip)
{
    if (strip.Start != nullptr)
        return strip.Start->CellsAfter;
    if (strip.End != nullptr)
        return strip.End->CellsBefore;
    // With no boundary on either side the strip is the whole table.
    CTableCells cells;
    for (const CTableCell& cell : structure.GetCells())
        cells.Add(&cell);
    return cells;
}

// What speaks for the rows that only the second structure cuts.
int CTableStructuresComparatorBySplittedStripsWithMultilineCell::measure(const CTableStructuresPair& pair) const
{
    if (params.Table.AverageLineHeight < 1 || !pair.HaveSameSplitPoints(/*isVertical*/ true))
        return 0;
    const CTableStructure& first = pair.GetFirst();
    const CSRect& table = params.Table.TableRect;
    int points = 0;
    for (const CTableStructuresPair::CStrip& strip : pair.GetStrips(/*isVertical*/ false)) {
        // Only strips that the first structure leaves whole and the second cuts are of interest.
        if (!strip.First.Inner.empty() || strip.Second.Inner.empty())
            continue;
        // A missing boundary stands for the table's own edge.
        const CSRect rect(table.left, strip.First.Start != nullptr ? strip.First.Start->GetPosition() : table.top,
            table.right, strip.First.End != nullptr ? strip.First.End->GetPosition() : table.bottom);
        CTableCells row = getCellsOfStrip(first, strip.First);
        // Drops the cells that reach beyond the strip, which getCellsOfStrip may also return.
        std::erase_if(row, [&](const CTableCell* cell) { return !Contains(rect, cell->GetRect()); });
        // One cell for each column has to remain. A merged cell leaves too few, and then a place
        // in the row would no longer tell the column.
        if (row.Size() != first.GetColumnsCount())
            continue;
        if (const CTableCell* cell = findMultilineCell(row))
            points += InterpolateByQuality(0, 10, rateMultilineText(*cell));
    }
    return points;
}

// The only cell of the row with several lines. Null: the row has none, or several; or it is no row, since the other
// texts stand neither all above their cells' middles nor all below; or nothing stands before that cell.
const CTableCell* CTableStructuresComparatorBySplittedStripsWithMultilineCell::findMultilineCell(
    const CTableCells& row) const
{
    const auto isMultiline = [&](const CTableCell* cell) {
        return cell->GetContentsProfile(params.Table.IsSourceText()).LinesCount >= 2;
    };
    const auto found = std::ranges::find_if(row, isMultiline);
    if (found == row.end() || std::any_of(found + 1, row.end(), isMultiline))
        return nullptr;
    // Empty cells are passed over, and a group without contents counts as aligned. Of three filled
    // cells, all or none may stand high; two of three fail.
    const auto areAligned = [](std::span<const CTableCell* const> cells) {
        int highCount = 0, filledCount = 0;
        for (const CTableCell* cell : cells) {
            if (!cell->GetOccupiedRect().IsEmpty()) {
                ++filledCount;
                highCount += GetCenterY(cell->GetContentsRect()) < GetCenterY(cell->GetRect());
            }
        }
        return highCount == 0 || highCount == filledCount;
    };
    const auto index = found - row.begin();
    // If the multiline cell is second, the first must have contents. Further right, it is enough
    // that other cells come before it.
    const bool isStubFilled = index > 1 || (index == 1 && !row[0]->GetOccupiedRect().IsEmpty());
    // Each side is checked for itself, so the texts before the cell may stand high and those
    // behind it low. If the cell is the last, the second span is empty, which is valid and passes.
    return isStubFilled && areAligned(std::span(row).first(index)) && areAligned(std::span(row).subspan(index + 1))
               ? *found
               : nullptr;
}

// How surely the lines of the cell are one text: aligned, without large gaps.
CQuality CTableStructuresComparatorBySplittedStripsWithMultilineCell::rateMultilineText(const CTableCell& cell) const
{
    const CLineFragments& lines = *params.CellLines.GetCellLines(cell.GetRect());
    CIntervals rows;
    for (const auto& line : lines)
        rows.Add(GetRows(line->GetRect()));
    SortIntervals(rows);
    // The same rows are needed in two forms, united with different limits: one to tell the lines
    // apart, the other to measure the white space between them. The copy is made after sorting, so
    // both are in order.
    CIntervals blocks = rows;
    UniteCloseIntervals(rows, -1);
    UniteCloseIntervals(blocks, 0);
    // With fewer than two rows there is no alignment to speak of.
    if (rows.Size() < 2)
        return CQuality::WorstQuality;

    Vtl::CArray<int> lefts, centres, rights;
    for (const CSInterval row : rows) {
        CSRect bounds;
        for (const auto& line : lines) {
            // A line belongs to a row if more than half of its height lies there: 11 of 20 is
            // enough, 10 isn't. Pieces that stand side by side thus join into one extent before
            // their edges are compared.
            if (2 * GetOverlap(GetRows(line->GetRect()), row) > line->GetRect().Height())
                bounds |= line->GetRect();
        }
        lefts.Add(bounds.left);
        centres.Add(GetCenterX(bounds));
        rights.Add(bounds.right);
    }
    int spread = INT_MAX, gap = 0;
    for (const auto* places : {&lefts, &centres, &rights}) {
        const auto [least, greatest] = std::ranges::minmax(*places);
        // The best of left, middle and right counts. Lefts of 100 and 102 with rights of 300 and
        // 380 give a spread of 2, as in text with a ragged right side.
        spread = std::min(spread, greatest - least);
    }
    for (const CSInterval between : GetIntervalsGaps(blocks))
        gap = std::max(gap, between.Length());
    const int lineHeight = params.Table.AverageLineHeight;
    // With lines of 20, a spread up to 10 is perfect and 40 is hopeless; for the gap it is 10 and
    // 20. As the two multiply, failing in one is enough.
    return CalculateDescendingQuality(spread, lineHeight / 2, 2 * lineHeight) *
           CalculateDescendingQuality(gap, lineHeight / 2, lineHeight);
}

// The cells of the first column without text, but for the first one.
static int countEmptyStubCells(const CTableStructure& structure)
{
    const auto& columns = structure.GetGrid().GetVertical();
    // The second test also protects begin() + 1 below.
    if (columns.empty() || columns[0]->CellsBefore.empty())
        return 0;
    const CTableCells& stub = columns[0]->CellsBefore;
    return static_cast<int>(
        std::count_if(stub.begin() + 1, stub.end(), [](const CTableCell* cell) { return cell->IsEmpty(); }));
}

int CTableStructuresComparatorByStub::Compare(const CTableStructuresPair& pair) const
{
    const CTableStructure &first = pair.GetFirst(), &second = pair.GetSecond();
    const auto penalize = [&](const CTableStructuresPair& ordered) {
        // Split cells below the left head count only if the structure that keeps them whole was
        // built on explicit separators. In the left head they count for any model.
        const bool counts =
            aspect == TStubAspect::SplittedParentHeaderCells || ordered.GetFirst().GetModel() == TM_ExplicitSeparators;
        return counts ? penalizeSplitCells(ordered) : 0;
    };
    switch (aspect) {
    case TStubAspect::SplittedParentCells:
    case TStubAspect::SplittedParentHeaderCells:
        // The swapped pair asks the same about the cells that the second structure keeps whole. A
        // penalty of 30 one way and 10 the other gives 20 for the first.
        return params.Table.AverageLineHeight == -1 ? 0 : penalize(pair) - penalize(pair.GetSwapped());
    case TStubAspect::HorzTextCutInsideLeftVendrixHeader:
        // Text of the first structure's left head that the second cuts speaks for the first, hence
        // this order.
        return rateCutText(second, first) - rateCutText(first, second);
    case TStubAspect::EmptyCellsCountInsideFirstColumn:
        // Both grids have to be equal, or a different number of rows alone would change the count.
        return pair.HaveSameSplitPoints(false) && pair.HaveSameSplitPoints(true)
                   ? std::clamp(countEmptyStubCells(second) - countEmptyStubCells(first), -10, 10)
                   : 0;
    }
    Vtl::CheckInternal(false);
    return 0;
}

// What speaks against cutting the first structure's stub cells below the head, as the second does.
int CTableStructuresComparatorByStub::penalizeSplitCells(const CTableStructuresPair& pair) const
{
    const CTableStructure& first = pair.GetFirst();
    const CSplittedHeaderCellPenaltyCalculator calculator(params.Table, params.AllCellLines, params.CellPictures);
    int penalty = 0;
    for (const CDifferentCell& different : pair.GetSplitCellsOfFirst()) {
        const CSRect& cell = different.Cell->GetRect();
        const bool isLeftOfBody = cell.right <= first.GetBodyRect().left;
        // Only cells at the table's left edge that lie outside the head at the top are judged. The
        // last condition divides them between the two aspects, so no cell is penalized under both.
        // With a body that starts at 200, a cell ending at 200 belongs to the left head.
        if (different.HorzSplitPoints.empty() || Contains(first.GetHeaderRect(), cell) ||
            !HasSameRectSide(cell, first.GetRect(), S_Left) ||
            isLeftOfBody != (aspect == TStubAspect::SplittedParentHeaderCells))
            continue;
        const CSplitPoints cuts = different.GetHorzCuts();
        penalty += calculator.CalculateCutLinesPenalty(*different.Cell, cuts) +
                   calculator.CalculateEmptyPartsPenalty(*different.Cell, cuts) +
                   calculator.CalculateCutPicturesPenalty(*different.Cell, cuts);
    }
    return penalty;
}

// How much text the boundaries of one structure cut in the left head of the other.
int CTableStructuresComparatorByStub::rateCutText(const CTableStructure& cutting, const CTableStructure& owner) const
{
    if (owner.GetHeaderModel() != THM_Vendrix || owner.GetHeaderExtents().LeftColumns == 0)
        return 0;
    int count = 0;
    for (const CTableSplitPoint* boundary : cutting.GetGrid().GetHorizontal()) {
        for (const CTableCell* cell : boundary->CellsBefore)
            count += cell->GetRect().right <= owner.GetBodyRect().left && cutsText(*boundary->SplitPoint, *cell);
    }
    // Five cuts give the full vote.
    return ToVote(CalculateAscendingQuality(count, 0, 5));
}

bool CTableStructuresComparatorByStub::cutsText(const CSplitPoint& boundary, const CTableCell& cell) const
{
    const CSRect interior = cell.GetInteriorRect();
    const CSRect band(interior.left, boundary.GetRect().top, interior.right, boundary.GetRect().bottom);
    const CSRect pieces = boundary.GetPiecesRect({SPT_BlackSeparator, SPT_Dash});
    return std::ranges::any_of(CollectObjectsInRect(*params.Table.Lines, band), [&](const CLineFragment* line) {
        const CSRect& text = line->GetRect();
        // A tenth of the height, rounded up: 2 for a height of 20, 3 for 21. A text from 100 to
        // 120 is cut only if the pieces lie within 102 to 118, so a boundary that grazes its edge
        // doesn't count.
        const int margin = (text.Height() + 9) / 10;
        // A boundary drawn along more than half of the text's width is a line in its own right.
        // For a text 200 wide, up to 100 drawn still counts as a cut.
        return line->GetTextQuality() >= 819 && Intersects(text, interior) && text.top + margin <= pieces.top &&
               pieces.bottom <= text.bottom - margin &&
               2 * CalculateSplitPointLengthInRange(boundary, SPT_Drawn, GetColumns(text)) <= text.Width();
    });
}

}
