#include "Charts/Bars/Quality/BarChartQuality.h"

#include "Charts/Bars/Quality/JudgedBarChart.h"

namespace Velmora {

CQuality CalculateBarChartQuality(const CChartsArea& area, const CBarChart& chart, CQuality quality)
{
    constexpr CQuality (*factors[])(const CJudgedBarChart&) = {
        RateProportions,
        RateThickness,
        RateAxesPlaces,
        RateTextInChart,
        RateTextOnBars,
        RateTextBetweenBars,
        RateBaseEdges,
        RateBarsCount,
        RateOutlines,
        RateBarWidth,
        RateStrayRules,
        RateInvertedZones,
        RateDrawnBaseLine,
        RateLengths,
        RateDensity,
    };
    const CJudgedBarChart judged(area, chart);
    for (const auto rate : factors)
        quality = quality * rate(judged);
    return quality;
}

}
