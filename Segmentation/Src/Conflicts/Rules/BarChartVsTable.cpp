/*
 * Decides between a table and a bar chart that were found in the same place, where rules, frames
 * and axes may be the same lines read in two ways. One function looks for what a table can't
 * account for, such as graphics without text or axes beside the table; the other asks whether the
 * bars are merely rows or columns of cells. Each gathers its evidence into a quality and compares
 * it with a threshold. In the first the order of the steps matters, since a later factor weakens
 * all that was gathered before it, while evidence added after it isn't weakened.
 */
#include "Conflicts/Rules/BarChartVsTable.h"

#include "Conflicts/Rules/BarsInGrid.h"
#include "Conflicts/Rules/PageEvidence.h"
#include "Conflicts/Rules/TableEvidence.h"
#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

int getTextHeight(const CConflictContext& context, const CTableStructure& table)
{
    // -1 stands for a table without a text height of its own; the usual one of the lines serves
    // instead.
    return table.GetTextHeight() == -1 ? context.TextHeight : table.GetTextHeight();
}

// Where the bars are drawn: the frame, or what lies between the axes.
CSRect getPlotRect(const CBarChart& chart)
{
    if (chart.HasFrame())
        return chart.GetFrame().Box.Rect;
    const CChartAxes& axes = chart.GetAxes();
    // Each axis that is present cuts off its own side, and the other sides stay those of the
    // chart. Axes that meet leave an empty rectangle, which the caller has to expect.
    CSRect rect = chart.GetRect();
    if (axes[S_Left].IsPresent())
        rect.left = axes[S_Left].Rect.right;
    if (axes[S_Top].IsPresent())
        rect.top = axes[S_Top].Rect.bottom;
    if (axes[S_Right].IsPresent())
        rect.right = axes[S_Right].Rect.left;
    if (axes[S_Bottom].IsPresent())
        rect.bottom = axes[S_Bottom].Rect.top;
    return rect;
}

// What the cells hold of text in the rectangle, clipped to their cells.
CRegionPtr buildTextRegion(const CTableStructure& table, const CSRect& rect)
{
    Vtl::CArray<CSRect> texts;
    for (const CTableCell& cell : table.GetCells()) {
        CSRect text;
        for (const CLineFragment* line : cell.GetLineFragments()) {
            // Lines of the worst quality are left out. The others of a cell are joined into one
            // rectangle, so the white between them counts as text as well.
            if (line->GetTextQuality() > CQuality::WorstQuality)
                text |= line->GetRect();
        }
        texts.Add(text & cell.GetRect() & rect);
    }
    return CreateRegionFromSRects(texts);
}

// Filled with graphics, or with a colour of the source document.
bool isFilled(const CConflictContext& context, const Image::IRegion& graphics, const CSRect& bar)
{
    // More than 80 percent must be covered: of a bar of 100 pixels 81 are enough, 80 aren't.
    return 8 * GetArea(bar) < 10 * graphics.GetAreaInRect(bar) ||
           std::ranges::any_of(
               CollectObjectsInRect(*context.GetContent().VectorDrawings, bar), [&](const CVectorDrawing* drawing) {
                   const CSRect& own = drawing->GetRect();
                   // Measuring against the larger of the two areas keeps out a background that
                   // runs behind many bars. A drawing of 1000 pixels behind a bar of 100 gives 400
                   // > 3000 and fails.
                   return drawing->Color != 0xFFFFFF &&
                          4 * GetArea(own & bar) > 3 * std::max(GetArea(own), GetArea(bar));
               });
}

// The best if rules of the table run through the whole frame of the chart, in both directions.
CQuality rateRulesInFrame(const CTableStructure& table, const CSRect& frame)
{
    CQuality quality = CQuality::BestQuality;
    for (const bool isVertical : {false, true}) {
        const CSInterval along = GetExtentAlong(frame, isVertical);
        const auto runsThrough = [&](const CTableSplitPoint* record) {
            // Only the explicit length within the frame counts. In a frame 500 wide a horizontal
            // rule needs more than 400 pixels of it.
            return Intersects(record->SplitPoint->GetRect(), frame) &&
                   CalculateSplitPointLengthInRange(*record->SplitPoint, SPT_Explicit, along) > 8 * along.Length() / 10;
        };
        const auto count = std::ranges::count_if(table.GetGrid().GetWithBorders(isVertical), runsThrough);
        // As a product, many rules in one direction can't make up for missing ones in the other.
        quality = quality * CalculateAscendingQuality(static_cast<int>(count), 1, 4);
    }
    return quality;
}

// The frame is only a part of the table.
bool isFrameInsideTable(const CConflictContext& context, const CTableStructure& table, const CBarChart& chart)
{
    const int margin = context.GetPixels(1);
    const CSRect& frame = chart.GetFrame().Box.Rect;
    // The margin is used both ways, so a frame that coincides with the table's outline but for a
    // pixel or so of noise isn't taken as a part.
    return chart.HasFrame() && Contains(Inflated(table.GetRect(), margin, margin), frame) &&
           !Contains(Inflated(frame, margin, margin), table.GetRect());
}

// Where no line is drawn, the axis is the white between the bars and their labels. If it lies beside the table, the
// table has left the labels out.
bool isBesideTable(const CConflictContext& context, const CTableStructure& table, const CChartAxis& axis)
{
    const CSInterval across = GetExtentAcross(axis.Rect, axis.IsVertical);
    // An axis 40 wide that shares 10 with the table sticks out by 30, which is enough at a text
    // height of 20.
    return across.Length() - GetOverlap(across, GetExtentAcross(table.GetRect(), axis.IsVertical)) > context.TextHeight;
}

// The best if all boundaries and nearly all of the table's outline are drawn.
CQuality rateRules(const CTableStructure& table)
{
    const CTableGridStructure& grid = table.GetGrid();
    int outline = 0;
    for (const TSide side : AllSides) {
        if (grid.GetBorder(side) == nullptr)
            return CQuality::WorstQuality;
        outline += CalculateSplitPointLength(*grid.GetBorder(side)->SplitPoint, SPT_Explicit);
    }
    // The limit is 90 percent of the perimeter. For a table of 300 x 200 more than 900 of the 1000
    // pixels must be drawn.
    if (10 * outline <= 18 * (table.GetRect().Width() + table.GetRect().Height()))
        return CQuality::WorstQuality;
    const CSplitPointsLengths rows = CalculateInnerLengths(grid, /*isVertical*/ false, SPT_Explicit);
    const CSplitPointsLengths columns = CalculateInnerLengths(grid, /*isVertical*/ true, SPT_Explicit);
    const int total = rows.Total + columns.Total; // 0: there is a single cell
    return CalculateAscendingQuality(10 * (rows.Typed + columns.Typed), 8 * total, 10 * total);
}

}

bool IsBarChartStrongerThanTable(const CConflictContext& context, const CTableStructure& table, const CBarChart& chart)
{
    const CSRect plot = getPlotRect(chart);
    if (plot.IsEmpty())
        return false;
    const int barsCount = chart.GetBars().Size();

    const CRegionPtr text = buildTextRegion(table, plot), graphics = BuildGraphicsRegion(context, plot);
    // Letters are graphics as well, so without this step a table full of text would look like a
    // plot full of bars.
    graphics->Subtract(*text);
    const long long plotArea = GetArea(plot);
    long long cellsArea = 0;
    // The cells are clipped to the plot as the text is, so that the two areas can be compared
    // below.
    for (const CTableCell& cell : table.GetCells())
        cellsArea += GetArea(cell.GetRect() & plot);

    // The bars aren't simply columns of cells.
    CQuality quality = CalculateDescendingQuality(CountBarsWithLongRules(context, table, chart), 1, barsCount / 2) *
                       CalculateDescendingQuality(CountBarsAtBorder(table, chart, getTextHeight(context, table)),
                           barsCount / 5, barsCount / 3);
    if (chart.HasFrame())
        quality = quality * !rateRulesInFrame(table, chart.GetFrame().Box.Rect);
    // Graphics can make up for doubts about the bars, but text then lowers the whole. In a plot of
    // 90000 pixels the graphics count from 9000 and fully from 30000.
    quality = (quality | CalculateAscendingQuality(graphics->GetArea(), plotArea / 10, plotArea / 3)) *
              CalculateDescendingQuality(text->GetArea(), cellsArea / 10, cellsArea / 3);

    // The table's rules are those of the chart: its frame and its grid.
    const CChartAxes& axes = chart.GetAxes();
    const bool isFullyRuled = table.IsFullyRuled(), isFrameInside = isFrameInsideTable(context, table, chart);
    CQuality rulesBeyond = CQuality::BestQuality, rulesBeside = CQuality::BestQuality;
    for (const TSide side : AllSides) {
        if (!axes[side].IsPresent())
            continue;
        // The axis with the weakest rules beyond it decides, while rulesBeside falls with each
        // axis that has few rules beside it.
        rulesBeyond = std::min(rulesBeyond, RateRulesBeyondAxis(context, table, axes[side]));
        rulesBeside = rulesBeside *
                      RateRulesBesideAxis(context, table, axes[side], /*withBorders*/ !isFrameInside || !isFullyRuled);
    }
    // Without a frame the chart depends on its axes. If there are none either, rulesBeyond is
    // still at its best, and its negation takes away all the quality gathered so far.
    if (!chart.HasFrame())
        quality = quality * (!rulesBeyond * CQuality(isFullyRuled ? 716 : 921));
    // A fully ruled table may account for such a frame with its own rules, so the frame then adds
    // less.
    if (isFrameInside)
        quality = quality | CQuality(isFullyRuled ? 204 : 512);
    // The limit grows with the axes: it is 2 * 1024 / 12 = 170 for one and 256 for two.
    quality = quality | CalculateDescendingQuality(rulesBeside.Value(), 0, (axes.CountAxes() + 1) * 1024 / 12);

    CQuality axisQuality(204);
    if (chart.HasFrame()) {
        const auto filledCount = std::ranges::count_if(
            chart.GetBars(), [&](const CSRect& bar) { return isFilled(context, *graphics, bar); });
        // Filled bars help only if they are also wide enough, as the two are multiplied. Of 10
        // bars more than 6 must be filled to count, and 9 count fully.
        axisQuality = axisQuality |
                      CalculateAscendingQuality(10LL * filledCount, 6LL * barsCount, 9LL * barsCount) *
                          CalculateAscendingQuality(chart.GetBarWidth(), context.TextHeight / 3, context.TextHeight);
    }
    for (const TSide side : AllSides) {
        // Each axis beside the table adds its share, so two weigh more than one.
        if (axes[side].IsPresent() && isBesideTable(context, table, axes[side]))
            quality = quality | axisQuality;
    }
    return quality > 682;
}

bool DoesTableExplainBarChart(const CConflictContext& context, const CTableStructure& table, const CBarChart& chart)
{
    const int margin = context.TextHeight;
    const CSRect& tableRect = table.GetRect();
    const CSRect surroundings = Inflated(tableRect, margin, margin);
    // This count, not that of all bars, is the measure for the limits below. An empty bar is
    // included wherever it lies.
    const int count = static_cast<int>(std::ranges::count_if(
        chart.GetBars(), [&](const CSRect& bar) { return bar.IsEmpty() || Contains(surroundings, bar); }));
    if (count == 0)
        return false;

    CSRect bars;
    const bool isVertical = chart.IsHorizontal(); // that they follow each other from top to bottom
    // What is left of the table's extent when the bars are taken off. In a table 400 high, five
    // bars of 60 leave 100.
    int whiteLength = GetExtentAlong(tableRect, isVertical).Length();
    for (const CSRect& bar : chart.GetBars()) {
        bars |= bar;
        whiteLength -= GetOverlap(GetExtentAlong(bar, isVertical), GetExtentAlong(tableRect, isVertical));
    }

    // The text around the bars stands in cells that lie within them, or all borders and boundaries are ruled.
    const long long textAround = GetTextCellsArea(context, table, Inflated(bars, margin, margin));
    // The check for 0 keeps the ratio from being asked without any text. If cells of 2000 pixels
    // lie around and 1800 of them within the bars, the ratio is 0.9.
    const CQuality text =
        textAround == 0 ? CQuality::WorstQuality : QualityOfRatio(GetTextCellsArea(context, table, bars), textAround);
    const CQuality rules = rateRules(table);

    const int textHeight = getTextHeight(context, table);
    const CQuality cells =
        CalculateAscendingQuality(CountBarsBetweenBoundaries(context, table, chart), count / 2, count);
    // Bars with long rules count half. With 6 bars, 4 at a border and 3 with long rules give 4 + 1
    // = 5, between the limits 4 and 6.
    const CQuality columns = CalculateAscendingQuality(
        CountBarsAtBorder(table, chart, textHeight) + CountBarsWithLongRules(context, table, chart) / 2, 3 * count / 4,
        count);
    // The white matters only for a single bar, which is weak evidence by itself. With more bars
    // the second term is already the best.
    const CQuality place = CalculateAscendingQuality(whiteLength, textHeight / 4, textHeight / 2) |
                           CQuality(count == 1 ? 682 : CQuality::BestQuality.Value());
    // Either text in the bars or a fully drawn grid will do, but the other three must all hold,
    // since one low factor pulls the product down.
    return std::max(text, rules) * cells * columns * place > 716;
}

}
