/*
 * Measures cells, rows and drawn rules of a table, for finding places where it could be divided.
 * The functions keep no state and change nothing. FindWidestGapBand combines three of them: the
 * lower row height helps to set its threshold, the sides of the contents give the gap, and the
 * longest rule across tells whether the gap is crossed.
 */
#include "Tables/Extraction/RowBandMeasures.h"

#include "Toolset/Src/Numbers/Statistics.h"

namespace Velmora {

CSInterval GetCellsExtent(const CTableCells& cells)
{
    const Vtl::rational ruledShare(1, 4);
    CSInterval extent;
    for (const CTableCell* cell : cells) {
        const CSRect& rect = cell->GetRect();
        // The cell's edge counts only where it is ruled, as a strip one pixel wide; otherwise the
        // contents alone set the extent.
        if (cell->IsSideOnExplicitSplitPoint(S_Left, ruledShare))
            extent = GetHull(extent, {rect.left, rect.left + 1});
        if (cell->IsSideOnExplicitSplitPoint(S_Right, ruledShare))
            extent = GetHull(extent, {rect.right - 1, rect.right});
        extent = GetHull(extent, GetColumns(cell->GetOccupiedRect()));
    }
    return extent;
}

CSInterval GetRulesExtent(const CTableSplitPoint* splitPoint, const CPageContent& content)
{
    if (splitPoint == nullptr)
        return {};
    const CSRect& rect = splitPoint->SplitPoint->GetRect();
    CSInterval extent = GetColumns(splitPoint->SplitPoint->GetPiecesRect(SPT_Explicit));
    for (const CSeparatorVariant& rule :
        CollectSeparatorVariantsInRect(content, rect, /*isVertical*/ false, SK_Ruled)) {
        const CSInterval inside = GetIntersection(GetColumns(rule.GetRect()), GetColumns(rect));
        // A rule 100 wide needs at least 76 inside the split point, and only that part is added.
        if (Contains(GetRows(rect), GetRows(rule.GetRect())) && 4 * inside.Length() > 3 * rule.GetWidth())
            extent = GetHull(extent, inside);
    }
    return extent;
}

int FindContentsSide(const CTableCells& cells, TSide side, const Corvaine::IPageObjects& page, int defaultValue)
{
    const bool isSourceText = page.GetLanguageInfo()->TextType == Corvaine::TT_Source;
    std::optional<int> found;
    for (const CTableCell* cell : cells) {
        const CSRect &contents = cell->GetOccupiedRect(), &rect = cell->GetRect();
        if (contents.IsEmpty() || (!isSourceText && !Contains(GetRows(rect), GetRows(contents))))
            continue;
        const int own = GetSideCoordinate(contents, side), limit = GetSideCoordinate(rect, side);
        // The bottom takes the largest coordinate, a top the smallest, so the cell that reaches
        // furthest into the gap decides.
        if (!found)
            found = own;
        else if (side == S_Bottom)
            found = std::max(*found, std::min(own, limit));
        else
            found = std::min(*found, std::max(own, limit));
    }
    return found.value_or(defaultValue);
}

Vtl::CArray<int> GetRowHeights(const CTableStructure& table)
{
    Vtl::CArray<int> heights;
    int top = table.GetRect().top;
    for (const auto& splitPoint : table.GetGrid().GetHorizontal()) {
        // A table from 0 to 100 with boundaries at 30 and 60 gives 30, 30 and 40.
        heights.Add(splitPoint->GetPosition() - top);
        top = splitPoint->GetPosition();
    }
    heights.Add(table.GetRect().bottom - top);
    return heights;
}

int GetLowRowHeight(const CTableStructure& table)
{
    // Taken at the lower third, so a few high rows don't raise it.
    return GetQuantile(GetRowHeights(table), {1, 3});
}

int GetLongestRuleAcross(const CTableStructure& table, CSInterval rows, bool withBorders)
{
    int longest = 0;
    for (const CTableSplitPoint* record : table.GetGrid().GetWithBorders(/*isVertical*/ true)) {
        if (record->Index < 0 && !withBorders)
            continue;
        for (const CSplitPointPiece& piece : record->SplitPoint->GetPieces()) {
            // Pieces aren't added up: for rows 100 to 160 a piece from 80 to 130 gives 30.
            if (piece.Type.HasAny(SPT_Explicit))
                longest = std::max(longest, GetOverlap(GetRows(piece.Rect), rows));
        }
    }
    return longest;
}

}
