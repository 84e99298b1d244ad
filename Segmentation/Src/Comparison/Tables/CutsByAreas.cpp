/*
 * Rates the places where the areas or running titles of one reading run through the tables of
 * another. For areas, each side that ends inside a table is a cut: it speaks against the table if
 * it passes neatly between the contents, and for the table if it crosses rules or filled cells.
 * For titles, the table's rows at the same height are examined for other text, empty cells and
 * rules. The scores of all cuts are added up, those of the areas within limits.
 */
#include "Comparison/Tables/CutsByAreas.h"

#include "Platform/Language/LanguageGroup.h"
#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// The end is excluded, so a position where two intervals meet belongs to the second one only.
constexpr bool isWithin(CSInterval interval, int position)
{
    return interval.start <= position && position < interval.end;
}

// Cuts through one table, straight from side to side.
class CTableCuts {
public:
    // Keeps references to the table and to the contents of the page, so it must not outlive them.
    CTableCuts(const CFoundTableBlock& table, const Corvaine::IPageObjects& page)
        : table(table),
          page(*page.GetContent()),
          minTextQuality(Glossaro::IsSpecialLanguageGroup(page.GetLanguageInfo()->GetLanguageGroup()) ? 512 : 298)
    {
    }

    // The side at which an area ends within the table. The part is what both have in common.
    int Rate(const CSRect& part, TSide side, int tolerance) const
    {
        constexpr int maxCleanCutScore = 50;
        const bool isVertical = IsVerticalSide(side);
        const int position = GetSideCoordinate(part, side);
        // This is 0 where the area reaches the table's own side, so such a side is no cut.
        const int depth = std::abs(position - GetSideCoordinate(table.GetRect(), side));
        // The smaller of what the area keeps and what it leaves out on this side, in tolerances.
        // With a tolerance of 7, a part 210 wide that ends 70 before the table's right side gives
        // 10.
        const int score = std::min(GetExtentAcross(part, isVertical).Length(), depth) / tolerance;
        if (depth <= tolerance || score < 1)
            return 0;
        return isClean(position, isVertical) ? -InterpolateByQuality(0, maxCleanCutScore, rateFewRows(part, isVertical))
                                             : score;
    }

private:
    // A cut that parts long tables, or long parts of one, has to be a mistake even if nothing stands in its way.
    CQuality rateFewRows(const CSRect& part, bool isVertical) const
    {
        const CSplitPoints& rows = table.GetGrid().Horizontal;
        // Up to three row boundaries the cut gets its full weight, from seven on none.
        if (isVertical)
            return CalculateDescendingQuality(rows.Size(), 3, 7);
        const auto above = std::ranges::count_if(rows, [&](const auto& row) { return row->GetPosition() <= part.top; });
        const auto below =
            std::ranges::count_if(rows, [&](const auto& row) { return row->GetPosition() >= part.bottom; });
        // The smaller count decides: with 5 boundaries above the part and 9 below, 5 lies halfway
        // from 2 to 8.
        return CalculateDescendingQuality(std::min(above, below), 2, 8);
    }

    // Whether it crosses no rules and parts the contents of one cell at most.
    bool isClean(int position, bool isVertical) const
    {
        // First come the rules in the way: for a vertical cut, the drawn pieces of the row
        // boundaries and of the top and bottom borders at this position. A border may be null,
        // which means that nothing is crossed there. After that it depends on whether the cut runs
        // inside a cell or along a boundary.
        const CFoundTableGrid& grid = table.GetGrid();
        const auto isDrawnThere = [&](const CSplitPointPiece& piece) {
            return piece.Type.HasAny(SPT_Explicit) && isWithin(GetExtentAcross(piece.Rect, isVertical), position);
        };
        const auto isCrossed = [&](const auto& rule) {
            return rule != nullptr && std::ranges::any_of(rule->GetPieces(), isDrawnThere);
        };
        if (std::ranges::any_of(grid.GetSplitPoints(!isVertical), isCrossed) ||
            isCrossed(grid.Borders[isVertical ? S_Top : S_Left]) ||
            isCrossed(grid.Borders[isVertical ? S_Bottom : S_Right]))
            return false;

        const CSplitPoints& boundaries = grid.GetSplitPoints(isVertical);
        const auto boundary = std::ranges::find_if(
            boundaries, [&](const auto& boundary) { return isWithin(boundary->GetExtentAcross(), position); });
        if (boundary == boundaries.end())
            return !partsFilledCells(position, isVertical);
        // A cut along a drawn boundary is never clean. Along a white one, the cells on each side
        // are looked at one pixel off, because a cell that starts or ends at the position itself
        // isn't counted. If both sides have several filled cells, the boundary parts real columns
        // or rows.
        return !(*boundary)->IsExplicit() && (!partsFilledCells((*boundary)->GetPosition() - 1, isVertical) ||
                                                 !partsFilledCells((*boundary)->GetPosition() + 1, isVertical));
    }

    // Whether it runs through more than one.
    bool partsFilledCells(int position, bool isVertical) const
    {
        int count = 0;
        for (const CFoundTableCell& cell : table.GetCells()) {
            const CSInterval across = GetExtentAcross(table.GetCellRect(cell), isVertical);
            // The test for words comes late because it searches the page, and count grows for
            // filled cells only. The second one ends the search.
            if (across.start < position && position < across.end && isFilled(cell) && ++count > 1)
                return true;
        }
        return false;
    }

    // Some ink in the cell isn't enough: a word of sufficient quality has to lie wholly within its
    // text.
    bool isFilled(const CFoundTableCell& cell) const
    {
        return !cell.TextRect.IsEmpty() &&
               std::ranges::any_of(
                   CollectObjectsInRect(*page.WordFragments, cell.TextRect), [&](const CWordFragment* word) {
                       return word->TextQuality >= minTextQuality && Contains(cell.TextRect, word->GetRect());
                   });
    }

    const CFoundTableBlock& table;
    const CPageContent& page;
    const CQuality minTextQuality;
};

bool isRuledBeside(const CFoundTableBlock& table, const CFoundTableCell& cell, TSide side)
{
    const CSRect rect = table.GetCellRect(cell);
    const CSplitPoint* border = table.GetSplitPoint(cell, side);
    // In a cell 40 high, more than 21 pixels of the border have to be drawn.
    return border != nullptr &&
           CalculateSplitPointLengthInRange(*border, SPT_Explicit, GetRows(rect)) > rect.Height() / 2 + 1;
}

// The rows that headers (S_Top) or footers (S_Bottom) lie in. They are rows of a table if something stands beside the
// titles, or rules part them.
int rateRowsOfTitles(const CFoundTableBlock& table, const CRunningTitles& titles, CSInterval rows, TSide side)
{
    constexpr int otherTextScore = 6, manyTitles = 3;
    int otherColumns = 0, emptyColumns = 0, titleColumns = 0, titleCells = 0, rules = 0;
    for (const CFoundTableCell& cell : table.GetCells()) {
        if (!Intersects(GetRows(table.GetCellRect(cell)), rows))
            continue;
        // Rules are counted only in the table's outermost row. Each cell gives its left border and
        // the last one its right border too, so n cells give n + 1 rules at most.
        if (table.IsAtBorder(cell, side)) {
            rules += isRuledBeside(table, cell, S_Left);
            rules += table.IsAtBorder(cell, S_Right) && isRuledBeside(table, cell, S_Right);
        }
        // Counted in columns and not in cells, so that a merged cell weighs as much as those it
        // replaces.
        const int columns = cell.GetColumns().Length();
        if (cell.TextRect.IsEmpty()) {
            emptyColumns += columns;
        } else if (std::ranges::any_of(
                       titles, [&](const auto& title) { return Intersects(title->GetRect(), cell.TextRect); })) {
            titleColumns += columns;
            ++titleCells;
        } else {
            otherColumns += columns;
        }
    }
    // Text that isn't a title decides for a row of the table, whatever else is found.
    if (otherColumns > 0)
        return otherTextScore * otherColumns;
    // Titles in as many cells as there are columns, or more than three, could be a heading row.
    // Then the rules decide: -1 without any, 5 with three.
    if (titleCells >= table.GetGrid().GetColumnsCount() || titles.Size() > manyTitles)
        return 2 * rules - 1;
    // One title and three empty columns without rules give -3 - 4 = -7. If there are more rules
    // than title columns, the second term turns positive: with five it is -3 + 16 = 13.
    return -emptyColumns - 4 * std::min(titleColumns - rules, 2);
}

}

int RateCutByAreas(const CFoundTableBlock& table, const CCompoundPageDocumentModelInstance& compoundPage,
    const Corvaine::IPageObjects& page)
{
    const CSRect& rect = table.GetRect();
    if (!compoundPage.GetRegion()->ContainsRect(rect))
        return 0;
    const int tolerance = PointsToPixelsRational({3, 2}, page.GetContent()->GetResolution()) + 1;
    const CTableCuts cuts(table, page);

    int score = 0;
    for (const CDocumentModelInstance* area : compoundPage.GetAreaInstances()) {
        const Image::IRegion& region = *area->GetRegion();
        // One area that holds the whole table settles the matter, so what was added for earlier
        // areas is dropped.
        if (region.ContainsRect(rect))
            return 0;
        if (!region.IntersectsRect(rect))
            continue;
        const CSRect part = rect & GetRegionRect(region);
        // The larger loss in width or height. With a tolerance of 7, an area that has 396 of 400
        // columns and all rows loses only 4 and is skipped, as is one that has just a sliver of
        // the table.
        const int cutOff = std::max(rect.Height() - part.Height(), rect.Width() - part.Width());
        if (std::min({cutOff, part.Height(), part.Width()}) < tolerance)
            continue;
        // A cut between two neighbouring areas is rated from both, once for each.
        for (const TSide side : AllSides)
            score += cuts.Rate(part, side, tolerance);
    }
    return std::clamp(score, -96, 9);
}

int RateCutsByRunningTitles(const CFoundTables& tables, const CRunningTitlesDocumentModelInstance& reading)
{
    constexpr int verticalTitleScore = 7;
    int score = 0;
    for (const CFoundTableBlock* table : tables) {
        for (const TSide side : {S_Top, S_Bottom}) {
            const CRunningTitles& titles = reading.GetTitles()[side];
            // Only the rows at the height of the titles are rated, and only if the box around all
            // titles of this side shares something with the table.
            if (const CSRect common = GetBoundingRect(titles) & table->GetRect(); !common.IsEmpty())
                score += rateRowsOfTitles(*table, titles, GetRows(common), side);
        }
        // Upright titles at the sides are no part of a table, so each one it takes in counts
        // against it.
        for (const TSide side : {S_Left, S_Right}) {
            for (const CRunningTitleDocumentModelObject* title : reading.GetTitles()[side]) {
                if (title->IsVertical() && Intersects(title->GetRect(), table->GetRect()))
                    score -= verticalTitleScore;
            }
        }
    }
    return score;
}

}
