/*
 * Multiplies the quality that a chart already has by fifteen ratings, each from a function that
 * gets the same judged chart, built once for all of them.
 */
#include "Charts/Bars/Quality/BarChartQuality.h"

#include "Charts/Bars/Quality/JudgedBarChart.h"
#include "Charts/ChartQuality.h"

namespace Velmora {

CQuality CalculateBarChartQuality(const CChartsArea& area, const CBarChart& chart, CQuality quality)
{
    return MultiplyByFactors(quality, CJudgedBarChart(area, chart),
        {RateProportions, RateThickness, RateAxesPlaces, RateTextInChart, RateTextOnBars, RateTextBetweenBars,
            RateBaseEdges, RateBarsCount, RateOutlines, RateBarWidth, RateStrayRules, RateInvertedZones,
            RateDrawnBaseLine, RateLengths, RateDensity});
}

}
