#pragma once

#include "Charts/Chart.h"
#include "Charts/ChartsArea.h"
#include "Platform/Document/ObjectsExtraction.h"

#include <functional>
#include <initializer_list>

// What speaks against a chart of any kind: the factors of its quality.

namespace Velmora {

// Multiplies the quality by each factor in turn: functions of what is judged, or its members. Once it is the worst, no
// other is asked.
template<class TJudged, class TFactor>
CQuality MultiplyByFactors(CQuality quality, const TJudged& judged, std::initializer_list<TFactor> factors)
{
    for (const TFactor factor : factors) {
        if (quality == CQuality::WorstQuality)
            break;
        quality = quality * std::invoke(factor, judged);
    }
    return quality;
}

// Long rules that run out of the chart cut through it.
CQuality CalculateCutQuality(const CChart& chart, const CChartsArea& area);
// A chart is several lines of text wide and high, and not much higher than wide.
CQuality CalculateProportionsQuality(const CChart& chart, const CChartsArea& area);
// Paragraphs of long lines don't belong into charts.
CQuality CalculateLabelQuality(const CAdditionalTextBlock& block, const CChart& chart, const CChartsArea& area);
// What isn't text is small in a chart, or thin.
CQuality CalculateWordQuality(const CWordFragment& word, const CChart& chart, const CChartsArea& area);
CQuality CalculateThinInkQuality(const CWordFragment& word, const CChart& chart, const CChartsArea& area);
// How far the size of a small object excuses that it doesn't fit into the chart.
CQuality CalculateSmallnessQuality(const CSRect& rect, const CChart& chart, const CChartsArea& area);

// Pictures and drawings of the source document that overlap the rectangle.
CWords CollectXPictures(const CPageContent& content, const CSRect& rect);
// Whether such pictures take up more than two thirds of the rectangle. Where they overlap they count twice.
bool DoPicturesCover(const CWords& pictures, const CSRect& rect);

}
