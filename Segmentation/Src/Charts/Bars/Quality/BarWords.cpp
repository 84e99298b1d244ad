/*
 * Rates how surely a rectangle that is held as a word belongs to the drawing. In flat charts a
 * word on a bar is accepted at once, and any other is rated by its place; in perspective the
 * better of two ratings counts. The place is judged by the base line, thickness, nearness to the
 * bars and rules that hint at bars not found. Only the word's rectangle is used, never its
 * letters.
 */
#include "Charts/Bars/Quality/BarChartQuality.h"
#include "Charts/Bars/Quality/JudgedBarChart.h"
#include "Toolset/Src/Geometry/Intervals.h"

// Bars, pieces of them and several of them together may be held as words. In a chart that is drawn completely such
// words are no sign of text.

namespace Velmora {

namespace {

CQuality rateAsBarInPerspective(const CJudgedBarChart& chart, const CSRect& word)
{
    const auto& sides = chart.Chart.GetFrame().Box.Sides;
    const CSRect around = Inflated(word, chart.TextHeight / 5, chart.TextHeight / 5);
    const CSRect &left = sides[S_Left].Rect, &top = sides[S_Top].Rect;
    // In perspective the left and top sides of the frame may stand apart. A word that spans the
    // corner between them is the slanted wall there.
    const bool isWallOfFrame =
        around.left <= left.left && around.right >= top.left && around.top <= top.top && around.bottom >= left.top;
    if (isWallOfFrame || std::ranges::any_of(chart.Bars, [&](const CSRect& bar) { return Contains(word, bar); }))
        return CQuality::BestQuality;
    int covered = 0;
    for (const CSRect& bar : chart.Bars) {
        if (Intersects(bar, word))
            covered += GetHorzOverlap(bar, word);
    }
    // Bars may overlap, so their sum is limited to the word: 30 and 25 on a word 50 wide count as
    // 50.
    return chart.RateCoverage(word) | QualityOfRatio(std::min(covered, word.Width()), word.Width());
}

bool isOnBar(const CJudgedBarChart& chart, const CSRect& word)
{
    const int height = chart.TextHeight;
    const CSInterval thickness = chart.GetThickness(word);
    // For a chart from raster, touching any bar is enough.
    if (chart.Chart.IsFromRaster)
        return std::ranges::any_of(chart.Bars, [&](const CSRect& bar) { return Intersects(bar, word); });
    // Too thick for a piece of one bar: with a text height of 20 and bars of 30, this begins above
    // 36.
    if (thickness.Length() > height / 4 + chart.BarWidth + 1)
        return false;
    return std::ranges::any_of(chart.Bars, [&](const CSRect& bar) {
        const CSInterval sides = chart.GetThickness(bar);
        const CSRect around = InflatedAlong(bar, chart.IsVertical, height / 6 + 1, 1);
        const int tolerance = height / 16 + 1;
        // Either the word lies in the slightly widened bar, or both its edges match the bar's and
        // it reaches the bar lengthwise. The second case takes in words that are longer than the
        // bar.
        return Contains(around, word) || (std::abs(thickness.start - sides.start) <= tolerance &&
                                             std::abs(thickness.end - sides.end) <= tolerance &&
                                             Intersects(chart.GetLength(around), chart.GetLength(word)));
    });
}

// Whether the end that is nearer to the base line lies on it.
CQuality rateBaseEdge(const CJudgedBarChart& chart, const CSRect& word, int tolerance)
{
    const CSInterval length = chart.GetLength(word);
    const int base = chart.BaseLine;
    // Falling short of the line costs more than crossing it. With the base at 200 and a tolerance
    // of 13, a word that ends there is rated up from 187 to 199 and down only from 213 to 226.
    return std::abs(length.start - base) >= std::abs(length.end - base)
               ? CalculateAscendingQuality(length.end, base - tolerance, base - 1) *
                     CalculateDescendingQuality(length.end, base + tolerance, base + 2 * tolerance)
               : CalculateAscendingQuality(length.start, base - 2 * tolerance, base - tolerance) *
                     CalculateDescendingQuality(length.start, base + 1, base + tolerance);
}

// Whether it is as thick as a bar, or several bars wide.
CQuality rateThickness(const CJudgedBarChart& chart, const CSRect& word, int tolerance)
{
    const CSInterval thickness = chart.GetThickness(word);
    const int barsCount = chart.Bars.Size();
    const int spanned = static_cast<int>(std::ranges::count_if(chart.Bars, [&](const CSRect& bar) {
        const CSInterval sides = chart.GetThickness(bar);
        return thickness.start <= sides.start + tolerance && thickness.end >= sides.end - tolerance &&
               Intersects(chart.GetLength(bar), chart.GetLength(word));
    }));
    // No bar lies within the word, so it can only be a bar of its own and must be about as thick
    // as the others.
    if (spanned == 0)
        return CalculateDescendingQuality(std::abs(chart.BarWidth - thickness.Length()), tolerance, 2 * tolerance + 1);
    // A single spanned bar gives 682 at most. With 10 bars the rating falls between 4 and 11
    // spanned, since a word across nearly all of them says little.
    return CQuality(spanned == 1 ? 682 : 1024) * CalculateDescendingQuality(spanned, barsCount / 2 - 1, barsCount + 1);
}

// Whether it is a row of bars that weren't found: rules in it are their sides.
CQuality rateAsOtherBars(const CJudgedBarChart& chart, const CSRect& word)
{
    const CChartAxes& axes = chart.Chart.GetAxes();
    const bool hasFrame = chart.Chart.HasFrame();
    const int thickness = chart.GetThickness(word).Length();
    const CSRect inner = hasFrame ? chart.Chart.GetFrame().Box.Rect : axes.GetBoundingRect();
    // Such a row needs a frame or both axes around it, must be thicker than two bars, keep to the
    // length of the known bars and not touch them.
    if ((!hasFrame && !(axes.HasHorzAxis() && axes.HasVertAxis())) || thickness <= 2 * chart.BarWidth ||
        !Contains(chart.GetLength(chart.BarsRect), chart.GetLength(word)) || Intersects(word, chart.BarsRect) ||
        !Contains(inner, word))
        return CQuality::WorstQuality;
    CIntervals sides;
    for (const CSeparatorVariant rule :
        CollectSeparatorVariantsInRect(chart.Area.GetContent(), word, chart.IsVertical, SK_Visible))
        sides.Add(chart.GetThickness(rule.GetRect()));
    // United, so that a side in several pieces counts once.
    IntervalsSortAndUniteClose(sides, 0);
    // A word 100 thick with bars of 20 should show 6 sides, and the rating rises from 6 to 9.
    const int expected = thickness / chart.BarWidth + 1;
    return CalculateAscendingQuality(sides.Size(), expected, 3 * expected / 2);
}

// Whether bars and axes show the whole chart.
bool isWellCovered(const CJudgedBarChart& chart)
{
    constexpr CQuality minCoverage(921);
    const CSRect axes = chart.Chart.GetAxes().GetBoundingRect();
    // Axes that span 70 per cent of the chart or less don't show the whole of it.
    if (10 * GetArea(axes & chart.Rect) <= 7 * GetArea(chart.Rect))
        return false;
    CQuality coverage = CQuality::BestQuality;
    return std::ranges::all_of(chart.Bars, [&](const CSRect& bar) {
        // The product runs on from bar to bar, so many small lacks add up, and the search ends as
        // soon as it is down to 921.
        coverage = coverage * chart.RateCoverage(bar);
        return coverage > minCoverage;
    });
}

CQuality ratePlace(const CJudgedBarChart& chart, const CSRect& word)
{
    const bool isInChart = Contains(chart.Rect, word);
    // In a chart that is drawn completely, only what covers the word counts, not how near it is to
    // bars.
    if (isInChart && isWellCovered(chart))
        return chart.RateCoverage(word);
    const int height = chart.TextHeight;
    const CSRect& bars = chart.BarsRect;
    CQuality nearBars = CQuality::WorstQuality;
    if (isInChart) {
        nearBars = CQuality::BestQuality;
        // Each value is how far the word sticks out on one side, negative if it doesn't. With a
        // text height of 20 the rating falls between 41 and 161.
        for (const int outside :
            {word.bottom - bars.bottom, bars.top - word.top, word.right - bars.right, bars.left - word.left})
            nearBars = nearBars * CalculateDescendingQuality(outside, 2 * height + 1, 8 * height + 1);
    }
    const int tolerance = 3 * height / 5 + 1;
    // Base line and thickness must both fit, while nearness to the bars or a row of other bars can
    // stand in for them.
    return std::max(rateBaseEdge(chart, word, tolerance) * rateThickness(chart, word, tolerance), nearBars) |
           rateAsOtherBars(chart, word);
}

}

bool IsTooHighForText(const CChartsArea& area, const CLineFragment& line)
{
    constexpr int maxHeights = 4;
    // Measured across the line, so long lines don't count as high. With a text height of 20 the
    // limit is 80.
    return GetExtentAcross(line.GetRect(), line.IsVertical).Length() > maxHeights * area.TextHeight;
}

CQuality CalculateBarWordQuality(const CChartsArea& area, const CBarChart& chart, const CWordFragment& word)
{
    const CJudgedBarChart judged(area, chart);
    const CSRect& rect = word.GetRect();
    if (chart.GetFrame().Kind == BCF_ThreeDimensional)
        return std::max(rateAsBarInPerspective(judged, rect), ratePlace(judged, rect));
    return isOnBar(judged, rect) ? CQuality::BestQuality : ratePlace(judged, rect);
}

}
