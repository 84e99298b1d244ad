#pragma once

#include "Charts/Chart.h"
#include "Charts/ChartsArea.h"

#include <functional>

namespace Velmora {

// What the kind of a chart says to whatever might join it.
struct CChartGrowthRules {
    std::function<bool(const CSRect&)> HasContentNear;
    std::function<bool(const CLineFragment&)> CanAddLine;
};

// Lets the chart take in the rules, words and text lines around it until nothing more joins. True: its rectangle has
// changed.
bool GrowChart(CChart& chart, const CChartsArea& area, const CChartGrowthRules& rules);

}
