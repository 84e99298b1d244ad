#pragma once

#include "Charts/Bars/BarArea.h"
#include "Charts/Bars/BarChart.h"
#include "Platform/Objects/PageContent.h"

namespace Velmora {

// Finds bars that the page objects hold as something else: a drawing of the right size that stands on the base line of
// a framed chart is cut into bars as thick as the chart's. None for a chart in perspective.
Vtl::CArray<CSRect> RestoreBars(const CPageContent& content, const CBarChart& chart);

// The same in one place inside a frame: a regular row of bars, laid by the separators there. None without separators.
Vtl::CArray<CSRect> RestoreBarsInRect(
    const CPageContent& content, const CSRect& rect, const CSRect& insideOfFrame, const CBarsBase& base, int barWidth);

}
