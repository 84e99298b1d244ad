/*
 * Rates a pair of structures by the lines drawn on the page, mostly horizontal ones. Four of the
 * measures take the cells that only the first structure has and examine the horizontal boundaries
 * with which the second splits them; the last takes the second's cells and the first's drawn
 * boundaries. The results therefore depend on the order of the pair. Counts and ratios go through
 * a quality ramp, which limits the effect of large values. Tolerances are given in points and
 * converted with the page's resolution.
 */
#include "TableStructures/Scoring/ComparatorsByDrawnLines.h"

#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "TableGrid/TableText.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

// Shared by isTextFree and isTextCovered, so a change shifts both what counts as an empty cell and
// what counts as a covered one.
constexpr CQuality minTextQuality(102);

// A cell whose lines are all of poorer quality counts as free of text, too.
static bool isTextFree(const CTableCell& cell)
{
    return !HasLineWithTextQualityAtLeast(cell.GetLineFragments(), minTextQuality);
}

// Whether the rows of an object lie in the cell, with a margin of pixels.
static bool areRowsInside(const CSRect& object, const CSRect& cell, int margin)
{
    // The margin keeps out lines on the cell's own top and bottom edges: in a cell from 100 to 200
    // with a margin of 6, the object must lie between 106 and 194.
    return cell.top + margin <= object.top && object.bottom <= cell.bottom - margin;
}

// How often a horizontal split point of the second structure, in a cell without text that only the first has, is found
// guilty.
template<class TPredicate>
static int countCutsOfEmptyCells(const CTableStructuresPair& pair, const TPredicate& isGuilty)
{
    // Counts per cell, not per boundary: one boundary that runs through three empty cells can be
    // counted three times.
    int count = 0;
    for (const CDifferentCell& different : pair.GetSplitCellsOfFirst()) {
        if (!different.HorzSplitPoints.empty() && isTextFree(*different.Cell)) {
            count += static_cast<int>(std::ranges::count_if(different.HorzSplitPoints,
                [&](const CTableSplitPoint* cut) { return isGuilty(different.Cell->GetRect(), *cut->SplitPoint); }));
        }
    }
    return count;
}

int CTableStructuresComparatorByExplicitSeparatorInsideCells::measure(const CTableStructuresPair& pair) const
{
    const int margin = PointsToPixels(2, params.Table.GetResolution());
    const int count = countCutsOfEmptyCells(pair, [&](const CSRect& cell, const CSplitPoint& cut) {
        // The columns are widened while the rows are narrowed: a line may touch the cell's sides
        // but must keep clear of its top and bottom. A drawn piece that runs on into neighbouring
        // cells does not fit and is not counted.
        const CSInterval columns(cell.left - margin, cell.right + margin);
        return areRowsInside(cut.GetRect(), cell, margin) &&
               std::ranges::any_of(
                   cut.GetPiecesIntervals(SPT_Explicit), [&](CSInterval drawn) { return Contains(columns, drawn); });
    });
    // Six cuts or more have the full effect.
    return ToVote(CalculateAscendingQuality(count, 0, 6));
}

// The usual length of the dots in the dotted lines that cross the table; -1: there are none.
static int calculateDotLength(const CTableStructuresComparatorCommonParams& table)
{
    Vtl::CArray<CWeightedValue> lengths;
    for (const CDottedSeparator* dotted :
        CollectObjectsInRect(*table.GetContent().DottedSeparators[false], table.TableRect)) {
        // Weighted by the number of dots, so a long dotted line outweighs several short ones.
        // Lines whose dot length cannot be determined are left out.
        if (const int length = dotted->CalculateDotLength(); length != -1)
            lengths.Add({length, dotted->Dots->Size()});
    }
    return lengths.empty() ? -1 : GetWeightedMedian(std::move(lengths));
}

// Whether the separator consists of pieces of one length, or as long as the table's dots.
static bool isDashedLine(const CBlackSeparator& separator, int dotLength, int resolution)
{
    // Fewer than four pieces are too few to show a pattern. The check also guarantees that minmax
    // below gets a range that is not empty.
    if (separator.RasterInfo == nullptr || separator.RasterInfo->Components.Size() < 4)
        return false;
    Vtl::CArray<int> widths;
    for (const auto& component : separator.RasterInfo->Components)
        widths.Add(component->GetRect().Width());
    const auto [narrowest, widest] = std::ranges::minmax(widths);
    if (widest - narrowest < PointsToPixels(2, resolution))
        return true;
    const auto count = std::ranges::count_if(
        widths, [&](int width) { return std::abs(width - dotLength) < PointsToPixels(1, resolution); });
    // More than 80% of the pieces must match the dots: of 10 pieces 9 are enough, 8 are not. A dot
    // length of -1 rejects the line whatever the count.
    return dotLength != -1 && count * 10 > widths.Size() * 8;
}

int CTableStructuresComparatorByFalseBlackSeparatorAsDash::measure(const CTableStructuresPair& pair) const
{
    const CTableStructuresComparatorCommonParams& table = params.Table;
    if (table.IsSourceText())
        return 0;
    const int resolution = table.GetResolution();
    // Depends on the table alone, so it is calculated once, ahead of the search through the cells.
    const int dotLength = calculateDotLength(table);
    const int count = countCutsOfEmptyCells(pair, [&](const CSRect& cell, const CSplitPoint& cut) {
        if (!areRowsInside(cut.GetRect(), cell, PointsToPixels(2, resolution)))
            return false;
        // The cell's width and the rows of the cut: separators are sought where the boundary runs
        // through this cell.
        const CSRect band(cell.left, cut.GetRect().top, cell.right, cut.GetRect().bottom);
        return std::ranges::any_of(CollectObjectsInRect(*table.GetContent().BlackSeparators[false], band),
            [&](const CBlackSeparator* separator) {
                // The separator must share at least 8 points of width with the cell, so one that
                // barely reaches in is ignored.
                return GetHorzOverlap(separator->GetRect(), cell) >= PointsToPixels(8, resolution) &&
                       isDashedLine(*separator, dotLength, resolution);
            });
    });
    return ToVote(CalculateAscendingQuality(count, 0, 6));
}

static bool isTextCovered(const CTableCell& cell)
{
    long long textArea = 0;
    for (const CLineFragment* line : cell.GetLineFragments()) {
        if (line->GetTextQuality() >= minTextQuality)
            textArea += GetArea(line->GetRect());
    }
    // Covered means more than 1% of the area: in a cell of 200 by 100, text of 200 square pixels
    // is not enough, 201 is.
    return textArea * 100 > GetArea(cell.GetRect());
}

// The rows of horizontal separators in the cell; those that touch count once.
static int countSeparatorBands(const CPageContent& content, const CSRect& cell)
{
    const int tolerance = PointsToPixels(2, content.GetResolution());
    const CSInterval columns(cell.left - tolerance, cell.right + tolerance);
    CIntervals bands;
    for (const CSeparatorVariant separator : CollectSeparatorVariantsInRect(content, cell, false, SK_Visible)) {
        if (areRowsInside(separator.GetRect(), cell, tolerance) && Contains(columns, GetColumns(separator.GetRect())))
            bands.Add(GetRows(separator.GetRect()));
    }
    // Pieces of a broken or thick line whose rows touch become one band: 100 to 103 and 103 to 105
    // count once.
    IntervalsSortAndUniteClose(bands, 0);
    return bands.Size();
}

int CTableStructuresComparatorBySplittingSeparatorsContainerCell::measure(const CTableStructuresPair& pair) const
{
    // Starts at the best and is multiplied down by each cell with too many separators for its
    // cuts; the inverse is the vote. If no cell qualifies, the quality stays at its best.
    CQuality quality = CQuality::BestQuality;
    for (const CDifferentCell& different : pair.GetSplitCellsOfFirst()) {
        const int cutsCount = different.HorzSplitPoints.Size();
        if (cutsCount == 0 || isTextCovered(*different.Cell))
            continue;
        // Up to 2 bands per cut change nothing, 6 or more have the full effect. A cell with 8
        // bands and 2 cuts has 4, the middle of the ramp.
        const Vtl::rational bandsPerCut(
            countSeparatorBands(params.Table.GetContent(), different.Cell->GetRect()), cutsCount);
        quality = quality * CalculateDescendingQuality(bandsPerCut, Vtl::rational(2), Vtl::rational(6));
    }
    return ToVote(!quality);
}

int CTableStructuresComparatorByTextCrossings::measure(const CTableStructuresPair& pair) const
{
    // A boundary can split several cells; collecting them in a set makes it count once here.
    Vtl::CHashTable<const CTableSplitPoint*> cuts;
    for (const CDifferentCell& different : pair.GetSplitCellsOfFirst()) {
        for (const CTableSplitPoint* cut : different.HorzSplitPoints)
            cuts.Add(cut);
    }
    const auto count = std::count_if(cuts.begin(), cuts.end(), [&](const CTableSplitPoint* cut) {
        return !cut->CrossingCells.empty() &&
               DoesRuledSplitPointCrossText(*params.Table.Lines, params.Table.GetContent(), *cut->SplitPoint);
    });
    return ToVote(CalculateAscendingQuality(static_cast<int>(count), 0, 5));
}

// How much ink lies in the second structure's cells along the drawn split points that only the first has there.
int CTableStructuresComparatorByPoorlyPrintedExplicitSplitPoints::measure(const CTableStructuresPair& pair) const
{
    const int lineHeight = params.Table.AverageLineHeight, margin = lineHeight / 4;
    // With all boundaries in common, the structures can differ only in which cells are merged
    // across them.
    if (lineHeight == -1 || !pair.HaveSameSplitPoints(false) || !pair.HaveSameSplitPoints(true))
        return 0;
    const auto ratePrint = [&](const CTableCell& cell, const CTableSplitPoint& boundary) {
        const bool isVertical = boundary.SplitPoint->IsVertical();
        const CSInterval side = GetExtentAlong(cell.GetRect(), isVertical);
        // A quarter of the line height to both sides, but never beyond the boundary's own extent.
        const CSInterval band = GetIntersection(
            {boundary.GetPosition() - margin, boundary.GetPosition() + margin}, boundary.SplitPoint->GetExtentAcross());
        int drawnLength = 0;
        for (const CRasterComponent* ink :
            CollectObjectsInRect(*params.Table.GetContent().RasterComponents, MakeRect(side, band, isVertical))) {
            const CSInterval along = GetExtentAlong(ink->GetRect(), isVertical);
            const int overlap = GetOverlap(along, side);
            // Ink counts as part of a line if at least half of its length lies along the cell and
            // it is no thicker than a quarter of the line height, 6 pixels for a height of 24.
            // This leaves out most letters.
            if (2 * overlap >= along.Length() && 4 * GetExtentAcross(ink->GetRect(), isVertical).Length() <= lineHeight)
                drawnLength += overlap;
        }
        // Along a side of 400, ink of up to 100 earns nothing and 400 earns the full 25. The
        // points of all boundaries are added up without a limit.
        return InterpolateByQuality(0, 25, CalculateAscendingQuality(drawnLength, side.Length() / 4, side.Length()));
    };
    int points = 0;
    for (const CDifferentCell& different : pair.GetSplitCellsOfSecond()) {
        for (const auto* boundaries : {&different.HorzSplitPoints, &different.VertSplitPoints}) {
            for (const CTableSplitPoint* boundary : *boundaries) {
                if (boundary->SplitPoint->IsExplicit())
                    points += ratePrint(*different.Cell, *boundary);
            }
        }
    }
    return points;
}

}
