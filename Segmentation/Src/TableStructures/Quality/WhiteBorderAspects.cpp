/*
 * Lowers the quality of structures whose drawn lines are missing where the rest of the table leads
 * one to expect them. Two of the ratings apply to fully ruled tables and check the outer sides and
 * the sides between cells; the third applies to the others and looks at the right side only. A
 * table outside a rating's scope gets the best quality.
 */
#include "TableStructures/Quality/StructureAspects.h"

namespace Velmora::StructureAspects {

// Whether drawn pieces cover this share of the side, or at least a pixel.
static bool isDrawnAlong(const CTableSplitPoint* record, const CSRect& rect, const Vtl::rational& share)
{
    // A side without a split point counts as not drawn.
    if (record == nullptr)
        return false;
    const CSInterval extent = GetExtentAlong(rect, record->SplitPoint->IsVertical());
    return record->SplitPoint->CoversInterval(extent.start, extent.end, share, SPT_Explicit);
}

CQuality WhiteBordersForExplicitTable(const CJudgedTable& table)
{
    CQuality quality = CQuality::BestQuality;
    if (!table.Structure.IsFullyRuled())
        return quality;
    for (const TSide side : AllSides) {
        // With 4 cells each undrawn side costs a factor of 960; larger tables lose less.
        if (!isDrawnAlong(table.GetGrid().GetBorder(side), table.Rect, 0))
            quality = quality * CQuality(1024 - 1024 / (4 * table.CellsCount));
    }
    return quality;
}

// A long line between columns belongs to a ruled table, whose rows end at its right side.
CQuality RightWhiteBordersForNonExplicitTable(const CJudgedTable& table)
{
    const CSplitPoint* const rightBorder = table.GetBorder(S_Right);
    if (table.Structure.IsFullyRuled() || (rightBorder != nullptr && rightBorder->IsExplicit()) ||
        table.GetModel() == TM_KeyValue)
        return CQuality::BestQuality;

    const bool hasLongLine = std::ranges::any_of(table.GetGrid().GetVertical(), [&](const CTableSplitPoint* record) {
        return CalculateSplitPointLength(*record->SplitPoint, SPT_Explicit) > table.Rect.Height() / 2;
    });
    // With a text height of 20 and a right side at 500, a row line must reach 489.
    const int minRight = table.Rect.right - (table.HasText() ? table.TextHeight / 2 + 1 : 0);
    const auto reachesRight = [&](const CTableSplitPoint* record) {
        // INT16_MIN leaves the left end open, so only pieces that pass the right limit count.
        return record->SplitPoint->HasPieceOutside(INT16_MIN, minRight - 1, SPT_Explicit);
    };
    return hasLongLine && std::ranges::none_of(table.GetGrid().GetWithBorders(/*isVertical*/ false), reachesRight)
               ? CQuality(614)
               : CQuality::BestQuality;
}

CQuality IntercellWhiteBordersForExplicitTable(const CJudgedTable& table)
{
    CQuality quality = CQuality::BestQuality;
    if (!table.Structure.IsFullyRuled())
        return quality;
    // With 4 cells this is 896. An inner side is visited from both of its cells, so a missing line
    // usually counts twice.
    const CQuality penalty(1024 - 1024 / (2 * table.CellsCount));
    for (const CTableCell& cell : table.GetCells()) {
        for (const TSide side : AllSides) {
            if (!cell.IsAtBorder(side) && !isDrawnAlong(cell.GetSplitPoint(side), cell.GetRect(), {1, 5}))
                quality = quality * penalty;
        }
    }
    return quality;
}

}
