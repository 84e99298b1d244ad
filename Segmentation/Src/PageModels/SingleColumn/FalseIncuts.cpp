/*
 * Drops incuts that were cut out of a table or a chart by mistake, and measures how much height
 * the others take at the sides of a column. For tables the evidence is the split points of the
 * grid that run through the incut; for charts it is elements that lie mostly beyond it. The list
 * of incuts is changed in place, and the objects are only read.
 */
#include "PageModels/SingleColumn/FalseIncuts.h"

#include "Charts/ChartDocumentModelObject.h"
#include "Charts/FlowChart.h"
#include "Tables/TableDocumentModelObject.h"

namespace Velmora {

namespace {

// Whether the split point divides what stands in the incut. At the ends of the incut it may be let in from outside.
bool isDivided(const CSRect& incut, const CTableSplitPoint& splitPoint)
{
    CSInterval extent = GetExtentAlong(incut, splitPoint.SplitPoint->IsVertical());
    // A sixteenth is left off at both ends: an incut from 100 to 260 is tested from 110 to 250, so
    // a cell that only reaches to 105 doesn't count. Below 16 pixels the margin is 0.
    const int margin = extent.Length() / 16;
    extent = {extent.start + margin, extent.end - margin};
    const auto liesBeside = [&](const CTableCell* cell) {
        return Intersects(extent, GetExtentAlong(cell->GetRect(), splitPoint.SplitPoint->IsVertical()));
    };
    return std::ranges::any_of(splitPoint.CellsBefore, liesBeside) ||
           std::ranges::any_of(splitPoint.CellsAfter, liesBeside);
}

// An incut in the body of a table is a piece of it if rules run through it, or if all boundaries of rows and columns
// do.
bool isPieceOfTable(const CSRect& incut, const CTableStructure& table)
{
    // At least half of the incut must lie in the body of the table.
    if (2 * GetArea(incut & table.GetBodyRect()) < GetArea(incut))
        return false;
    bool isAnyDividing = false, isAnyClear = false;
    for (const bool isVertical : {false, true}) {
        const CSInterval extent = GetExtentAlong(incut, isVertical);
        // The added 1 makes up for the integer division: for a length of 103 the ratio is 26/103,
        // still more than a quarter, where 25/103 would be less.
        const Vtl::rational moreThanQuarter(extent.Length() / 4 + 1, extent.Length());
        for (const CTableSplitPoint* record : table.GetGrid().GetInner(isVertical)) {
            const CSplitPoint& splitPoint = *record->SplitPoint;
            // Only split points that lie wholly within the incut say something about it; those
            // across its edge are left out.
            if (!Contains(GetExtentAcross(incut, isVertical), splitPoint.GetExtentAcross()))
                continue;
            if (splitPoint.CoversInterval(extent.start, extent.end, moreThanQuarter, SPT_Explicit))
                return true;
            (isDivided(incut, *record) ? isAnyDividing : isAnyClear) = true;
        }
    }
    // Both flags gather over rows and columns together, so one clear boundary in either direction
    // saves the incut. With no split point inside, it stays as well.
    return isAnyDividing && !isAnyClear;
}

// The chart goes on outside the incut: one of its shapes, rules or labels lies mostly there.
bool isPieceOfChart(const CSRect& incut, const CChart& chart)
{
    const auto isOutside = [&](const auto& element) {
        // An element of 200 pixels with 90 of them in the incut is outside; with 100 it is not.
        return 2 * GetArea(element->GetRect() & incut) < GetArea(element->GetRect());
    };
    const auto* flowChart = dynamic_cast<const CFlowChart*>(&chart);
    return Contains(chart.GetRect(), incut) &&
           (std::ranges::any_of(chart.GetObjects<CWordFragment>(), isOutside) ||
               std::ranges::any_of(chart.GetObjects<CBlackSeparator>(), isOutside) ||
               std::ranges::any_of(chart.GetObjects<CDottedSeparator>(), isOutside) ||
               std::ranges::any_of(chart.GetTextBlocks(), isOutside) ||
               (flowChart != nullptr && std::ranges::any_of(flowChart->GetElements(), isOutside)));
}

}

void RemoveFalseIncuts(const CDocumentModelObjects& objects, CTextColumnIncuts& incuts)
{
    std::erase_if(incuts, [&](const CTextColumnIncut& incut) {
        return !incut.Object && !incut.IsInverted &&
               std::ranges::any_of(objects, [&](const CDocumentModelObject* object) {
                   if (const auto* table = dynamic_cast<const CTableDocumentModelObject*>(object))
                       return isPieceOfTable(incut.Rect, *table->GetTable().Structure);
                   const auto* chart = dynamic_cast<const CChartDocumentModelObject*>(object);
                   return chart != nullptr && isPieceOfChart(incut.Rect, chart->GetChart());
               });
    });
}

int GetSideIncutsHeight(const CTextColumnIncuts& incuts)
{
    int left = 0, right = 0;
    for (const CTextColumnIncut& incut : incuts) {
        if (incut.IsFramed)
            continue;
        // An incut that is neither framed nor at a side would be added to the right one by the
        // next line.
        Vtl::CheckInternal(incut.Side != TIncutSide::None);
        (incut.IsLeft() ? left : right) += incut.Rect.Height();
    }
    // Heights are summed for each side: 100 and 150 at the left and 200 at the right give 250.
    return std::max(left, right);
}

}
