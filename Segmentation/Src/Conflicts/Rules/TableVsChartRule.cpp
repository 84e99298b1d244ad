#include "Charts/FlowChart.h"
#include "Charts/GraphicChart.h"
#include "Conflicts/Rules/BarChartVsTable.h"
#include "Conflicts/Rules/Rules.h"
#include "Conflicts/Rules/TableEvidence.h"
#include "TableGrid/GridMeasures.h"
#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

// The hardest pair: a ruled table, a bar chart with a grid behind it, a flow chart and a graph all consist of lines and
// of text in rectangles. So the rule asks whether the table explains what the chart consists of: its boxes are ruled
// cells, and its shapes lie in cells. If not, the qualities and the sizes of both decide, and how well the table is
// ruled and filled.

namespace Velmora {

namespace {

// More than two of each direction, twice as high as text.
bool hasLongRules(const CConflictContext& context, const CTableStructure& table)
{
    return std::ranges::all_of(std::array{false, true}, [&](bool isVertical) {
        return std::ranges::count_if(table.GetGrid().GetWithBorders(isVertical), [&](const CTableSplitPoint* record) {
            return CalculateSplitPointLength(*record->SplitPoint, SPT_Explicit) > 2 * context.TextHeight;
        }) > 2;
    });
}

bool hasManyRulesInside(const CConflictContext& context, const CTableStructure& table, const CSRect& rect)
{
    int length = 0, count = 0;
    for (const bool isVertical : {false, true}) {
        const CSplitPointsInRange inside = AnalyzeSplitPointsInRange(
            table, SPT_Explicit, rect, isVertical, context.GetPixels(1), /*withBorders*/ true);
        length += inside.TypedLength;
        count += inside.LongCount;
    }
    return length > 40 * context.TextHeight && count > 2;
}

// In one of the rows, but for the last one.
bool isInRow(const CConflictContext& context, const CTableStructure& table, const CSRect& rect)
{
    const int margin = context.GetPixels(1);
    CSRect row = table.GetRect();
    for (const CTableSplitPoint* boundary : table.GetGrid().GetHorizontal()) {
        row.bottom = static_cast<int16_t>(GetCenterY(boundary->SplitPoint->GetRect()));
        if (Contains(Inflated(row, margin, margin), rect))
            return true;
        row.top = row.bottom;
    }
    return false;
}

bool isInCell(const CTableStructure& table, const CSRect& rect)
{
    return std::ranges::any_of(
        table.GetCells(), [&](const CTableCell& cell) { return Contains(cell.GetRect(), rect); });
}

bool explainsFlowChart(const CConflictContext& context, const CTableStructure& table, const CFlowChart& flowChart,
    const CChartDocumentModelObject& chart)
{
    long long restArea = 0;
    int restCount = 0;
    for (const CFlowChartElement* element : flowChart.GetElements()) {
        const CSRect& rect = element->GetRect();
        bool isExplained; // a box by rules, a dark area by a row, any other shape by a cell, give or take a point
        if (element->IsSeparatorsBox()) {
            if (AreRectsClose(rect, table.GetRect(), context.TextHeight / 2) && hasLongRules(context, table))
                return true;
            isExplained = hasManyRulesInside(context, table, element->GetSeparatorsBox().GetInnerRect());
        } else {
            isExplained = element->GetInvertedZone() != nullptr
                              ? isInRow(context, table, rect)
                              : isInCell(table, Inflated(rect, -context.GetPixels(1), 0));
        }
        if (!isExplained) {
            restArea += element->GetArea();
            ++restCount;
        }
    }
    return restCount != flowChart.GetElements().Size() &&
           7 * restArea < WeightByQuality(GetArea(chart.GetRect()), chart.GetQuality());
}

// The curves of a graph that are no contents of cells. Where rules cross a curve it comes in pieces, which end at the
// rules: so a drawing is only in a cell if it keeps clear of the sides.
Vtl::CArray<CSRect> collectCurvesOutsideCells(
    const CConflictContext& context, const CTableStructure& table, const CChart& graph)
{
    const int margin = context.GetPixels(1);
    Vtl::CArray<CSRect> curves;
    for (const CWordFragment* fragment : graph.GetObjects<CWordFragment>()) {
        if (CGraphicChart::IsSparseWordFragment(*fragment, context.TextHeight) &&
            !isInCell(table, Inflated(fragment->GetRect(), margin, margin)))
            curves.Add(fragment->GetRect());
    }
    return curves;
}

bool isFrameRuled(const CTableStructure& table)
{
    return std::ranges::all_of(AllSides, [&](TSide side) {
        const CTableSplitPoint* const border = table.GetGrid().GetBorder(side);
        return border != nullptr && 4 * CalculateSplitPointLength(*border->SplitPoint, SPT_Explicit) >
                                        3 * border->SplitPoint->GetExtentAlong().Length();
    });
}

// How many directions of a table's boundaries are ruled: none, one or both.
int countRuledDirections(const CTableStructure& table)
{
    return IsRuled(table, /*isVertical*/ false) + IsRuled(table, /*isVertical*/ true);
}

bool explainsGraph(const CConflictContext& context, const CTableDocumentModelObject& table, CQuality chartQuality,
    const Vtl::CArray<CSRect>& curves)
{
    const CTableStructure& structure = *table.GetTable().Structure;
    const CSRect& rect = structure.GetRect();
    const long long area = GetArea(rect);
    const long long textWeight = WeightByQuality(GetTextCellsArea(context, structure, rect), table.GetQuality());
    CSRect curvesInTable; // around all pieces, as the whole curves would be
    for (const CSRect& curve : curves) {
        if (Intersects(curve, rect))
            curvesInTable |= curve;
    }
    if (curvesInTable.IsEmpty() && !curves.empty())
        return isFrameRuled(structure) && 6 * textWeight > area;

    const int ruledDirections = countRuledDirections(structure);
    return ruledDirections > 0 && (ruledDirections == 2 ? 20 : 5) * textWeight > area &&
           2 * textWeight > 3 * WeightByQuality(GetArea(curvesInTable), chartQuality) &&
           hasLongRules(context, structure);
}

bool outweighTable(const Vtl::CArray<CSRect>& curves, const CTableDocumentModelObject& table)
{
    const CTableStructure& structure = *table.GetTable().Structure;
    long long curvesArea = 0;
    for (const CSRect& curve : curves)
        curvesArea += GetArea(curve);
    return (countRuledDirections(structure) == 2 ? 3 : 7) * curvesArea >
           WeightByQuality(GetArea(structure.GetRect()), table.GetQuality());
}

// Each boundary is ruled, nearly all cells from end to end, and there is a wide cell in most rows.
bool isRuledTableWithWideCells(const CConflictContext& context, const CTableStructure& table)
{
    if (!table.IsFullyRuled())
        return false;
    int openSidesCount = 0;
    for (const bool isVertical : {false, true}) {
        for (const CTableSplitPoint* record : table.GetGrid().GetWithBorders(isVertical)) {
            if (!record->SplitPoint->IsExplicit())
                continue;
            const auto isOpen = [&](const CTableCell* cell) {
                const CSInterval side = GetExtentAlong(cell->GetRect(), isVertical);
                return 5 * CalculateSplitPointLengthInRange(*record->SplitPoint, SPT_Explicit, side) <
                       4 * side.Length();
            };
            openSidesCount += static_cast<int>(
                std::ranges::count_if(record->CellsBefore, isOpen) + std::ranges::count_if(record->CellsAfter, isOpen));
        }
    }
    const int cellsCount = table.GetCells().GetCellsCount();
    const auto wideCellsCount = std::ranges::count_if(
        table.GetCells(), [&](const CTableCell& cell) { return cell.GetRect().Width() > 3 * context.TextHeight + 1; });
    return openSidesCount < std::min(cellsCount / 4, 16) + 1 && openSidesCount < wideCellsCount / 2 &&
           wideCellsCount >= std::min(cellsCount / 16 + 1, table.GetGrid().GetHorizontal().Size());
}

// Nearly all cells lack text or are empty, and more than half are empty.
bool isMostlyEmpty(const CTableCells& cells)
{
    const auto emptyCount = std::ranges::count_if(cells,
        [](const CTableCell* cell) { return cell->GetOccupiedRect().IsEmpty() && cell->GetContentsRect().IsEmpty(); });
    const auto filledCount = std::ranges::count_if(cells, [](const CTableCell* cell) {
        return !cell->GetOccupiedRect().IsEmpty() && !cell->GetContentsRect().IsEmpty();
    });
    const long long limit = Vtl::RoundDiv(7 * cells.Size(), 8), poorCount = cells.Size() - filledCount;
    return (poorCount > limit || filledCount == 0) && emptyCount > cells.Size() / 2;
}

// A quarter of the columns, or a third of the rows.
bool hasManyEmptyBands(const CTableStructure& table, bool isVertical)
{
    const Vtl::CArray<CTableCells> bands = GetBands(table, isVertical);
    return bands.Size() < (isVertical ? 4 : 3) * std::ranges::count_if(bands, isMostlyEmpty);
}

}

bool ResolveTableVsChart(
    const CConflictContext& context, const CTableDocumentModelObject& table, const CChartDocumentModelObject& chart)
{
    const CTableStructure& structure = *table.GetTable().Structure;
    const CQuality tableQuality = table.GetQuality(), chartQuality = chart.GetQuality();
    const auto* const barChart = dynamic_cast<const CBarChart*>(&chart.GetChart());
    const auto* const flowChart = dynamic_cast<const CFlowChart*>(&chart.GetChart());
    const bool isGraph = chart.GetChart().GetType() == CT_Graphic;
    const Vtl::CArray<CSRect> curves =
        isGraph ? collectCurvesOutsideCells(context, structure, chart.GetChart()) : Vtl::CArray<CSRect>();

    // Whether one explains what the other consists of.
    if (barChart != nullptr && IsBarChartStrongerThanTable(context, structure, *barChart))
        return false;
    if ((flowChart != nullptr && explainsFlowChart(context, structure, *flowChart, chart)) ||
        (barChart != nullptr && !IsBelowSevenEighths(chartQuality, tableQuality) &&
            DoesTableExplainBarChart(context, structure, *barChart)) ||
        (isGraph && explainsGraph(context, table, chartQuality, curves)))
        return true;

    const CSRect& tableRect = structure.GetRect();
    if (ContainsMuchSmaller(tableRect, chart.GetRect()))
        return true;
    if (ContainsMuchSmaller(chart.GetRect(), tableRect))
        return false;
    if (flowChart != nullptr) {
        if (hasManyEmptyBands(structure, /*isVertical*/ false))
            return false;
        if (isRuledTableWithWideCells(context, structure))
            return true;
        if (Contains(chart.GetRect(), tableRect) && chartQuality > tableQuality * CQuality(768) &&
            2 * GetArea(chart.GetRect()) > 3 * GetArea(tableRect))
            return false;
    }

    const CQuality sizeQuality = CalculateAscendingQuality(structure.GetCells().GetCellsCount(), 1, 8);
    if (IsBelowSevenEighths(tableQuality * sizeQuality, chartQuality))
        return true;
    const CSRect& drawing = chart.GetChart().GetRect();
    const int margin = context.TextHeight;
    if (Contains(Inflated(drawing, margin, margin), tableRect))
        return false;
    // The lines of a bar chart's grid that run across the bars, and those that part them.
    const auto isGridRuled = [&](bool isAcrossBars) {
        return barChart != nullptr &&
               IsRuled(structure, barChart->IsHorizontal() == isAcrossBars, SPT_BlackSeparator) &&
               !hasManyEmptyBands(structure, /*isVertical*/ true);
    };
    if (barChart != nullptr &&
        (isRuledTableWithWideCells(context, structure) ||
            (isGridRuled(/*isAcrossBars*/ true) && !hasManyEmptyBands(structure, /*isVertical*/ false))))
        return true;
    if (IsBelowSevenEighths(chartQuality, tableQuality))
        return false;
    const bool isMuchLonger =
        tableRect.Height() > 3 * drawing.Height() / 2 || tableRect.Width() > 3 * drawing.Width() / 2;
    if (isMuchLonger && Contains(Inflated(tableRect, margin, margin), drawing) && countRuledDirections(structure) > 0)
        return true;
    if (isGraph && outweighTable(curves, table))
        return false;
    if (isGridRuled(/*isAcrossBars*/ false))
        return true;
    return !HasManyEmptyCells(context, structure) && (isGraph || tableQuality >= chartQuality);
}

}
