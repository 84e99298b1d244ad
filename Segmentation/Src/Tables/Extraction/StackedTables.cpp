/*
 * Weighs a table against shorter ones that lie within its rows. GoesOnVertically tells whether one
 * table is such a longer version of another, and IsStackOfTables uses the same test to gather the
 * parts. Sorted by top, they go to a CStackFinder, which searches downwards with backtracking:
 * find turns a y into a row, findFromRow tries the parts that can follow there, and a part that
 * fits leads back to find with its bottom. Rows from which the search failed are kept in
 * isDeadEnd, which ruleOutLowRows also fills in advance.
 */
#include "Tables/Extraction/StackedTables.h"

#include "TableGrid/GridMeasures.h"
#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "Tables/Extraction/RowBandMeasures.h"
#include "Tables/Extraction/TableSides.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Numbers/Statistics.h"

namespace Velmora {

namespace {

int getTextHeight(const CAnalysedTable& table)
{
    return table.Structure->GetTextHeight();
}

int getSidesShift(const CSRect& a, const CSRect& b)
{
    return std::max(std::abs(a.left - b.left), std::abs(a.right - b.right));
}

// Between the sides of two tables, where they lie beside each other.
bool hasTextBetweenSides(
    const CTablesExtraction& extraction, const CSRect& first, const CSRect& second, TSide side, long long minArea)
{
    const int a = GetSideCoordinate(first, side), b = GetSideCoordinate(second, side);
    const CSRect strip(
        std::min(a, b), std::max(first.top, second.top), std::max(a, b), std::min(first.bottom, second.bottom));
    // Nothing is left to search if the two sides coincide or the tables share no rows.
    if (strip.IsEmpty())
        return false;
    long long area = 0;
    for (const CWordFragment* word : CollectObjectsInRect(*extraction.GetContent().WordFragments, strip))
        area += GetArea(word->GetRect() & strip);
    return area >= minArea;
}

// Down to the next line of text in the table's columns; -1: there is none.
int getGapBelow(CTablesExtraction& extraction, const CSRect& tableRect)
{
    const CSRect below = GetStripBeside(tableRect, S_Bottom, extraction.RegionRect.bottom);
    if (below.IsEmpty())
        return -1;
    std::optional<int> top;
    for (const CLineFragment* line : CollectObjectsInRect(*extraction.GetLines(), below)) {
        // A line that straddles the bottom counts only if its centre lies below it; otherwise it
        // is taken as a line of the table itself.
        if (GetCenterY(line->GetRect()) > tableRect.bottom)
            top = std::min<int>(line->GetRect().top, top.value_or(INT16_MAX));
    }
    return top ? *top - tableRect.bottom : -1;
}

// Whether text of the table stands above or below one of its parts. Names of groups are beside it, and part no tables.
bool hasLineAcross(CTablesExtraction& extraction, const CAnalysedTable& table, const CAnalysedTable& part,
    const CAnalysedTables& parts)
{
    return std::ranges::any_of(
        CollectObjectsInRect(*extraction.GetLines(), table.GetRect()), [&](const CLineFragment* line) {
            // The line must cover more than half of the part's width, so over 100 pixels for a
            // part 200 wide, and must meet none of the parts.
            return 2 * GetHorzOverlap(line->GetRect(), part.GetRect()) > part.GetRect().Width() &&
                   std::ranges::none_of(parts,
                       [&](const CAnalysedTable& other) { return Intersects(line->GetRect(), other.GetRect()); });
        });
}

// Looks for a way down a table that leads from one smaller table to the next.
class CStackFinder {
public:
    CStackFinder(const CTableStructure& table, CAnalysedTables partsByTop);

    bool Find() { return find(table.GetRect().top); }

private:
    int getPosition(int row) const { return rowEnds[row]->GetPosition(); }
    void ruleOutLowRows();
    bool find(int y);
    bool findFromRow(int row, int y);
    bool areRowsUnsplit(int firstRow, int limit, int y) const;

    const CTableStructure& table;
    const CTableGridStructure::CSplitPointRecords& rowEnds; // of all rows but the last
    const int textHeight;
    // Computed from textHeight, so it has to be declared after it: members are initialised in the
    // order of their declaration.
    const int tolerance = textHeight / 2;
    const CAnalysedTables parts;
    Vtl::CArray<bool> isDeadEnd; // by row: no stack goes on from there
};

CStackFinder::CStackFinder(const CTableStructure& table, CAnalysedTables partsByTop)
    : table(table),
      rowEnds(table.GetGrid().GetHorizontal()),
      textHeight(table.GetTextHeight()),
      parts(std::move(partsByTop)),
      isDeadEnd(rowEnds.Size() + 1)
{
    ruleOutLowRows();
}

// In a table without drawn columns, a row that is lower than usual is no headline between two tables.
void CStackFinder::ruleOutLowRows()
{
    const auto isMostlyRuled = [](const Vtl::CArray<const CTableSplitPoint*>& boundaries) {
        const CSplitPointsLengths lengths = CalculateSplitPointsLengths(boundaries, SPT_Explicit);
        return lengths.Typed > 3 * lengths.Total / 4;
    };
    Vtl::CArray<const CTableSplitPoint*> inner, borders;
    for (const CTableSplitPoint* record : table.GetGrid().GetWithBorders(/*isVertical*/ true))
        (record->Index >= 0 ? inner : borders).Add(record);
    if (isMostlyRuled(inner) || isMostlyRuled(borders))
        return;

    const Vtl::CArray<int> heights = GetRowHeights(table);
    const int usual = GetMedian(heights);
    // Only a row clearly higher than the median stays possible. With a median of 24 and a text
    // height of 20 the limit is 24 + 1 + 5 = 30: a row of 29 is ruled out, one of 30 is not. The
    // first and the last row are left alone.
    for (int row = 1; row < rowEnds.Size(); ++row)
        isDeadEnd[row] = heights[row] < usual + 1 + textHeight / 4;
}

// Whether parts fill the table from y on.
bool CStackFinder::find(int y)
{
    // Finds the row that begins at about y. A boundary less than the tolerance below y counts as
    // passed: with a tolerance of 10 and a boundary at 100, y = 95 leads to the row after it, y =
    // 85 to the row before.
    int row = 0;
    while (row < rowEnds.Size() && getPosition(row) - tolerance < y)
        ++row;
    if (isDeadEnd[row])
        return false;
    const bool isFound = findFromRow(row, y);
    // Only a failure is ever read again, as a success ends the whole search. Without this note,
    // parts that end in the same row would have the rest of the table searched again for each of
    // them.
    isDeadEnd[row] = !isFound;
    return isFound;
}

// The first part may begin with the table. Between two others there is an unsplit row.
bool CStackFinder::findFromRow(int row, int y)
{
    const bool isUnsplit = IsRowWithoutColumnSplit(table, row, tolerance / 2 + 1, y);
    // In the last row the stack is complete if that row is unsplit, like a note below the last
    // part, or if the last part already reached the table's bottom.
    if (row == rowEnds.Size())
        return isUnsplit || y > table.GetRect().bottom - tolerance;
    if (!isUnsplit && row > 0)
        return false;

    // The parts must be sorted by top: where one begins too low to be reached from this row, each
    // later one does too, so the loop returns false instead of going on.
    for (const CAnalysedTable& part : parts) {
        const CSRect& rect = part.GetRect();
        // These two limits also make the recursion end: a part that begins at most one tolerance
        // above y and is higher than two has its bottom below y.
        if (rect.top < y - tolerance || rect.Height() <= 2 * tolerance)
            continue;
        if (rect.top > rowEnds[row]->SplitPoint->GetRect().bottom + tolerance && !areRowsUnsplit(row, rect.top, y))
            return false;
        // Below the first row a part that begins right at y would touch the previous one, without
        // the unsplit row between them.
        if (rect.top < y + tolerance && row > 0)
            continue;
        if (rect.top > y + tolerance && !isUnsplit)
            return false;
        if (find(rect.bottom))
            return true;
    }
    return false;
}

bool CStackFinder::areRowsUnsplit(int firstRow, int limit, int y) const
{
    const int margin = 2 * textHeight / 3;
    // A row that ends slightly below the limit is still checked. With a text height of 15 the
    // margin is 10, so for a limit of 200 a row ending at 209 counts and one ending at 210
    // doesn't.
    for (int row = firstRow; row < rowEnds.Size() && getPosition(row) - margin < limit; ++row) {
        if (!IsRowWithoutColumnSplit(table, row, margin / 2 + 1, y))
            return false;
    }
    return true;
}

}

bool GoesOnVertically(const CTablesExtraction& extraction, const CAnalysedTable& first, const CAnalysedTable& second)
{
    const CSRect &a = first.GetRect(), &b = second.GetRect();
    const int tolerance = (getTextHeight(first) + getTextHeight(second)) / 2;
    // The second table may stick out by the tolerance at most, and the first must exceed it by
    // more than that at one end. With a tolerance of 20, a table from 100 to 500 goes on beyond
    // one from 110 to 300, but not beyond one from 110 to 490.
    if (b.bottom - a.bottom > tolerance || a.top - b.top > tolerance ||
        (a.top >= b.top - tolerance && a.bottom <= b.bottom + tolerance))
        return false;
    // However far the sides are apart: an indented table is joined with wider text above and below.
    const long long minArea = 2LL * getTextHeight(first) * getTextHeight(first);
    return getSidesShift(a, b) <= tolerance || (!hasTextBetweenSides(extraction, a, b, S_Left, minArea) &&
                                                   !hasTextBetweenSides(extraction, a, b, S_Right, minArea));
}

bool AddsLastFilledLine(CTablesExtraction& extraction, const CAnalysedTable& longer, const CAnalysedTable& shorter)
{
    const int textHeight = getTextHeight(shorter);
    if (longer.Structure->GetModel() != TM_FilledLines || shorter.Structure->GetModel() != TM_FilledLines ||
        getSidesShift(longer.GetRect(), shorter.GetRect()) > getTextHeight(longer) + textHeight ||
        longer.GetRect().bottom - shorter.GetRect().bottom <= textHeight / 2 ||
        IsBorderDrawn(*shorter.Structure, S_Bottom))
        return false;
    const int gap = getGapBelow(extraction, shorter.GetRect()),
              gapBelowBoth = getGapBelow(extraction, longer.GetRect());
    // With a gap of 6 below the shorter table, the next text below the longer one must be at least
    // 13 away, or there must be none.
    return gap <= textHeight && (gapBelowBoth == -1 || 2 * gap < gapBelowBoth);
}

bool IsStackOfTables(CTablesExtraction& extraction, const CAnalysedTable& table, const CAnalysedTables& tables)
{
    constexpr CQuality good(512);
    // Two boundaries make three rows, the least that a part, an unsplit row and another part need.
    if (table.Structure->GetGrid().GetHorizontal().Size() < 2)
        return false;
    CAnalysedTables parts;
    for (const CAnalysedTable& part : tables) {
        if (&part != &table && part.GetQuality() > good && GoesOnVertically(extraction, table, part))
            parts.Add(part);
    }
    // The lambda keeps its own copy of the full list, because erase_if moves the elements of parts
    // while it runs and hasLineAcross must compare with all of them.
    std::erase_if(parts, [&, all = parts](const CAnalysedTable& part) {
        return getSidesShift(table.GetRect(), part.GetRect()) > getTextHeight(table) + getTextHeight(part) &&
               !hasLineAcross(extraction, table, part, all);
    });
    if (parts.Size() < 2)
        return false;
    Vtl::QuickSort(parts, ByTop);
    return CStackFinder(*table.Structure, std::move(parts)).Find();
}

}
