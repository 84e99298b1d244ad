/*
 * Turns the hypotheses into full charts and gives the base class the rules to judge them. Bars,
 * frame and axes are searched in turns until a round brings nothing new, then the base class
 * expands the charts, and legend, axis texts and ground follow. The quality functions start from
 * the base class's value and add what is known of bars. The casts rely on the list holding nothing
 * but bar charts.
 */
#include "Charts/Bars/BarChartsExtractor.h"

#include "Charts/AxisLocator.h"
#include "Charts/Bars/Axes/BarChartAxisFinder.h"
#include "Charts/Bars/BarChartFrameFinder.h"
#include "Charts/Bars/BarChartHypotheses.h"
#include "Charts/Bars/ChartLegend.h"
#include "Charts/Bars/Finders/BarsBySeparatorsReFinder.h"
#include "Charts/Bars/Finders/BarsRestorer.h"
#include "Charts/Bars/Finders/SolidBarsFinder.h"
#include "Charts/Bars/Quality/BarChartQuality.h"
#include "Toolset/Src/Numbers/Rivals.h"

namespace Velmora {

namespace {

const CBarChart& asBarChart(const CChart& chart)
{
    return *Vtl::CheckedCast<CBarChart>(&chart);
}

// Whether the outer chart has taken the inner one in: it is much larger, and hardly worse.
bool absorbs(const CChart& outer, const CChart& inner)
{
    // The area condition keeps two charts with nearly the same rectangle from absorbing each
    // other; these are left to the comparison of merits.
    return Contains(outer.GetRect(), inner.GetRect()) && !IsBelowSevenEighths(inner.GetQuality(), outer.GetQuality()) &&
           IsMoreThanTwoAndHalfTimes(GetArea(outer.GetRect()), GetArea(inner.GetRect()));
}

}

void CBarChartsExtractor::FindChartHypotheses()
{
    for (const Vtl::CPtr<CBarChart>& chart : FindBarChartHypotheses(area, bigComponents, mediumComponents))
        charts.Add(chart);
}

// Bars show where frame and axes are, and these may lead to more bars.
void CBarChartsExtractor::ExpandCharts()
{
    for (const Vtl::CPtr<CChart>& chart : charts) {
        CBarChart& barChart = *Vtl::CheckedCast<CBarChart>(chart);
        // It ends only after a round in which neither step reports anything, so the finders must
        // return nothing for what the chart has already, or the loop would not stop.
        for (bool hasChanged = true; hasChanged;) {
            hasChanged = addMissingBars(barChart);
            // Not short-circuited: frame and axes are searched in every round, also when bars were
            // just added.
            hasChanged |= addFrameAndAxes(barChart);
        }
    }
    CSpecialChartsExtractor::ExpandCharts();

    const CAxisLocator locator(area, {.StopAtSeparators = true});
    for (const Vtl::CPtr<CChart>& chart : charts) {
        const auto locateTexts = [&](const std::initializer_list<TSide>& sides) {
            bool hasFound = false;
            for (const TSide side : sides) {
                // A side whose axis has its label is left alone, so a second call for the same
                // side does not search it again once it is labelled.
                if (!asBarChart(*chart).GetAxes().HasAxisWithLabel(side))
                    hasFound |= IsVerticalSide(side) ? locator.LocateVertAxisTexts(*chart, side == S_Left)
                                                     : locator.LocateHorzAxisTexts(*chart, side == S_Top);
            }
            return hasFound;
        };
        bool hasGrown = AddLegend(*chart, area);
        // All four sides are tried, whether or not a legend was added, as the assignment evaluates
        // its right side in any case.
        hasGrown |= locateTexts({S_Left, S_Right, S_Top, S_Bottom});
        // The ground is looked for from the bars alone, not from the chart's rectangle, which
        // legend and texts may have enlarged by now.
        if (AddGround(*chart, asBarChart(*chart).GetBarsRect())) {
            hasGrown = true;
            locateTexts({S_Left, S_Right}); // of a grid that is wider than the bars. What is above a box is its caption
        }
        // The base class has expanded the charts before, so this is repeated only for those that
        // have gained something since.
        if (hasGrown)
            ExpandChart(*chart);
    }
}

bool CBarChartsExtractor::addMissingBars(CBarChart& chart) const
{
    bool hasChanged = false;
    // Each result enters the chart before the next finder runs, so later finders see the bars of
    // earlier ones. Their order therefore matters.
    const auto add = [&](const Vtl::CArray<CSRect>& bars) {
        if (!bars.empty())
            chart.AddBars(bars);
        hasChanged |= !bars.empty();
    };
    add(RestoreBars(area.GetContent(), chart));
    add(RefindSolidBars(area, chart));
    add(RefindBarsBySeparators(area, chart));
    return hasChanged;
}

bool CBarChartsExtractor::addFrameAndAxes(CBarChart& chart) const
{
    const CBarChartFrame frame = CBarChartFrameFinder(area).FindFrame(chart);
    // Set before the axes are searched, because that search is given the chart with its frame. An
    // empty result must not replace a frame found in an earlier round.
    if (frame.Kind != BCF_None)
        chart.SetFrame(frame);
    const CChartAxes axes = FindBarChartAxes(area, chart);
    if (axes.HasAnyAxis())
        chart.SetAxes(axes);
    return frame.Kind != BCF_None || axes.HasAnyAxis();
}

// Long lines of good text are no part of a chart.
bool CBarChartsExtractor::CanAddLine(const CLineFragment& line, const CChart& chart) const
{
    constexpr CQuality minTextQuality(716);
    const CSRect &text = line.GetRect(), &rect = chart.GetRect();
    // The longer sides are compared, so the direction of the text makes no difference. In a chart
    // with a longer side of 400, a line below 300 may be added whatever its quality, a longer one
    // only if its text quality is low. A line too high for text is refused in both cases.
    return !IsTooHighForText(area, line) &&
           (4 * std::max(text.Width(), text.Height()) < 3 * std::max(rect.Width(), rect.Height()) ||
               line.GetTextQuality() < minTextQuality);
}

bool CBarChartsExtractor::IsBetterChart(const CChart& first, const CChart& second) const
{
    // Asked before the merits, so a chart that absorbs the other wins whatever their order there
    // would be.
    if (absorbs(first, second))
        return true;
    if (absorbs(second, first))
        return false;
    const auto getMerits = [](const CChart& chart) {
        const CBarChart& barChart = asBarChart(chart);
        // Compared from left to right: the axes count only at equal quality, and their number only
        // if both charts agree on value and category axis. Two charts equal in everything are
        // neither better than the other.
        return std::tuple(
            chart.GetQuality(), barChart.HasValueAxis(), barChart.HasCategoryAxis(), barChart.GetAxes().CountAxes());
    };
    return getMerits(first) > getMerits(second);
}

CQuality CBarChartsExtractor::CalculateChartQuality(const CChart& chart) const
{
    return CalculateBarChartQuality(area, asBarChart(chart), CSpecialChartsExtractor::CalculateChartQuality(chart));
}

CQuality CBarChartsExtractor::CalculateTextBlockQuality(const CChart& chart, const CAdditionalTextBlock& block) const
{
    // As the largest value is taken, looking like legend entries or bar names can raise a block's
    // quality but never lower it.
    return std::max({CSpecialChartsExtractor::CalculateTextBlockQuality(chart, block), CalculateEntriesQuality(block),
        CalculateBarNamesQuality(area, asBarChart(chart), block)});
}

CQuality CBarChartsExtractor::CalculateWordFragmentQuality(const CWordFragment& word, const CChart& chart) const
{
    const CQuality quality = CSpecialChartsExtractor::CalculateWordFragmentQuality(word, chart);
    // The best quality can't be raised, so the look at the bars is spared.
    return quality == CQuality::BestQuality ? quality
                                            : std::max(quality, CalculateBarWordQuality(area, asBarChart(chart), word));
}

}
