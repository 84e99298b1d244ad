// Votes on where the two tables lie: to each other, and on the page.

#include "TableGrid/GridMeasures.h"
#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "Tables/Extraction/Comparison/ContinuationBonusCalculator.h"
#include "Tables/Extraction/Comparison/TableVotes.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

int CTableVotesContext::GetPixels(int points) const
{
    return PointsToPixels(points, GetContent().GetResolution());
}

static bool isExplicit(const CTableSplitPoint* splitPoint)
{
    return splitPoint != nullptr && splitPoint->SplitPoint->IsExplicit();
}

// Edges on split points

// Whether the drawn pieces lie further apart than two lines of text: it is a band, and no line.
static bool isThickBand(const CSplitPoint& splitPoint, int textHeight)
{
    return splitPoint.IsExplicit() &&
           GetExtentAcross(splitPoint.GetPiecesRect(SPT_Explicit), splitPoint.IsVertical()).Length() > 2 * textHeight;
}

// What speaks for the edge of another table, seen from this one: 4 if it ends where a row or column of this table ends
// and what lies beyond is empty, less than 0 if this table's own rule lies just outside.
static int rateEdge(const CTableStructure& table, int edge, TSide side, bool hasOtherBorder)
{
    const bool isVertical = IsVerticalSide(side), isStart = IsStartSide(side);
    const CSInterval extent = GetExtentAcross(table.GetRect(), isVertical);
    if (edge < extent.start || edge >= extent.end)
        return 0;
    const auto& splitPoints = table.GetGrid().GetInner(isVertical);
    const auto found = std::ranges::find_if(splitPoints, [&](const auto& record) {
        const CSInterval thickness = record->SplitPoint->GetExtentAcross();
        return thickness.start <= edge && edge <= thickness.end;
    });
    const int textHeight = table.GetTextHeight();
    if (found == splitPoints.end()) {
        if (hasOtherBorder || table.GetGrid().GetBorder(side) == nullptr)
            return 0;
        const int distance = isStart ? edge - extent.start : extent.end - edge;
        return -InterpolateByQuality(0, 2, CalculateDescendingQuality(distance, textHeight / 4, textHeight / 2));
    }
    const CTableSplitPoint& record = **found;
    if (isThickBand(*record.SplitPoint, textHeight))
        return 4;
    // The row or column of this table that the other one leaves out.
    const int index = record.Index;
    const CSInterval strip =
        isStart ? CSInterval(index > 0 ? splitPoints[index - 1]->GetPosition() : extent.start, edge)
                : CSInterval(edge, index + 1 < splitPoints.Size() ? splitPoints[index + 1]->GetPosition() : extent.end);
    const auto getContents = [&](const CTableCell* cell) {
        return GetExtentAcross(cell->GetOccupiedRect(), isVertical);
    };
    const bool isFilled = std::ranges::any_of(isStart ? record.CellsBefore : record.CellsAfter,
                              [&](const CTableCell* cell) {
                                  const CSInterval contents = getContents(cell);
                                  return !cell->GetOccupiedRect().IsEmpty() &&
                                         (isStart ? contents.end > strip.start : contents.start < strip.end);
                              }) ||
                          std::ranges::any_of(record.CrossingCells, [&](const CTableCell* cell) {
                              return !cell->GetOccupiedRect().IsEmpty() && Intersects(getContents(cell), strip);
                          });
    return isFilled ? 0 : 4;
}

int VoteByEdgesOnSplitPoints(const CTableVotesContext&, const CAnalysedTable& first, const CAnalysedTable& second)
{
    const auto rateEdges = [](const CTableStructure& judge, const CTableStructure& judged) {
        int sum = 0;
        for (const TSide side : AllSides) {
            sum += rateEdge(
                judge, GetSideCoordinate(judged.GetRect(), side), side, judged.GetGrid().GetBorder(side) != nullptr);
        }
        return sum;
    };
    return rateEdges(*second.Structure, *first.Structure) - rateEdges(*first.Structure, *second.Structure);
}

// One table in the other

// Whether the inner table is taken to lie in the outer one: its rules and its contents do.
static bool isTableInside(const CTableStructure& outer, const CTableStructure& inner)
{
    const int heights = outer.GetTextHeight() + inner.GetTextHeight();
    const auto isWithin = [](const CTableStructure& a, const CTableStructure& b, int margin) {
        return Contains(Inflated(a.GetRect(), margin, margin), b.GetRect());
    };
    if (isWithin(outer, inner, heights / 8))
        return true;
    if (isWithin(inner, outer, heights / 8))
        return false;
    if (isWithin(outer, inner, 3 * heights / 5))
        return true;
    for (const bool isVertical : {false, true}) {
        const CSInterval extent = GetExtentAcross(outer.GetRect(), isVertical);
        for (const CTableSplitPoint* record : inner.GetGrid().GetWithBorders(isVertical)) {
            if (isExplicit(record) && !Contains(extent, record->SplitPoint->GetExtentAcross()))
                return false;
        }
    }
    return std::ranges::all_of(inner.GetCells(), [&](const CTableCell& cell) {
        return Contains(outer.GetRect(), cell.GetRect()) || cell.GetOccupiedRect().IsEmpty() ||
               Contains(outer.GetRect(), cell.GetOccupiedRect());
    });
}

// Continuation

// Whether the table has drawn borders all around, and no rule leaves it.
static bool hasCleanRuledFrame(const CTableStructure& table, const CPageContent& content)
{
    if (!table.GetGrid().HasRuledBorders())
        return false;
    const int margin = 2 * std::max(table.GetTextHeight(), 0);
    for (const bool isVertical : {false, true}) {
        const CSInterval along = GetExtentAlong(table.GetRect(), isVertical);
        const CSInterval across = GetExtentAcross(table.GetRect(), isVertical);
        for (const CBlackSeparator* separator :
            CollectObjectsInRect(*content.BlackSeparators[isVertical], table.GetRect())) {
            const CSInterval rule = GetExtentAlong(separator->GetRect(), isVertical);
            if (Contains(across, GetExtentAcross(separator->GetRect(), isVertical)) &&
                (along.start > rule.start + margin || rule.end - margin > along.end))
                return false;
        }
    }
    return true;
}

// What the grid of the small table tells in favour of the large one, or against it.
static int getContinuationBonus(
    const CTableVotesContext& context, const CTableStructure& large, const CTableStructure& small, bool withColumns)
{
    const CContinuationBonusCalculator calculator(large, small);
    const int sum =
        calculator.CalculateRowsContinuation() + (withColumns ? calculator.CalculateColumnsContinuation() : 0);
    const int bonus = std::clamp(sum, -56, 56);
    const bool isLargeLarger = GetArea(large.GetRect()) > GetArea(small.GetRect());
    // A table in a frame of its own doesn't easily give way to a smaller one.
    const bool isForLarger = isLargeLarger ? bonus >= 0 : bonus <= 0;
    return isForLarger || !hasCleanRuledFrame(isLargeLarger ? large : small, context.GetContent()) ? bonus : bonus / 3;
}

// Whether more than two drawn row boundaries of the big table run across the sides of the small one.
static bool areSidesCrossedByRules(const CTableStructure& big, const CTableStructure& small)
{
    int count = 0;
    for (const CTableSplitPoint* record : big.GetGrid().GetHorizontal()) {
        const auto isCrossing = [&](int x) {
            return CalculateSplitPointLengthInRange(*record->SplitPoint, SPT_Explicit, {x - 1, x + 1}) > 0;
        };
        count += big.GetRect().left < small.GetRect().left && isCrossing(small.GetRect().left);
        count += big.GetRect().right > small.GetRect().right && isCrossing(small.GetRect().right);
    }
    return count > 2;
}

// Whether the big table is as wide as the region, and its rules go on beyond the small one.
static bool isFullWidthContinuation(
    const CTableVotesContext& context, const CTableStructure& big, const CTableStructure& small)
{
    return Contains(GetColumns(big.GetRect()), GetColumns(small.GetRect())) &&
           std::abs(big.GetRect().Width() - context.RegionRect.Width()) < context.GetPixels(3) &&
           areSidesCrossedByRules(big, small);
}

int VoteByContinuation(const CTableVotesContext& context, const CAnalysedTable& first, const CAnalysedTable& second)
{
    const CTableStructure &a = *first.Structure, &b = *second.Structure;
    if (isTableInside(a, b))
        return getContinuationBonus(context, a, b, true);
    if (isTableInside(b, a))
        return -getContinuationBonus(context, b, a, true);
    if (!context.IsInTextColumn) {
        if (isFullWidthContinuation(context, a, b))
            return getContinuationBonus(context, a, b, false);
        if (isFullWidthContinuation(context, b, a))
            return -getContinuationBonus(context, b, a, false);
    }
    const int tolerance = context.GetPixels(2) + (a.GetTextHeight() + b.GetTextHeight()) / 6 + 1;
    if (!HaveSameEnds(a.GetRect(), b.GetRect(), /*isVertical*/ true, tolerance) &&
        !HaveSameEnds(a.GetRect(), b.GetRect(), /*isVertical*/ false, tolerance))
        return 0;
    return getContinuationBonus(context, a, b, true) - getContinuationBonus(context, b, a, true);
}

// Gaps around a table in the other

// Whether the big table reaches beyond the small one, above and below (isVertical) or at the sides, without any rule
// that goes on there.
static bool isExtensionUnruled(const CTableStructure& big, const CTableStructure& small, bool isVertical)
{
    const CSInterval inner = GetExtentAlong(small.GetRect(), isVertical),
                     outer = GetExtentAlong(big.GetRect(), isVertical);
    const int margin = small.GetTextHeight() / 2;
    const bool isBefore = inner.start - outer.start > margin, isAfter = outer.end - inner.end > margin;
    if (!isBefore && !isAfter)
        return false;
    const TSide start = isVertical ? S_Top : S_Left, end = GetOppositeSide(start);
    const CTableGridStructure& grid = big.GetGrid();
    if ((isBefore && isExplicit(grid.GetBorder(start))) || (isAfter && isExplicit(grid.GetBorder(end))))
        return false;
    for (const CTableSplitPoint* record : grid.GetInner(!isVertical)) {
        const bool isOutside = (isBefore && record->GetPosition() <= inner.start - margin) ||
                               (isAfter && record->GetPosition() >= inner.end + margin);
        if (isOutside && isExplicit(record))
            return false;
    }
    return std::ranges::none_of(grid.GetWithBorders(isVertical), [&](const CTableSplitPoint* record) {
        return record->SplitPoint->HasPieceOutside(inner.start - margin, inner.end + margin, SPT_Explicit);
    });
}

// How much wider than usual the white at a split point is; null: 0.
static int scoreSplitPointGap(int usualGap, const CTableSplitPoint* splitPoint)
{
    constexpr int most = 18;
    if (splitPoint == nullptr)
        return 0;
    const int gap = GetSplitPointGapWidth(*splitPoint);
    if (gap == -1 || usualGap <= 0)
        return most;
    return Vtl::Round(std::min(std::max(static_cast<double>(gap) / usualGap - 1, 0.) * 6, static_cast<double>(most)));
}

// The least white between neighbours of the big table that lie above or below the small one (isVertical), or beside it.
static int findMinNeighbourGap(const CTableStructure& big, const CTableStructure& small, bool isVertical)
{
    const CSInterval inner = GetExtentAlong(small.GetRect(), isVertical);
    int least = INT16_MAX;
    for (const CTableCell& cell : big.GetCells()) {
        const int centre = GetCenter(GetExtentAlong(cell.GetRect(), isVertical));
        if (cell.GetOccupiedRect().IsEmpty() || (inner.start <= centre && centre < inner.end))
            continue;
        for (const CTableCell* neighbour : cell.GetNeighbours(isVertical ? S_Right : S_Bottom)) {
            if (!neighbour->GetOccupiedRect().IsEmpty()) {
                least = std::min(least, GetExtentAcross(neighbour->GetOccupiedRect(), isVertical).start -
                                            GetExtentAcross(cell.GetOccupiedRect(), isVertical).end);
            }
        }
    }
    return least;
}

int RateGapsAround(const CTableStructure& big, const CTableStructure& small)
{
    const int gaps[] = {GetMedianSplitPointGapWidth(small, false), GetMedianSplitPointGapWidth(small, true)};
    if (gaps[false] == -1 || gaps[true] == -1)
        return 0;
    int score = 0;
    for (const bool isVertical : {true, false}) {
        const CSInterval inner = GetExtentAlong(small.GetRect(), isVertical);
        if (!isExtensionUnruled(big, small, isVertical))
            continue;
        const CTableSplitPoint* const before = FindNearestSplitPoint(big, inner.start, !isVertical);
        const CTableSplitPoint* const after = FindNearestSplitPoint(big, inner.end, !isVertical);
        if (before == nullptr && after == nullptr)
            continue;
        score += scoreSplitPointGap(gaps[!isVertical], before) + scoreSplitPointGap(gaps[!isVertical], after);
        // The rest may be set closer than the small table.
        const int textHeight = small.GetTextHeight();
        const int limit = std::min(2 * textHeight, gaps[isVertical] * 3 / 4);
        const int least = findMinNeighbourGap(big, small, isVertical);
        if (textHeight > 0 && least < limit)
            score += std::min((4 * (limit - least) + textHeight / 2) / textHeight, 8);
    }
    return score;
}

int VoteByGapsAroundInnerTable(const CTableVotesContext&, const CAnalysedTable& first, const CAnalysedTable& second)
{
    return isTableInside(*first.Structure, *second.Structure)   ? -RateGapsAround(*first.Structure, *second.Structure)
           : isTableInside(*second.Structure, *first.Structure) ? RateGapsAround(*second.Structure, *first.Structure)
                                                                : 0;
}

// Outer rows

// What speaks for the rows of the big table above and below the small one: drawn lines, while white ones speak against
// them.
static int rateOuterRows(const CTableStructure& big, const CTableStructure& small)
{
    const CSRect &outer = big.GetRect(), &inner = small.GetRect();
    const int textHeight = small.GetTextHeight();
    if (std::max(std::abs(outer.right - inner.right), std::abs(outer.left - inner.left)) > textHeight)
        return 0;
    Vtl::CArray<const CTableSplitPoint*> rows;
    for (const CTableSplitPoint* record : big.GetGrid().GetWithBorders(/*isVertical*/ false)) {
        const bool isAbove = record->GetPosition() < inner.top - textHeight / 2;
        const bool isBelow = record->GetPosition() > inner.bottom + textHeight / 2;
        // Each border counts on its own side only.
        if ((isAbove && record != big.GetGrid().GetBorder(S_Bottom)) ||
            (isBelow && record != big.GetGrid().GetBorder(S_Top)))
            rows.Add(record);
    }
    if (rows.empty())
        return 0;
    const auto [ruled, total] = CalculateSplitPointsLengths(rows, SPT_Explicit);
    const long long width = std::max(outer.Width(), inner.Width()) * rows.Size();
    return static_cast<int>(
        (2LL * ruled - total) * std::min(6 * rows.Size(), 8) / std::max<long long>(width, total + 1));
}

int VoteByOuterRowsRuling(const CTableVotesContext&, const CAnalysedTable& first, const CAnalysedTable& second)
{
    const CTableStructure &a = *first.Structure, &b = *second.Structure;
    if (a.GetTextHeight() == -1 || b.GetTextHeight() == -1)
        return 0;
    const int tolerance = (a.GetTextHeight() + b.GetTextHeight()) / 4;
    const CSRect &rectA = a.GetRect(), &rectB = b.GetRect();
    if (std::max(std::abs(rectA.top - rectB.top), std::abs(rectA.bottom - rectB.bottom)) < tolerance)
        return 0;
    const auto holds = [&](const CSRect& outer, const CSRect& inner) {
        return outer.top - tolerance <= inner.top && inner.bottom <= outer.bottom + tolerance;
    };
    return holds(rectA, rectB) ? rateOuterRows(a, b) : holds(rectB, rectA) ? -rateOuterRows(b, a) : 0;
}

}
