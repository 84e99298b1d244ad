#pragma once

#include "Charts/Chart.h"
#include "Charts/ChartsArea.h"

#include <functional>

// Which of two charts found in one place stays.

namespace Velmora {

// Sorts the charts by quality, the best first. As long as any two overlap, one of them goes. The rule is asked whether
// the first stays, which is the one of lower or equal quality.
void SettleOverlaps(CCharts& charts, const std::function<bool(const CChart& first, const CChart& second)>& isBetter);

// The rule between charts of any kinds: whether what speaks for the kind of the first outweighs what speaks for the
// other. Of charts of one kind the better one stays.
bool IsMoreLikelyChart(const CChart& first, const CChart& second, const CChartsArea& area);

}
