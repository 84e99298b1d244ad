#include "TableStructures/Quality/StructureAspects.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Statistics.h"

// Running text fills its cells with long lines, and its columns are about as wide. The entries of a table do not.

namespace Velmora::StructureAspects {

namespace {

CQuality descend(double value, double low, double high)
{
    return CQuality(static_cast<int>(1024 * std::clamp((high - value) / (high - low), 0.0, 1.0)));
}
CQuality ascend(double value, double low, double high)
{
    return CQuality(static_cast<int>(1024 * std::clamp((value - low) / (high - low), 0.0, 1.0)));
}

// Text runs in lines that are many times as long as high.
CQuality judgeLineWidth(long long width, const CJudgedTable& table)
{
    return CalculateAscendingQuality(width, 4 * table.TextHeight, 8 * table.TextHeight);
}

struct CTextStatistics {
    int Count = 0;             // of cells with text
    long long Area = 0;        // of their lines
    long long Height = 0;      // of their text
    double AreaByWidth = 0;    // sums of the area over the cell's width,
    double AreaByCellArea = 0; // and over its area
};

CTextStatistics measureText(const CJudgedTable& table)
{
    CTextStatistics sums;
    for (const CTableCell& cell : table.GetCells()) {
        if (!table.MayHoldText(cell.GetOccupiedRect()))
            continue;
        Vtl::CArray<CSRect> lines;
        CSRect text;
        for (const CLineFragment* line : table.GetTextLines(cell)) {
            lines.Add(line->GetRect());
            text |= line->GetRect();
        }
        if (!table.MayHoldText(text))
            continue;
        const long long area = lines.Size() > 1 ? CreateRegionFromSRects(lines)->GetArea() : GetArea(text);
        ++sums.Count;
        sums.Area += area;
        sums.Height += text.Height();
        sums.AreaByWidth += static_cast<double>(area) / (cell.GetRect().Width() + table.TextHeight / 2);
        sums.AreaByCellArea += static_cast<double>(area) / static_cast<double>(GetArea(cell.GetRect()));
    }
    return sums;
}

// Those that begin or end with the column, but in the first column only those that end with it.
CTableCells getCellsOfColumn(const CTableGridStructure& grid, int column)
{
    const auto& vertical = grid.GetVertical();
    const CTableSplitPoint* const start = column > 0 ? vertical[column - 1].get() : nullptr;
    CTableCells cells = start != nullptr ? start->CellsAfter : CTableCells();
    if (column < vertical.Size()) {
        for (const CTableCell* cell : vertical[column]->CellsBefore) {
            if (start == nullptr || cell->GetSplitPoint(S_Left) != start)
                cells.Add(cell);
        }
    }
    return cells;
}

struct CColumnsQualities {
    CQuality Width = CQuality::WorstQuality;    // long lines everywhere, in columns of like width
    CQuality Evenness = CQuality::WorstQuality; // of the columns that are wide enough for running text
};

CColumnsQualities judgeColumns(const CJudgedTable& table)
{
    if (table.ColumnsCount == 1)
        return {};
    CQuality width = CQuality::BestQuality;
    Vtl::CArray<int> extents;
    for (int column = 0; column < table.ColumnsCount; ++column) {
        CSRect bounds;
        long long area = 0, height = 0;
        for (const CTableCell* cell : getCellsOfColumn(table.GetGrid(), column)) {
            const CSRect text = table.GetTextRect(*cell);
            if (table.MayHoldText(text) && Contains(cell->GetRect(), text)) {
                bounds |= text;
                area += GetArea(text);
                height += text.Height();
            }
        }
        if (height == 0) {
            width = CQuality::WorstQuality;
            continue;
        }
        width = width * judgeLineWidth(Vtl::RoundDiv(area, height), table);
        extents.Add(bounds.Width());
    }
    if (extents.Size() < 2)
        return {};
    Vtl::QuickSort(extents);
    const int widest = extents.back();
    // The narrowest of those that are wide enough, unless that is only one.
    const auto firstWide = std::ranges::upper_bound(extents, 8 * table.TextHeight);
    return {.Width = width * CalculateAscendingQuality(4 * extents[0], 2 * widest, 3 * widest),
        .Evenness = extents.end() - firstWide < 2
                        ? CQuality::WorstQuality
                        : CalculateAscendingQuality(40 * *firstWide, 24 * widest, 35 * widest)};
}

// The white columns between the split points.
int getUsualClearColumnWidth(const CJudgedTable& table)
{
    Vtl::CArray<int> widths;
    int left = table.Rect.left;
    for (const CTableSplitPoint* record : table.GetGrid().GetVertical()) {
        widths.Add(record->SplitPoint->GetRect().left - left);
        left = record->SplitPoint->GetRect().right;
    }
    widths.Add(table.Rect.right - left);
    return GetQuantile(widths, {2, 5});
}

CQuality getRunningTextQuality(const CJudgedTable& table, const CTextStatistics& text)
{
    const CColumnsQualities columns = judgeColumns(table);
    CQuality quality = ascend(text.AreaByWidth / static_cast<double>(text.Height), 1 / 2., 2 / 3.) *
                       judgeLineWidth(Vtl::RoundDiv(text.Area, text.Height), table) *
                       ascend(text.AreaByCellArea / text.Count, 1 / 3., 1 / 2.) * (columns.Width | CQuality(614)) *
                       (columns.Evenness | CQuality(682));
    if (table.GetModel() == TM_KeyValue)
        quality = quality * CQuality(256);
    if (table.AreInnerOfTypes(/*isVertical*/ true, SPT_Explicit, {2, 3}))
        quality = quality * judgeLineWidth(getUsualClearColumnWidth(table), table);
    return quality;
}

// Whether all columns are about as wide, or the first of two is much narrower than the other, like the numbers of a
// list.
bool hasWidthsOfText(const CJudgedTable& table)
{
    Vtl::CArray<int> widths;
    int left = table.Rect.left;
    for (const CTableSplitPoint* record : table.GetGrid().GetVertical()) {
        widths.Add(record->GetPosition() - left);
        left = record->GetPosition();
    }
    widths.Add(table.Rect.right - left);
    const auto [narrowest, widest] = std::ranges::minmax(widths);
    return widest - narrowest < narrowest / 8 || (widths.Size() == 2 && 4 * widths[0] < widths[1]);
}

bool hasBlackGrid(const CJudgedTable& table)
{
    const auto areBlack = [&](bool isVertical) {
        return table.AreInnerOfTypes(isVertical, SPT_BlackSeparator, {4, 5});
    };
    return table.GetGrid().HasRuledBorders(SPT_BlackSeparator) && (areBlack(true) || areBlack(false));
}

}

CQuality TextCovering(const CJudgedTable& table)
{
    if (table.Structure.IsFullyRuled())
        return CQuality::BestQuality;
    Vtl::CheckInternal(table.HasText());
    const CTextStatistics text = measureText(table);
    if (text.Count == 0)
        return CQuality::BestQuality;

    const double widthShare = text.AreaByWidth / static_cast<double>(text.Height);
    const CQuality widthQuality =
        hasWidthsOfText(table) ? descend(widthShare, 1 / 2., 7 / 3.) : descend(widthShare, 2 / 3., 8 / 3.);
    const CQuality textQuality = widthQuality * !getRunningTextQuality(table, text);

    const double density = text.AreaByCellArea / table.CellsCount;
    const CQuality densityQuality =
        table.IsSourceText
            ? descend(density, 1 / 2., 2.) * descend(density, 7 / 10., 85 / 100.)
            : descend(density, hasBlackGrid(table) ? 1 / 2. : 1 / 3., 8 / 5.) * descend(density, 1 / 2., 3 / 4.);
    const CSplitPointsLengths rows = table.GetInnerLengths(/*isVertical*/ false, SPT_Explicit);
    const CQuality ruling = CalculateAscendingQuality(rows.Typed, rows.Total / 2 - 1, rows.Total + 1);
    return (densityQuality | ruling) * (textQuality | (ruling | ruling));
}

}
