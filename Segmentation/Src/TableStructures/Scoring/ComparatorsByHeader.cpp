#include "TableStructures/Scoring/ComparatorsByHeader.h"

#include "TableGrid/GridMeasures.h"
#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "TableStructures/Scoring/SplittedHeaderCellPenaltyCalculator.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

#include <span>

namespace Velmora {

int CTableStructuresComparatorByHeader::Compare(const CTableStructuresPair& pair) const
{
    if (aspect == THeaderAspect::SplittedCells) {
        if (!params.Table.IsSingleTableMode || !pair.HaveSameSplitPoints(/*isVertical*/ true))
            return 0;
        return measureSplitCells(pair) - measureSplitCells(pair.GetSwapped());
    }
    const int firstTop = pair.GetFirst().GetBodyRect().top, secondTop = pair.GetSecond().GetBodyRect().top;
    const bool isFirstDeeper = firstTop >= secondTop;
    const CTableStructure& deeper = isFirstDeeper ? pair.GetFirst() : pair.GetSecond();
    const CTableStructure& other = isFirstDeeper ? pair.GetSecond() : pair.GetFirst();
    const auto isInHeader = [&](const CTableCell* cell) { return cell->GetRect().bottom <= deeper.GetBodyRect().top; };
    if (!std::ranges::all_of(FindOwnCells(deeper, other), isInHeader))
        return 0;
    CSRect band = params.Table.TableRect;
    band.top = static_cast<int16_t>(std::min(firstTop, secondTop));
    band.bottom = static_cast<int16_t>(std::max(firstTop, secondTop));
    const int vote =
        aspect == THeaderAspect::ParentCells ? measureParentCells(deeper, band) : measureBoldness(deeper, other, band);
    return isFirstDeeper ? vote : -vote;
}

int CTableStructuresComparatorByHeader::measureParentCells(const CTableStructure& deeper, const CSRect& band) const
{
    // How surely the cell isn't simply cut: its text runs across the cells below, or a rule parts it from them.
    const auto rateParent = [&](const CTableCell& cell, const Vtl::CArray<CTableCell*>& children) {
        int longestEnd = 0;
        for (const CLineFragment* line : cell.GetLineFragments()) {
            for (const CTableCell* child : std::span(children).subspan(1)) {
                const int x = child->GetRect().left;
                longestEnd = std::max(longestEnd, std::min(x - line->GetRect().left, line->GetRect().right - x));
            }
        }
        const CQuality isCut = cell.GetContentsRect().IsEmpty()
                                   ? CQuality::BestQuality
                                   : CalculateAscendingQuality(longestEnd, 0, params.Table.AverageLineHeight);
        const int ruledLength = CalculateSplitPointLengthInRange(
            *cell.GetSplitPoint(S_Bottom)->SplitPoint, SPT_BlackSeparator, GetColumns(cell.GetRect()));
        return isCut | CalculateAscendingQuality(ruledLength, 0, cell.GetRect().Width() / 2);
    };
    int points = 0;
    for (const CTableCell& cell : deeper.GetCells()) {
        Vtl::CArray<CTableCell*> children = cell.GetNeighbours(S_Bottom);
        if (children.Size() > 1 && Contains(band, GetBoundingRect(children))) {
            Vtl::QuickSort(children, ByLeft);
            points += ToVote(rateParent(cell, children));
        }
    }
    return points;
}

// The mean thickness of the strokes, in halves; none without text.
static std::optional<Vtl::rational> calculateBoldness(const CLineFragments& lines, const CSRect& rect)
{
    long long blackPixels = 0, runs = 0;
    for (const CLineFragment* line : CollectObjectsInRect(lines, rect)) {
        if (!Contains(rect, line->GetRect()))
            continue;
        for (const auto& word : line->GetWordFragments()) {
            if (word->TextQuality >= 512 && word->RasterInfo != nullptr) {
                blackPixels += word->RasterInfo->BlackPixels;
                runs += word->RasterInfo->HorzRuns + word->RasterInfo->VertRuns;
            }
        }
    }
    return runs == 0 ? std::nullopt : std::optional(Vtl::rational(blackPixels, runs));
}

int CTableStructuresComparatorByHeader::measureBoldness(
    const CTableStructure& deeper, const CTableStructure& other, CSRect band) const
{
    if (params.Table.AverageLineHeight == -1)
        return 0;
    const auto& otherRows = other.GetGrid().GetHorizontal();
    if (other.GetHeaderExtents().TopRows == 0 && !otherRows.empty() && otherRows[0]->CrossingCells.empty())
        band.top = static_cast<int16_t>(otherRows[0]->GetPosition());
    const auto header = calculateBoldness(*params.Table.Lines, band);
    const auto body = calculateBoldness(*params.Table.Lines, deeper.GetBodyRect());
    if (!header || !body)
        return 0;
    return ToVote(CalculateAscendingQuality(*header, *body * Vtl::rational(9, 8), *body * Vtl::rational(3, 2)));
}

// Whether hardly anything is drawn between the cells of the head.
static bool hasUnruledHeader(const CTableStructure& structure)
{
    CSRect header = structure.GetHeaderRect();
    header.bottom = ClampTo16Bits(header.bottom + 1);
    int ruledLength = 0, length = 0;
    for (const bool isVertical : {false, true}) {
        const CSplitPointsInRange measured =
            AnalyzeSplitPointsInRange(structure, SPT_Explicit, header, isVertical, 0, /*withBorders*/ false);
        ruledLength += measured.TypedLength;
        length += measured.InsideLength;
    }
    return ruledLength < length / 50;
}

// What speaks against cutting the first structure's head into rows, as the second does.
int CTableStructuresComparatorByHeader::measureSplitCells(const CTableStructuresPair& pair) const
{
    const CTableStructure& first = pair.GetFirst();
    const int bodyTop = first.GetBodyRect().top;
    const auto rowsInHeader = std::ranges::count_if(
        pair.GetSecond().GetGrid().GetHorizontal(), [&](const auto& row) { return row->GetPosition() <= bodyTop; });
    // So many rows are a body.
    if (first.GetHeaderExtents().TopRows > 0 && rowsInHeader >= 7 && hasUnruledHeader(first))
        return 0;
    const CSplittedHeaderCellPenaltyCalculator calculator(params.Table, params.AllCellLines, params.CellPictures);
    int penalty = 0;
    for (const CDifferentCell& different : pair.GetSplitCellsOfFirst()) {
        if (different.Cell->GetRect().bottom > bodyTop || different.HorzSplitPoints.empty())
            continue;
        const CSplitPoints cuts = different.GetHorzCuts();
        penalty += calculator.CalculateCutLinesPenalty(*different.Cell, cuts) +
                   calculator.CalculateEmptyPartsPenalty(*different.Cell, cuts);
    }
    return penalty;
}

// How little speaks for a column boundary: rules, or rows that are empty on the same side of it.
static int rateBoundary(const CTableSplitPoint& boundary)
{
    const int ruledLength = CalculateSplitPointLength(*boundary.SplitPoint, SPT_Drawn);
    const CQuality isRuled =
        CalculateAscendingQuality(ruledLength, 0, boundary.SplitPoint->GetExtentAlong().Length() / 2);
    CQuality isOneSided = CQuality::WorstQuality;
    if (boundary.CellsBefore.Size() == boundary.CellsAfter.Size()) {
        int filledAfter = 0, filledBefore = 0;
        for (int i = 0; i < boundary.CellsBefore.Size(); ++i) {
            const bool isLeftEmpty = boundary.CellsBefore[i]->GetOccupiedRect().IsEmpty();
            const bool isRightEmpty = boundary.CellsAfter[i]->GetOccupiedRect().IsEmpty();
            filledAfter += isLeftEmpty && !isRightEmpty;
            filledBefore += !isLeftEmpty && isRightEmpty;
        }
        const int rowsCount = boundary.CellsBefore.Size();
        isOneSided = CalculateAscendingQuality(std::max(filledAfter, filledBefore), rowsCount / 2, rowsCount);
    }
    return ToVote(std::min(isOneSided, !isRuled));
}

// What speaks against the second structure's boundaries through cells of the first one's head.
int CTableStructuresComparatorByExceededVertSplitsProhibitedByHeader::measure(const CTableStructuresPair& pair) const
{
    const CTableStructure& first = pair.GetFirst();
    if (first.GetHeaderExtents().TopRows == 0)
        return 0;
    const CSRect header = first.GetHeaderRect();
    const auto cellsInHeader = std::ranges::count_if(
        first.GetCells(), [&](const CTableCell& cell) { return Contains(header, cell.GetRect()); });
    if (cellsInHeader == 1)
        return 0;
    int points = 0;
    for (const CTableStructuresPair::CStrip& strip : pair.GetStrips(/*isVertical*/ true)) {
        if (!strip.First.Inner.empty())
            continue;
        for (const CTableSplitPoint* boundary : strip.Second.Inner) {
            const bool isProhibited = std::ranges::any_of(boundary->CrossingCells,
                [&](const CTableCell* cell) { return cell->GetRect().bottom == header.bottom; });
            if (isProhibited)
                points += rateBoundary(*boundary);
        }
    }
    return points;
}

}
