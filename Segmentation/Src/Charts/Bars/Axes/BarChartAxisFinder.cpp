/*
 * Finds the missing axes of a bar chart, side by side. Each side gets a list of hypotheses, from
 * lines in a first pass and from white gaps in a second; findAxis looks for the scale of each,
 * rates the two together and keeps the best if it is good enough. Where to search follows from the
 * base line and the direction in which the bars grow. A side settled in the first pass is skipped
 * in the second, so a gap can't displace a line. The title is looked for last, and for the winner
 * alone.
 */
#include "Charts/Bars/Axes/BarChartAxisFinder.h"

#include "Charts/Bars/Axes/AxisQuality.h"
#include "Charts/Bars/Axes/AxisScale.h"
#include "Charts/Bars/Axes/AxisTitle.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Histogram.h"

// The axis of values runs along the bars on either side of them. The names of the bars stand along their base line; on
// the opposite side there can only be a frame. Drawn lines are tried on all sides before any gap is.

namespace Velmora {

namespace {

using CHypotheses = Vtl::CArray<CAxisHypothesis>;

bool isValueSide(const CBarChart& chart, TSide side)
{
    // Left and right for upright bars, top and bottom for lying ones.
    return IsVerticalSide(side) != chart.IsHorizontal();
}

// Where bars end, for most of them.
bool isFarSide(const CBarChart& chart, TSide side)
{
    return !isValueSide(chart, side) && IsStartSide(side) != chart.GrowsForward();
}

// Where the line or gap must lie, or at least its end at the base line.
CSRect getSearchArea(const CAxisSearch& search, TSide side)
{
    const CChartsArea& area = search.Area;
    const CBarChart& chart = search.Chart;
    const bool isVerticalBar = !chart.IsHorizontal(), isValue = isValueSide(chart, side);
    const CSRect& body = chart.HasFrame() ? chart.GetFrame().Box.Rect : search.BarsRect;

    const int point = area.GetPixels(1), depth = area.GetPixels(18), base = chart.GetBaseLine();
    // The value axis goes from the base line the way the bars grow; the axis that carries the bars
    // lies behind the base line. For bars that grow to the right from 100, with a depth of 50,
    // that is 100 to 150 for the first and 50 to 100 for the second.
    const CSInterval atBase =
        isValue != chart.GrowsForward() ? CSInterval(base - depth, base) : CSInterval(base, base + depth);
    CSInterval besideBars = GetExtentAcross(body, isVerticalBar);
    if (isValue) {
        const int edge = GetSideCoordinate(body, side);
        int reach;
        if (chart.HasFrame()) {
            reach = isVerticalBar ? area.GetPixels(7) : 2 * area.TextHeight;
        } else {
            // If the chart extends beyond its bars on this side, that distance is added to the
            // reach. With the bars' left edge at 200, the chart's at 170, bars 30 wide and a text
            // height of 12, the reach is 96 + 30 = 126, so the search covers 74 to 200.
            const int toChart = GetSideCoordinate(chart.GetRect(), side) - edge;
            reach = std::min(5 * chart.GetBarWidth(), 8 * area.TextHeight) +
                    std::max(IsStartSide(side) ? -toChart : toChart, 0);
        }
        besideBars = GetOuterInterval(side, edge, reach);
    }
    return Inflated(MakeRect(atBase, besideBars, isVerticalBar), point, point) & area.Rect;
}

CHypotheses findLines(const CAxisSearch& search, TSide side)
{
    const bool isVertical = IsVerticalSide(side), isValue = isValueSide(search.Chart, side);
    CHypotheses lines;
    const auto addLine = [&](CSInterval along, CSInterval across) {
        lines.Add({.Side = side, .IsValueAxis = isValue, .HasLine = true, .Along = along, .Across = across});
    };
    // On the far side no separators are collected, which leaves the frame as the one source of a
    // line there.
    if (!isFarSide(search.Chart, side)) {
        for (const CSeparatorVariant line : CollectSeparatorVariantsInRect(
                 search.Area.GetContent(), getSearchArea(search, side), isVertical, SK_Black | SK_Gradient)) {
            const CSRect& rect = line.GetRect();
            // A value axis stands clear of the bars, while the base line may touch them. The
            // extent along is united with that of the bars, so that labels are sought beside all
            // of them even if the line is shorter.
            if (!isValue || !Intersects(rect, search.BarsRect))
                addLine(GetExtentAlong(rect | search.BarsRect, isVertical), GetExtentAcross(rect, isVertical));
        }
    }
    const CSRect& frameSide = search.Chart.GetFrame().Box.Sides[side].Rect;
    if (search.Chart.HasFrame() && !frameSide.IsEmpty())
        addLine(GetExtentAlong(frameSide, isVertical), GetExtentAcross(frameSide, isVertical));
    return lines;
}

CHypotheses findGaps(const CAxisSearch& search, TSide side)
{
    const bool isVertical = IsVerticalSide(side), isValue = isValueSide(search.Chart, side);
    if (isFarSide(search.Chart, side))
        return {};
    const CSRect place = getSearchArea(search, side);
    const CPageContent& content = search.Area.GetContent();
    const int minSize = search.Area.GetPixels(search.GetMinSizeFactor());

    CIntervals obstacles;
    for (const CWordFragment* word : CollectObjectsInRect(*content.WordFragments, place)) {
        // Specks are left out, since they would split a gap or close it.
        if (std::min(word->GetRect().Width(), word->GetRect().Height()) >= minSize)
            obstacles.Add(GetExtentAcross(word->GetRect(), isVertical));
    }
    for (const bool isVerticalRule : {false, true}) {
        for (const CSeparatorVariant rule :
            CollectSeparatorVariantsInRect(content, place, isVerticalRule, SK_Black | SK_Gradient))
            obstacles.Add(GetExtentAcross(rule.GetRect(), isVertical));
    }
    CHypotheses gaps;
    if (obstacles.empty())
        return gaps;
    // Behind the last obstacle there may be anything.
    const CSInterval range = GetExtentAcross(place, isVertical);
    // All obstacles are projected onto the direction across the axis, and what none of them covers
    // is a gap. Runs count from the start of the range: if that is 74, a run from 20 to 32 is a
    // gap from 94 to 106.
    CProfileBuilder profile(range);
    for (const CSInterval obstacle : obstacles)
        profile.Add(obstacle);
    const Vtl::CArray<int> counts = profile.Build();
    for (const CSInterval gap : HistogramFindZeroRuns(counts, 0, counts.Size())) {
        // A run that touches the end of the range is dropped, one at its start is kept. Along
        // stays empty here, until findAxis takes it from the scale.
        if (gap.end < counts.Size() && (!isValue || gap.Length() <= 4 * search.Area.TextHeight))
            gaps.Add(
                {.Side = side, .IsValueAxis = isValue, .Across = {range.start + gap.start, range.start + gap.end}});
    }
    return gaps;
}

// Whether another row of labels stands between the scale and the chart.
bool hasScaleNearerToChart(const CHypotheses& axes, const CAxisHypothesis& chosen)
{
    // The chosen hypothesis is in the list too, but can't match itself. The caller asks this for
    // the value axis of lying bars, so a side that isn't the top is the bottom.
    const CSRect& scale = chosen.ScaleText.Rect;
    return std::ranges::any_of(axes, [&](const CAxisHypothesis& other) {
        const CSRect& rect = other.ScaleText.Rect;
        return chosen.Side == S_Top ? rect.top > scale.bottom : rect.bottom < scale.top;
    });
}

CChartAxis findAxis(const CAxisSearch& search, CHypotheses hypotheses)
{
    constexpr CQuality minQuality(409);
    const CAxisHypothesis* best = nullptr;
    CQuality bestQuality = CQuality::WorstQuality;
    for (CAxisHypothesis& axis : hypotheses)
        axis.ScaleText = FindAxisScale(search, axis);
    std::erase_if(hypotheses, [](const CAxisHypothesis& axis) { return axis.ScaleText.Rect.IsEmpty(); });
    for (CAxisHypothesis& axis : hypotheses) {
        // The rating needs the extent of the gap, which is that of its labels; a line keeps its
        // own.
        if (!axis.HasLine)
            axis.Along = GetExtentAlong(axis.ScaleText.Rect, axis.IsVertical());
        const CQuality quality = CalculateAxisQuality(search, axis);
        if (quality > bestQuality) {
            // The pointer stays valid because nothing is added or erased after this loop begins.
            // Of equal hypotheses the first wins.
            best = &axis;
            bestQuality = quality;
        }
    }
    // The quality must be tested first, as best is null when nothing was rated above the worst. A
    // nearer row of labels leaves the side without an axis; the nearer one doesn't take its place.
    if (bestQuality < minQuality ||
        (search.Chart.IsHorizontal() && best->IsValueAxis && hasScaleNearerToChart(hypotheses, *best)))
        return {};
    return {.Rect = best->GetRect(),
        .IsVertical = best->IsVertical(),
        .HasLine = best->HasLine,
        .ScaleText = best->ScaleText,
        .LabelText = FindAxisTitle(search, *best)};
}

}

CChartAxes FindBarChartAxes(const CChartsArea& area, const CBarChart& chart)
{
    CChartAxes axes;
    const CAxisSearch search(area, chart);
    if (chart.GetBars().empty())
        return axes;
    for (const auto findHypotheses : {findLines, findGaps}) {
        for (const TSide side : AllSides) {
            // Axes that the chart already has are not returned either: the result holds the new
            // ones alone.
            if (chart.GetAxes()[side].IsPresent() || axes[side].IsPresent())
                continue;
            const CChartAxis axis = findAxis(search, findHypotheses(search, side));
            if (axis.IsPresent())
                axes.SetAxis(side, axis);
        }
    }
    return axes;
}

}
