#include "Charts/Bars/BarChart.h"
#include "Conflicts/Rules/PageEvidence.h"
#include "Conflicts/Rules/Rules.h"
#include "Conflicts/Rules/ScreenshotEvidence.h"
#include "Conflicts/Rules/TableEvidence.h"
#include "Conflicts/Rules/TableHeadEvidence.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

// A window with a grid of controls looks much like a ruled table, and one with coloured panes like a bar chart.

namespace Velmora {

namespace {

// A button may be nothing but a cell: then the cell that it mostly lies in has its size.
bool isCell(const CTableCellsStructure& cells, const CSRect& button, int tolerance)
{
    const auto cell = std::ranges::find_if(cells,
        [&](const CTableCell& candidate) { return GetArea(candidate.GetRect() & button) > 3 * GetArea(button) / 4; });
    return cell != cells.end() && AreRectsClose(cell->GetRect(), button, tolerance);
}

bool hasButtonOutsideCells(const CTableStructure& table, const CScreenshotDocumentModelObject& screenshot)
{
    const int textHeight = table.GetTextHeight();
    const int tolerance = textHeight < 1 ? PointsToPixels(1, table.GetResolution()) : textHeight;
    return std::ranges::any_of(
        screenshot.GetButtons(), [&](const CSRect& button) { return !isCell(table.GetCells(), button, tolerance); });
}

// In the body of the table, more than one merged cell for every three that end where they should. Without boundaries of
// the direction there is no order either.
bool hasManyMergedCells(const CTableStructure& table, bool isVertical)
{
    const auto countInBody = [&](const CTableCells& cells) {
        return std::ranges::count_if(
            cells, [&](const CTableCell* cell) { return Contains(table.GetBodyRect(), cell->GetRect()); });
    };
    const auto& boundaries = table.GetGrid().GetInner(isVertical);
    long long mergedCount = 0, count = 0;
    for (const CTableSplitPoint* boundary : boundaries)
        mergedCount += countInBody(boundary->CrossingCells);
    for (const CTableCells& band : GetBands(table, isVertical))
        count += countInBody(band);
    return boundaries.empty() || 3 * mergedCount > count;
}

struct CWindowEvidence {
    bool HasHeader = false;
    bool IsConfirmed = false; // by the ground around it
};

CWindowEvidence findHeader(const CConflictContext& context, const CScreenshotDocumentModelObject& screenshot)
{
    const int height = screenshot.GetHeaderHeight();
    const bool isShortStrip = height > 0 && screenshot.GetHeader().IsStrip && screenshot.GetRect().Width() < 4 * height;
    const bool hasHeader = HasSureHeader(screenshot) || isShortStrip;
    return {hasHeader, hasHeader && HasOwnGround(context, screenshot)};
}

// Whether the table is only what a part of the window looks like.
bool isTableInWindow(const CConflictContext& context, const CSRect& table,
    const CScreenshotDocumentModelObject& screenshot, const CWindowEvidence& window)
{
    if (!Contains(screenshot.GetRect(), table))
        return false;
    if (HasOwnGround(context, screenshot) && ContainsMuchSmaller(screenshot.GetRect(), table))
        return true;
    if (window.IsConfirmed && table.top > screenshot.GetContentRect().top + screenshot.GetHeaderHeight())
        return true;
    const CSRect frame = screenshot.GetCalculatedRect();
    if (window.HasHeader && IsFramedBySeparators(context, frame) && !IsFramedBySeparators(context, table))
        return true;
    return HasSeparatorBeyondSide(context, table) && !HasSeparatorBeyondSide(context, frame);
}

// The texts of callouts around it are wider than axis labels.
bool hasWideInnerObjects(const CConflictContext& context, const CScreenshotDocumentModelObject& screenshot)
{
    CQuality quality = screenshot.GetFrameQuality();
    for (const auto& object : screenshot.GetInnerObjects())
        quality = quality *
                  CalculateAscendingQuality(object->GetRect().Width(), 4 * context.TextHeight, 7 * context.TextHeight);
    return !screenshot.GetInnerObjects().empty() && quality > 716;
}

bool isSolidBarChart(
    const CConflictContext& context, const CChart& chart, const CScreenshotDocumentModelObject& screenshot)
{
    const auto* const barChart = dynamic_cast<const CBarChart*>(&chart);
    if (barChart == nullptr || barChart->GetBars().Size() <= 4)
        return false;
    long long area = 0;
    for (const CSRect& bar : barChart->GetBars())
        area += GetArea(bar);
    const int width = barChart->GetBarWidth();
    return context.TextHeight / 2 < width && width < 4 * context.TextHeight &&
           area > GetArea(screenshot.GetRect()) / 4 && chart.GetQuality() > screenshot.GetQuality() * CQuality(614);
}

}

bool ResolveTableVsScreenshot(const CConflictContext& context, const CTableDocumentModelObject& table,
    const CScreenshotDocumentModelObject& screenshot)
{
    const CTableStructure& structure = *table.GetTable().Structure;
    if (hasButtonOutsideCells(structure, screenshot))
        return false;

    const bool hasRowRules = IsRuled(structure, /*isVertical*/ false);
    const bool hasColumnRules = IsRuled(structure, /*isVertical*/ true);
    const bool isSureTable =
        hasRowRules || hasColumnRules || (structure.GetModel() != TM_General && structure.GetModel() != TM_SingleLine);
    const CWindowEvidence window = findHeader(context, screenshot);
    const bool isHeadLikeHeader = IsTableHeadLikeHeader(context, table, screenshot);
    if (window.IsConfirmed && (isHeadLikeHeader || !isSureTable))
        return false;
    if (!window.IsConfirmed && isSureTable && !HasOwnGround(context, screenshot))
        return true;
    if (isTableInWindow(context, structure.GetRect(), screenshot, window))
        return false;
    const CQuality tableQuality = table.GetQuality(), screenshotQuality = screenshot.GetQuality();
    if (window.IsConfirmed && screenshot.GetXPicture() != nullptr &&
        !IsBelowSevenEighths(tableQuality, screenshotQuality))
        return false;

    if (hasRowRules && hasColumnRules && structure.GetCells().GetCellsCount() >= 8 && structure.GetRowsCount() > 2 &&
        structure.GetColumnsCount() > 2 && !HasManyEmptyCells(context, structure))
        return true;
    const bool isLikelyWindow = window.IsConfirmed || !screenshot.GetButtons().empty();
    if (isLikelyWindow && (isHeadLikeHeader || hasManyMergedCells(structure, /*isVertical*/ true) ||
                              hasManyMergedCells(structure, /*isVertical*/ false) ||
                              IsBelowSevenEighths(screenshotQuality, tableQuality)))
        return false;
    return (isSureTable && !isLikelyWindow) || tableQuality > screenshotQuality;
}

bool ResolveScreenshotVsChart(const CConflictContext& context, const CScreenshotDocumentModelObject& screenshot,
    const CChartDocumentModelObject& chart)
{
    const CSRect &screenshotRect = screenshot.GetRect(), &chartRect = chart.GetRect();
    const bool isConfirmed = screenshot.GetHeaderHeight() > 0 &&
                             (HasSureHeader(screenshot) || screenshot.GetHeader().IsStrip) &&
                             HasOwnGround(context, screenshot);
    if (isConfirmed && !screenshot.GetButtons().empty())
        return true;
    const bool hasCalloutInChart = std::ranges::any_of(
        screenshot.GetInnerObjects(), [&](const auto& object) { return Intersects(object->GetRect(), chartRect); });
    if (!IsMoreThanTwoAndHalfTimes(GetArea(chartRect), GetArea(screenshotRect)) && hasCalloutInChart &&
        hasWideInnerObjects(context, screenshot))
        return true;
    if (Contains(chartRect, screenshotRect) &&
        ((ContainsMuchSmaller(chartRect, screenshotRect) &&
             !IsBelowSevenEighths(screenshot.GetQuality(), chart.GetQuality())) ||
            isSolidBarChart(context, chart.GetChart(), screenshot)))
        return false;
    return isConfirmed || ContainsMuchSmaller(screenshotRect, chartRect) ||
           screenshot.GetQuality() > chart.GetQuality();
}

}
