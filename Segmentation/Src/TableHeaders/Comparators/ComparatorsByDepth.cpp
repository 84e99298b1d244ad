/*
 * Gives points to the first of two heads for signs that the second ends at the wrong row. If the
 * second head is deeper, its cells are searched for traits of the table's body; apart from that,
 * the first head's own cells are searched for branching that speaks for it. Both searches can use
 * the cells that adjoin a cell above or below, and weigh such a family by its share of the table's
 * width. The last comparator relies on ready ratings of the rows where a head may end.
 */
#include "TableHeaders/Comparators/ComparatorsByDepth.h"

#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

// A cell with those of the same head that adjoin it above (its parents) or below (its children).
struct CFamily {
    int OthersCount = 0;
    CSRect Rect; // around all
};

// Neighbours are found by coordinates: for the bottom side, another cell belongs to the family if
// its top equals this cell's bottom and their columns intersect. The rectangle starts with the
// cell itself, so it is never smaller than that.
CFamily findFamily(const CTableHeaderCell& cell, const CTableHeaderStructure& header, TSide side)
{
    CFamily family{.Rect = cell.Rect};
    for (const CTableHeaderCell& other : header.GetCells()) {
        if (Intersects(GetColumns(other.Rect), GetColumns(cell.Rect)) &&
            GetSideCoordinate(other.Rect, GetOppositeSide(side)) == GetSideCoordinate(cell.Rect, side)) {
            ++family.OthersCount;
            family.Rect |= other.Rect;
        }
    }
    return family;
}

}

// Captured body part

int CTableHeaderComparatorByCapturedBodyPart::measure(const CTableHeaderStructuresPair& pair) const
{
    const CTableHeaderStructure& deeper = pair.GetSecond();
    const int levelsCount = pair.GetFirst().GetLevelsCount();
    if (levelsCount >= deeper.GetLevelsCount())
        return 0;
    int points = 0;
    for (const CTableHeaderCell& cell : deeper.GetCells())
        points += sign == TBodySign::NarrowText ? rateNarrowText(cell.Range, levelsCount)
                                                : rateSingleChild(cell, deeper, levelsCount);
    return points;
}

int CTableHeaderComparatorByCapturedBodyPart::rateSingleChild(
    const CTableHeaderCell& cell, const CTableHeaderStructure& header, int otherLevelsCount) const
{
    const bool isInFirstRow = cell.Range.FirstRow == 0;
    const CFamily family = findFamily(cell, header, S_Bottom);
    // A family that ends within the levels of the other head says nothing about captured rows, so
    // its bottom must lie below the split point that closes that head.
    if (family.OthersCount != 1 || (isInFirstRow && header.GetModel() == THM_WithRowOfColumnNumbers) ||
        family.Rect.bottom <= params.HorzSplitPoints[otherLevelsCount - 1]->GetPosition())
        return 0;
    // Above the last columns there may be a remark at the right, such as the unit of the figures.
    if (isInFirstRow && cell.Range.LastColumn == params.VertSplitPoints.Size()) {
        const CLines lines = params.GetLines(cell.Rect);
        if (lines.Size() == 1 && GetCenterX(lines[0]->GetRect()) > GetCenterX(cell.Rect))
            return 0;
    }
    // A family as wide as the table gives the full vote, a narrow one little.
    return ToVote(CalculateAscendingQuality(family.Rect.Width(), 0, params.TableRect.Width()));
}

// Looks at the part of the cell below the other head.
int CTableHeaderComparatorByCapturedBodyPart::rateNarrowText(const CCellRange& cell, int otherLevelsCount) const
{
    CCellRange part = cell;
    part.FirstRow = std::max(cell.FirstRow, otherLevelsCount);
    // At least two rows must lie below the other head. If that has 2 levels, a cell in rows 1 to 3
    // leaves rows 2 to 3, but one in rows 1 to 2 leaves a single row and gives nothing.
    if (part.FirstRow >= part.LastRow)
        return 0;
    const CSRect text = params.GetContentRect(part);
    // Text 40 wide and 160 high lies halfway, as 80 is half of 160. Text at least half as wide as
    // high isn't narrow.
    const CQuality isNarrow = CalculateDescendingQuality(2 * text.Width(), 0, text.Height());
    if (text.Height() < params.TextHeight || isNarrow == CQuality::WorstQuality)
        return 0;
    int verticalTextHeight = 0;
    for (const CLineFragment* line : params.GetLines(params.Context.WordsGrid.GetRangeRect(part)))
        verticalTextHeight += line->IsVertical ? line->GetRect().Height() : 0;
    // Vertical text is narrow by nature and no sign of figures, so more than two text heights of
    // it lower the points, and four remove them.
    const CQuality isHorizontal =
        CalculateDescendingQuality(verticalTextHeight, 2 * params.TextHeight, 4 * params.TextHeight);
    const int columnsCount = params.VertSplitPoints.Size() + 1;
    // The limit shrinks with the number of columns: with 5 of them, a cell gives at most 20
    // points.
    return InterpolateByQuality(0, 100 / columnsCount, isHorizontal * isNarrow);
}

// Missed header part

int CTableHeaderComparatorByMissedHeaderPart::measure(const CTableHeaderStructuresPair& pair) const
{
    const CTableHeaderStructure& header = pair.GetFirst();
    const bool isAboveOthers = sign == THeaderSign::ParentsHavingManyChildren;
    if (!isAboveOthers && header.GetModel() != THM_WithRowOfColumnNumbers)
        return 0;
    int points = 0;
    for (const CTableHeaderCell& cell : header.GetCells()) {
        const CFamily family = findFamily(cell, header, isAboveOthers ? S_Bottom : S_Top);
        // A single neighbour is no branching.
        if (family.OthersCount < 2)
            continue;
        const CQuality isWide = CalculateAscendingQuality(family.Rect.Width(), 0, params.TableRect.Width());
        points += ToVote(isAboveOthers ? isWide * rateTitle(cell) : isWide);
    }
    return points;
}

// Its text is not pushed to the right, and a line is drawn below it.
CQuality CTableHeaderComparatorByMissedHeaderPart::rateTitle(const CTableHeaderCell& cell) const
{
    const Vtl::rational indent =
        CalculateIndent(GetColumns(params.GetContentRect(cell.Range)), GetColumns(cell.Rect), params.TextHeight);
    const int ruledLength = CalculateSplitPointLengthInRange(
        *params.HorzSplitPoints[cell.Range.LastRow], SPT_Explicit, GetColumns(cell.Rect));
    return CalculateDescendingQuality(indent, 1, 2) * CalculateAscendingQuality(ruledLength, 0, cell.Rect.Width());
}

// Header-body splits

int CTableHeaderComparatorByHeaderBodySplits::measure(const CTableHeaderStructuresPair& pair) const
{
    // The split point below the last of n levels has the index n - 1. A result that favours the
    // second head becomes 0 here, so the points never turn negative.
    return std::max(
        params.BodySplits.Compare(pair.GetFirst().GetLevelsCount() - 1, pair.GetSecond().GetLevelsCount() - 1), 0);
}

}
