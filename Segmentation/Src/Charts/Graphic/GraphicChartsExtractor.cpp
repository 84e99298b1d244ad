/*
 * Finds charts that are drawings of curves by filling in the steps of the base's extraction.
 * Hypotheses are merged, then grown and merged again as for other kinds. After that each chart in
 * turn takes in its ground, its axis lines, the texts along its sides and whatever these bring
 * into reach. Merging compares the axes, so the last merge sees more than the earlier ones.
 * Ratings start from the base's values and add what is special about drawings.
 */
#include "Charts/Graphic/GraphicChartsExtractor.h"

#include "Charts/AxisLocator.h"
#include "Charts/Graphic/GraphicChartHypotheses.h"
#include "Charts/Graphic/GraphicChartQuality.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/Regions.h"

namespace Velmora {

void CGraphicChartsExtractor::FindChartHypotheses()
{
    charts = FindGraphicChartHypotheses(area, bigComponents);
    MergeCharts();
}

static void setAxisLines(CGraphicChart& chart, const CAxisLines& lines)
{
    // Sides for which no line was found stay without an axis. SetAxis also makes the chart grow
    // around the line.
    const auto setLine = [&](TSide side, const CBlackSeparator* line) {
        if (line == nullptr)
            return;
        CChartAxis axis;
        axis.Rect = line->GetRect();
        axis.IsVertical = IsVerticalSide(side);
        axis.HasLine = true;
        chart.SetAxis(side, axis);
    };
    setLine(S_Left, lines.Left);
    setLine(S_Bottom, lines.Bottom);
    setLine(S_Top, lines.Top);
}

void CGraphicChartsExtractor::ExpandCharts()
{
    CSpecialChartsExtractor::ExpandCharts();
    for (const auto& element : charts) {
        auto& chart = *Vtl::CheckedCast<CGraphicChart>(element);
        AddGround(chart, chart.GetRect());
        // Computed anew for each chart, as the ones before it in this loop may have grown.
        const CChartsArea place = getPlaceBesideOthers(chart);
        const CAxisLocator locator(place);
        // SetAxis needs a side that has no axis yet, so lines are sought only for a chart without
        // any.
        if (!chart.GetAxes().HasAnyAxis())
            setAxisLines(chart, locator.FindAxisLines(chart.GetRect()));
        locator.AssignAxisTexts(chart);
        ExpandChart(chart, place);

        bool hasGrown = false;
        // The operator doesn't short-circuit, so the second side is searched even if the first has
        // grown.
        for (const bool isLeft : {true, false})
            hasGrown |= locator.LocateVertAxisTexts(chart, isLeft);
        for (const bool isTop : {false, true})
            hasGrown |= locator.LocateHorzAxisTexts(chart, isTop);
        if (hasGrown)
            ExpandChart(chart, place);
        ExpandChart(chart, place); // what was taken in last may have neighbours, too
    }
    // The loop above grows charts without merging them, so some may only now overlap or touch.
    MergeCharts();
}

// Drawings side by side may be one chart, but not in two columns of text: there each keeps to its own scales.
CChartsArea CGraphicChartsExtractor::getPlaceBesideOthers(const CChart& chart) const
{
    // A copy, because the area refers to its region by pointer and subtracting from that one would
    // change it for all charts.
    const CRegionPtr region = area.Region->Clone();
    for (const auto& other : charts) {
        // The chart itself is also visited but never subtracted: with itself the interval runs
        // from its right side back to its left and is empty.
        if (areInTwoColumns(chart.GetRect(), other->GetRect()))
            region->SubtractRect(other->GetRect());
    }
    CChartsArea place = area;
    place.Region = region;
    return place;
}

// Whether a long gap between columns points to the gap between both, and no line of text, as a common caption, is in
// the way.
bool CGraphicChartsExtractor::areInTwoColumns(const CSRect& first, const CSRect& second) const
{
    const CSRect both = first | second;
    // From the smaller right side to the larger left one: 100..300 and 340..500 give 300..340.
    // Charts that share columns give an empty interval.
    const CSInterval between(std::min(first.right, second.right), std::max(first.left, second.left));
    return !between.IsEmpty() &&
           std::ranges::any_of(
               CollectObjectsInVertStrip(*area.GetContent().WhiteSeparators[true], between.start, between.end),
               [&](const CWhiteSeparator* gap) {
                   const CSRect& rect = gap->GetRect();
                   const int x = GetCenterX(rect);
                   // A strip one pixel wide that leads vertically from the gap to the two charts.
                   // With the charts at 500..700 and the gap at 100..450 it covers 450..500; if
                   // the gap reaches down to 600, the strip is empty and nothing can be in the
                   // way.
                   const CSRect way(x, std::min(both.bottom, rect.bottom), x + 1, std::max(both.top, rect.top));
                   return 3 * rect.Height() >= area.Rect.Height() && between.start <= x && x < between.end &&
                          (way.IsEmpty() || area.Lines == nullptr || !HasObjectsInRect(*area.Lines, way));
               });
}

bool CGraphicChartsExtractor::CanMergeCharts(const CChart& first, const CChart& second) const
{
    const CSRect &a = first.GetRect(), &b = second.GetRect();
    // A chart that mostly lies within the other joins it whatever its axes. With areas of 400 and
    // 1000 pixels the overlap must exceed 300.
    if (GetArea(a & b) > std::min(GetArea(a), GetArea(b)) * 3 / 4)
        return true;
    const CChartAxes& axesOfFirst = Vtl::CheckedCast<CGraphicChart>(&first)->GetAxes();
    const CChartAxes& axesOfSecond = Vtl::CheckedCast<CGraphicChart>(&second)->GetAxes();
    // Different axes on the same side speak for two charts; an identical one on both doesn't.
    const bool haveOwnAxes = std::ranges::any_of(AllSides, [&](TSide side) {
        return axesOfFirst[side].IsPresent() && axesOfSecond[side].IsPresent() &&
               axesOfFirst[side] != axesOfSecond[side];
    });
    // Charts needn't overlap: at a text height of 20 the margin is 2 pixels.
    const int margin = area.TextHeight / 8;
    return !haveOwnAxes && Intersects(Inflated(a, margin, margin), b);
}

CQuality CGraphicChartsExtractor::CalculateChartQuality(const CChart& chart) const
{
    return RateGraphicChart(
        *Vtl::CheckedCast<CGraphicChart>(&chart), area, CSpecialChartsExtractor::CalculateChartQuality(chart));
}

CQuality CGraphicChartsExtractor::CalculateWordFragmentQuality(const CWordFragment& word, const CChart& chart) const
{
    // What is poor as a word may still be good as a part of the drawing, so the better view
    // counts.
    return std::max(CSpecialChartsExtractor::CalculateWordFragmentQuality(word, chart),
        CalculateDrawingQuality(word, *Vtl::CheckedCast<CGraphicChart>(&chart), area));
}

}
