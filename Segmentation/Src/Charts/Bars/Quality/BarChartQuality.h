#pragma once

#include "Charts/Bars/BarChart.h"
#include "Charts/ChartsArea.h"

// What speaks for a bar chart and for what it holds, beyond what is asked of every chart.

namespace Velmora {

// What is left of the quality that it has as a chart of any kind.
CQuality CalculateBarChartQuality(const CChartsArea& area, const CBarChart& chart, CQuality quality);

// How well the lines of a text block fit the lying bars as their names. The worst for text in any other place.
CQuality CalculateBarNamesQuality(const CChartsArea& area, const CBarChart& chart, const CAdditionalTextBlock& block);

// How surely the lines of a text block are single entries, as in a legend: they stand further apart than in a
// paragraph.
CQuality CalculateEntriesQuality(const CAdditionalTextBlock& block);

// Whether the line is much higher than other text: a row of bars that was taken for letters.
bool IsTooHighForText(const CChartsArea& area, const CLineFragment& line);

// How surely what was taken for a word is a bar, or stands where only parts of the chart do.
CQuality CalculateBarWordQuality(const CChartsArea& area, const CBarChart& chart, const CWordFragment& word);

}
