#include "TableGrid/GridMeasures.h"
#include "TableStructures/Quality/StructureAspects.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Statistics.h"

namespace Velmora::StructureAspects {

namespace {

// Bounds of a ramp.
struct CRamp {
    int Low, High;
};

CQuality descend(double value, double low, double high)
{
    return CQuality(static_cast<int>(1024 * std::clamp((high - value) / (high - low), 0.0, 1.0)));
}
CQuality ascend(double value, double low, double high)
{
    return CQuality(static_cast<int>(1024 * std::clamp((value - low) / (high - low), 0.0, 1.0)));
}

// How much of the inner boundaries is drawn. It excuses text that doesn't keep to its cells.
CQuality getRulingOfRows(const CJudgedTable& table)
{
    const int fullLength = table.GetGrid().GetHorizontal().Size() * table.Rect.Width();
    const int length = table.GetInnerLengths(/*isVertical*/ false, SPT_Explicit).Typed;
    return CalculateAscendingQuality(length, fullLength / 2 - 1, fullLength);
}
CQuality getRulingOfColumns(const CJudgedTable& table)
{
    const CSplitPointsLengths lengths = table.GetInnerLengths(/*isVertical*/ true, SPT_Explicit);
    return CalculateAscendingQuality(lengths.Typed, lengths.Total / 2 - 1, 2 * lengths.Total);
}

// The white columns through the text of a cell that part it into dense ones, as another column boundary would.
int countGapsInText(const CTableCell& cell, const CJudgedTable& table)
{
    // Fewer lines never rise above the threshold.
    if (cell.GetLineFragments().Size() < 4 || cell.GetRect().IsEmpty())
        return 0;
    CProfileBuilder builder(GetColumns(cell.GetRect()));
    for (const CLineFragment* line : cell.GetLineFragments()) {
        if (table.IsTextLine(*line))
            builder.Add(GetColumns(line->GetRect()));
    }
    const Vtl::CArray<int> profile = builder.Build();
    const auto getMaximum = [&](CSInterval run) { return profile[HistogramFindMaximum(profile, run.start, run.end)]; };
    const int threshold = 2 * getMaximum({0, profile.Size()}) / 3 + 1;
    const CIntervals runs = HistogramFindRunsAbove(profile, 0, profile.Size(), threshold);

    const int textHeight = table.Structure.GetTextHeight();
    const int minRunLength = table.IsSpecialLanguage ? 0 : 2 * textHeight;
    int count = 0;
    for (int i = runs.Size() - 1; i > 0; --i) {
        const CSInterval run = runs[i], previous = runs[i - 1];
        if (previous.Length() < minRunLength)
            return 0;
        if (previous.end <= textHeight)
            break;
        if (run.start - previous.end > textHeight / 2) {
            const int minimum = profile[HistogramFindMinimum(profile, previous.end, run.start)];
            count += threshold + 2 * minimum <= std::min(getMaximum(run), getMaximum(previous));
        }
    }
    return count;
}

// How little the text sticks out of the cell over its inner sides.
CQuality getOverhangQuality(const CTableCell& cell, const CSRect& text, const CJudgedTable& table)
{
    const int kernelHeight = table.KernelHeight;
    const int textHeight = std::max(table.Structure.GetTextHeight(), 1);
    const bool useKernel = table.IsTextTypeTwo && kernelHeight != -1;
    const CRamp horizontal = useKernel ? CRamp{kernelHeight / 5, 2 * kernelHeight + 1} : CRamp{0, textHeight / 8 + 1};
    const CRamp vertical = useKernel ? CRamp{kernelHeight / 16 + 1, kernelHeight + 1} : CRamp{1, textHeight / 3 + 1};

    const CSRect bounds = GetRectWithSeparators(cell, /*withDashes*/ true);
    CQuality quality = CQuality::BestQuality;
    for (const TSide side : {S_Left, S_Right, S_Top, S_Bottom}) {
        if (cell.IsAtBorder(side))
            continue;
        const int distance = GetSideCoordinate(text, side) - GetSideCoordinate(bounds, side);
        const CRamp& ramp = IsVerticalSide(side) ? horizontal : vertical;
        quality = quality * CalculateDescendingQuality(
                                side == S_Left || side == S_Top ? -distance : distance, ramp.Low, ramp.High);
    }
    return quality;
}

bool isMostlyInverted(const CLineFragments& lines)
{
    long long weights[2] = {}; // by IsInverted
    for (const auto& line : lines)
        weights[line->IsInverted] +=
            InterpolateByQuality(0, static_cast<int>(GetArea(line->GetRect())), line->GetTextQuality());
    return weights[true] > 10 * weights[false];
}

}

CQuality CellsText(const CJudgedTable& table)
{
    const CQuality filling = table.GetFilledCellsQuality();
    CQuality unity = CQuality::BestQuality, fit = CQuality::BestQuality;
    for (const CTableCell& cell : table.GetCells()) {
        if (!table.MayHoldText(cell.GetOccupiedRect()))
            continue;
        if (const int gapsCount = countGapsInText(cell, table); gapsCount > 0) {
            const bool isWholeEndRow = table.IsFromSideToSide(cell, /*isVertical*/ false) &&
                                       (cell.IsAtBorder(S_Top) || cell.IsAtBorder(S_Bottom));
            unity = unity * CQuality(896);
            if (gapsCount > 1 || isWholeEndRow)
                unity = unity * CQuality(IsBetweenRules(cell, false) && IsBetweenRules(cell, true) ? 896 : 768);
        }
        const CSRect text = table.GetTextRect(cell);
        if (table.MayHoldText(text) && !Contains(cell.GetRect(), text))
            fit = fit * (getOverhangQuality(cell, text, table) | filling);
    }
    if (table.Params.AllowTallCells)
        return unity;

    const CQuality rowsRuling = getRulingOfRows(table);
    const CQuality inversion = isMostlyInverted(*table.Structure.GetLines())
                                   ? CalculateAscendingQuality(table.RowsCount - 1, 0, 5)
                                   : CQuality::BestQuality;
    return (fit | inversion * (rowsRuling * rowsRuling) | getRulingOfColumns(table)) * unity;
}

CQuality TooWideText(const CJudgedTable& table)
{
    const int count = table.CellsCount;
    const CQuality softening(1024 - 1024 / count);
    const bool hasDrawnColumns = table.Structure.IsFullyRuled() || table.GetGrid().HasRuledBorders();
    CQuality quality = CQuality::BestQuality;
    for (const CTableCell& cell : table.GetCells()) {
        const CSRect& contents = cell.GetOccupiedRect();
        if (!table.MayHoldText(contents) || table.GetModel() == TM_KeyValue)
            continue;
        const bool hasRulesAtSides = IsBetweenRules(cell, true), hasRulesAboveAndBelow = IsBetweenRules(cell, false);
        const CRamp ratio = hasDrawnColumns || hasRulesAtSides ? CRamp{24, 32 * count}
                            : hasRulesAboveAndBelow            ? CRamp{16, 20 * count}
                            : table.Params.IsSelectionVariant  ? CRamp{10, 16 * count}
                                                               : CRamp{8, 16 * count};
        const auto getQuality = [&](const CRamp& ramp) {
            const int height = contents.Height();
            return CalculateDescendingQuality(contents.Width(), ramp.Low * height, ramp.High * height);
        };
        quality = quality * getQuality(ratio);
        if (!hasRulesAtSides && !hasRulesAboveAndBelow)
            quality = quality * (softening | getQuality({16, 20}));
    }
    return quality | getRulingOfRows(table) | getRulingOfColumns(table);
}

// Running text fills its cells, in lines of even length, and columns of even width.

namespace {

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

CColumnsQualities judgeColumns(const CJudgedTable& table, const CRamp& lineWidth)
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
        width = width * CalculateAscendingQuality(Vtl::RoundDiv(area, height), lineWidth.Low, lineWidth.High);
        extents.Add(bounds.Width());
    }
    if (extents.Size() < 2)
        return {};
    Vtl::QuickSort(extents);
    const int widest = extents.back();
    // The narrowest of those that are wide enough, unless that is only one.
    const auto firstWide = std::ranges::upper_bound(extents, lineWidth.High);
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
    const CRamp lineWidth{4 * table.TextHeight, 8 * table.TextHeight};
    const auto judgeWidth = [&](long long width) {
        return CalculateAscendingQuality(width, lineWidth.Low, lineWidth.High);
    };
    const CColumnsQualities columns = judgeColumns(table, lineWidth);
    CQuality quality = ascend(text.AreaByWidth / static_cast<double>(text.Height), 1 / 2., 2 / 3.) *
                       judgeWidth(Vtl::RoundDiv(text.Area, text.Height)) *
                       ascend(text.AreaByCellArea / text.Count, 1 / 3., 1 / 2.) * (columns.Width | CQuality(614)) *
                       (columns.Evenness | CQuality(682));
    if (table.GetModel() == TM_KeyValue)
        quality = quality * CQuality(256);
    const CSplitPointsLengths lengths = table.GetInnerLengths(/*isVertical*/ true, SPT_Explicit);
    if (lengths.Typed > 2 * lengths.Total / 3)
        quality = quality * judgeWidth(getUsualClearColumnWidth(table));
    return quality;
}

// Whether all columns are about as wide, or the first of two is much narrower than the other, like the numbers of a list.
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
        const CSplitPointsLengths lengths = table.GetInnerLengths(isVertical, SPT_BlackSeparator);
        return 5 * lengths.Typed > 4 * lengths.Total;
    };
    return HasBordersOfType(table.Structure, SPT_BlackSeparator) && (areBlack(true) || areBlack(false));
}

}

CQuality TextCovering(const CJudgedTable& table)
{
    if (table.Structure.IsFullyRuled())
        return CQuality::BestQuality;
    Vtl::CheckInternal(table.Structure.GetTextHeight() != -1);
    const CTextStatistics text = measureText(table);
    if (text.Count == 0)
        return CQuality::BestQuality;

    const double widthShare = text.AreaByWidth / static_cast<double>(text.Height);
    const CQuality widthQuality =
        hasWidthsOfText(table) ? descend(widthShare, 1 / 2., 7 / 3.) : descend(widthShare, 2 / 3., 8 / 3.);
    const CQuality textQuality = widthQuality * CQuality(1024 - getRunningTextQuality(table, text).Value());

    const double density = text.AreaByCellArea / table.CellsCount;
    const CQuality densityQuality =
        table.IsTextTypeTwo
            ? descend(density, 1 / 2., 2.) * descend(density, 7 / 10., 85 / 100.)
            : descend(density, hasBlackGrid(table) ? 1 / 2. : 1 / 3., 8 / 5.) * descend(density, 1 / 2., 3 / 4.);
    const CSplitPointsLengths rows = table.GetInnerLengths(/*isVertical*/ false, SPT_Explicit);
    const CQuality ruling = CalculateAscendingQuality(rows.Typed, rows.Total / 2 - 1, rows.Total + 1);
    return (densityQuality | ruling) * (textQuality | (ruling | ruling));
}

CQuality ColumnsOfBullets(const CJudgedTable& table)
{
    const CLineFragments& lines = *table.Structure.GetLines();
    if (CTableModels{TM_ExplicitSeparators, TM_KeyValue}.Has(table.GetModel()) || lines.IsEmpty())
        return CQuality::BestQuality;
    CProfileBuilder builder(GetColumns(lines.GetMapBody().GetObjectsRect()));
    for (const auto& line : lines) {
        for (const auto& word : line->GetWordFragments()) {
            if (IsFilledSquareMark(*word, table.Structure.GetTextHeight()))
                builder.Add(GetColumns(word->GetRect()));
        }
    }
    return std::ranges::max(builder.Build()) < table.RowsCount
               ? CQuality::BestQuality
               : QualityOfRatio(table.ColumnsCount, table.ColumnsCount + 1);
}

}
